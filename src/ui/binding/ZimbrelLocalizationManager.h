#pragma once

#include "ui/binding/LocalizationManager.h"

class TextTables;

/// Speaks the languages under content/Texts.
class ZimbrelLocalizationManager : public LocalizationManager,
                                   public std::enable_shared_from_this<ZimbrelLocalizationManager>
{
public:
    /// From its creation on all lookups go to it; until it is initialised it answers with the keys.
    static std::shared_ptr<ZimbrelLocalizationManager> Create();

    /// Returns at once; the languages are known in one of the next frames.
    void Initialize() override;
    std::string GetLocalizedString(const std::string& key) const override;
    std::string GetLocalizedString(const std::string& key, const std::vector<Value>& parameters) const override;

private:
    void ActiveLocaleUpdated(const std::shared_ptr<ILocale>& locale) override;
    void LocalesLoaded();

    std::shared_ptr<TextTables> _tables;
    std::map<std::string, std::shared_ptr<ILocale>> _localeLookupTable;
};
