#pragma once

#include "engine/scene/Component.h"

class Label;

/// Translates the text that was written into a label, and again when the language changes.
class Localize_Text : public Component
{
public:
    std::string _localizationKey; // none: the label's text
    Ref<Label> _text;             // none: the object's own

    void SetLocalizationKey(const std::string& key);

    DESCRIBE(Localize_Text, (Component), (_localizationKey, _text, SetLocalizationKey))

private:
    void OnAuthored() override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void RefreshLocalization();
};
