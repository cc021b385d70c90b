/*
 * Turns keys into texts of the selected language. Create installs the manager, Initialize posts
 * the loading to the main thread, and LocalesLoaded then builds the locales, selects the device's
 * language and raises TextsChanged. Until that has happened, and also when no language was found,
 * lookups log a warning and return the key.
 */
#include "ui/binding/ZimbrelLocalizationManager.h"

#include "engine/content/Content.h"
#include "engine/core/MainThread.h"
#include "ui/binding/texts/TextFormat.h"
#include "ui/binding/texts/TextTables.h"

namespace
{
// Holds copies of the name and the code, since the list of languages it is made from is local to
// LocalesLoaded.
class Locale : public ILocale
{
public:
    explicit Locale(const TextLanguages::Language& language) : _name(language.name), _code(language.code) {}

    const std::string& LocaleName() const override { return _name; }
    ::CultureInfo CultureInfo() const override { return {_code}; }
    const std::string& Code() const override { return _code; }

private:
    std::string _name, _code;
};

// " Play\t\n" becomes "Play\t": the inner part ends at the tab, which is not a blank here. A key
// of blanks only has no start, and substr would throw for it, hence the separate case.
std::string Trimmed(const std::string& key)
{
    constexpr const char* blanks = " \n\r"; // no tabs: keys may end with them
    const std::size_t start = key.find_first_not_of(blanks);
    return start == std::string::npos ? std::string() : key.substr(start, key.find_last_not_of(blanks) - start + 1);
}
}

std::shared_ptr<ZimbrelLocalizationManager> ZimbrelLocalizationManager::Create()
{
    // The manager must be owned by a shared_ptr, or weak_from_this in Initialize would be empty
    // and the loading would never run.
    auto manager = std::make_shared<ZimbrelLocalizationManager>();
    manager->_tables = std::make_shared<TextTables>();
    SetInternalInstance(manager);
    return manager;
}

void ZimbrelLocalizationManager::Initialize()
{
    if (_initialized)
        throw std::logic_error("Called Initialize() when the Localization Manager is already initialized.");
    // The weak pointer lets the manager die before its turn comes. The flag is tested again
    // because a second Initialize call made before the loading gets past the check above, and the
    // locales must be added only once.
    MainThread::Post(
        [waiting = weak_from_this()]
        {
            if (const auto manager = waiting.lock(); manager && !manager->_initialized)
                manager->LocalesLoaded();
        });
}

void ZimbrelLocalizationManager::LocalesLoaded()
{
    std::vector<TextLanguages::Language> languages;
    Guarded("The languages can't be read",
            [&] { languages = Content::Asset<TextLanguages>("Texts/Languages").languages; });
    Log::Info("Discovered {} Zimbrel Locales.", languages.size());
    if (languages.empty())
        Log::Error("No Zimbrel Locales were loaded! Ensure that Zimbrel Locale objects have been generated and that "
                   "assetry bundles have been properly cleaned and built.");
    for (const auto& language : languages)
    {
        const auto& locale = _locales.emplace_back(std::make_shared<Locale>(language));
        // Of two languages with the same name the first stays in the table, while _locales keeps
        // both.
        if (_localeLookupTable.emplace(language.name, locale).second)
            Log::Info("Added {} to locale lookup table.", language.name);
    }
    const std::string selected = TextTables::DeviceLanguage(languages);
    for (const auto& [name, locale] : _localeLookupTable)
        if (locale->Code() == selected)
            SetActiveLocale(locale);
    // Set before the event, so that listeners who look their texts up again get translations
    // instead of keys.
    _initialized = true;
    TextsChanged.Raise();
}

void ZimbrelLocalizationManager::ActiveLocaleUpdated(const std::shared_ptr<ILocale>& locale)
{
    // Without a locale the tables keep the language that was selected last.
    if (locale)
        _tables->Select(locale->Code());
}

std::string ZimbrelLocalizationManager::GetLocalizedString(const std::string& key) const
{
    // Only the search uses the trimmed key; the fallback below returns the key with its blanks.
    if (_initialized && !_locales.empty())
        return _tables->Find(Trimmed(key));
    Log::Warning("Called GetLocalizedString({}) before fully initialized. Failed to get translation!", key);
    return key;
}

std::string ZimbrelLocalizationManager::GetLocalizedString(const std::string& key,
                                                           const std::vector<Value>& parameters) const
{
    const std::string text = GetLocalizedString(key);
    // The text is still the key at this point, so it is filled the way StringExtensions does it
    // without a manager.
    if (!_initialized || _locales.empty())
        return TextFormat::Fill(text, parameters, TextFormat::Plurals::Keep).value_or(text);
    if (const auto filled = TextFormat::Fill(text, parameters))
        return *filled;
    Log::Mistake("The text '{}' can't be filled with {} values", text, parameters.size());
    // When a translation doesn't suit the values, the English key is filled instead; if that fails
    // too, the translation is shown unfilled.
    return TextFormat::Fill(key, parameters).value_or(text);
}
