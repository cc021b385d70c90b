#pragma once

#include "engine/core/Event.h"
#include "engine/core/Value.h"

#include "ui/binding/CultureInfo.h"
#include <memory>
#include <string>
#include <vector>

/// A language that the game speaks.
class ILocale
{
public:
    virtual ~ILocale() = default;
    virtual const std::string& LocaleName() const = 0; // "Deutsch"
    virtual ::CultureInfo CultureInfo() const = 0;
    virtual const std::string& Code() const = 0; // "de"
};

class ILocalizationManager
{
public:
    virtual ~ILocalizationManager() = default;
    virtual void Initialize() = 0;
    virtual bool Initialized() const = 0;
    virtual const std::shared_ptr<ILocale>& ActiveLocale() const = 0;
    virtual void SetActiveLocale(const std::shared_ptr<ILocale>& locale) = 0;
    virtual const std::vector<std::shared_ptr<ILocale>>& GetSupportedLocales() const = 0;
    virtual std::string GetLocalizedString(const std::string& key) const = 0;
    virtual std::string GetLocalizedString(const std::string& key, const std::vector<Value>& parameters) const = 0;

    /// Hears each new active locale, also the first one.
    Event<const ILocale*> OnLocaleChanged;
};

/// What every localisation manager does alike.
class LocalizationManager : public ILocalizationManager
{
public:
    /// The manager through which all texts go; none before start-up has made one.
    static const std::shared_ptr<LocalizationManager>& InternalReference();
    static void SetInternalInstance(const std::shared_ptr<LocalizationManager>& manager);
    /// Texts on the screen are out of date: another manager, another language, or the texts have just arrived.
    static inline Event<> TextsChanged;

    bool Initialized() const override { return _initialized; }
    const std::shared_ptr<ILocale>& ActiveLocale() const override;
    void SetActiveLocale(const std::shared_ptr<ILocale>& locale) override;
    const std::vector<std::shared_ptr<ILocale>>& GetSupportedLocales() const override;

protected:
    virtual void ActiveLocaleUpdated(const std::shared_ptr<ILocale>&) {}

    bool _initialized = false;
    std::shared_ptr<ILocale> _activeLocale;
    std::vector<std::shared_ptr<ILocale>> _locales;
};
