/*
 * Holds the manager in use and its active locale, and announces changes of either. Both are stored
 * before the notices go out, so listeners that ask back get the new one.
 */
#include "ui/binding/LocalizationManager.h"

#include "engine/core/PerGame.h"

namespace
{
PerGame<std::shared_ptr<LocalizationManager>> internalReference;
}

const std::shared_ptr<LocalizationManager>& LocalizationManager::InternalReference()
{
    return internalReference.Get();
}

void LocalizationManager::SetInternalInstance(const std::shared_ptr<LocalizationManager>& manager)
{
    internalReference = manager;
    TextsChanged.Raise();
}

const std::shared_ptr<ILocale>& LocalizationManager::ActiveLocale() const
{
    // The setter has no such check, so a locale can be chosen during initialization, before it may
    // be read.
    if (!_initialized)
        throw std::logic_error("Called ActiveLocale before fully initialized.");
    return _activeLocale;
}

void LocalizationManager::SetActiveLocale(const std::shared_ptr<ILocale>& locale)
{
    if (locale == _activeLocale)
        return;
    const auto name = [](const std::shared_ptr<ILocale>& of) { return of ? of->LocaleName() : std::string(); };
    Log::Info("Setting ActiveLocale to {} from {}.", name(locale), name(_activeLocale));
    _activeLocale = locale;
    // The subclass's hook runs first, then the listeners to the locale, and last those who redraw
    // texts.
    ActiveLocaleUpdated(locale);
    OnLocaleChanged.Raise(locale.get());
    TextsChanged.Raise();
}

const std::vector<std::shared_ptr<ILocale>>& LocalizationManager::GetSupportedLocales() const
{
    if (!_initialized)
        throw std::logic_error("Called GetSupportedLocales() before fully initialized.");
    return _locales;
}
