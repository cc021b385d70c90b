/*
 * Fills a label with the translation of its key while enabled, and again on each TextsChanged.
 */
#include "ui/binding/Localize_Text.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "ui/binding/LocalizationManager.h"

REGISTER_TYPE(Localize_Text)

void Localize_Text::OnAuthored()
{
    if (!_text)
        _text = Find<Label>();
}

void Localize_Text::OnCreated()
{
    // The key must be taken before the first refresh, which overwrites the label's text with the
    // translation.
    if (_text && _localizationKey.empty())
        _localizationKey = _text->text;
}

void Localize_Text::SetLocalizationKey(const std::string& key)
{
    _localizationKey = key;
    RefreshLocalization();
}

void Localize_Text::OnEnabled()
{
    // Changes made while disabled went unheard, so the text is fetched anew.
    RefreshLocalization();
    LocalizationManager::TextsChanged.Add(this, &Localize_Text::RefreshLocalization);
}

void Localize_Text::OnDisabled()
{
    LocalizationManager::TextsChanged.Remove(this, &Localize_Text::RefreshLocalization);
}

void Localize_Text::RefreshLocalization()
{
    const auto& manager = LocalizationManager::InternalReference();
    // Without a manager the label is blank, until setting one raises TextsChanged.
    if (_text)
        _text->SetText(manager ? manager->GetLocalizedString(_localizationKey) : std::string());
}
