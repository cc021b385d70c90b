/*
 * Changes case by the rules of the active locale, and gives the text back unchanged when there is
 * none to ask.
 */
#include "ui/binding/LocalizationUtils.h"

#include "frame/AppInterface.h"
#include "ui/binding/LocalizationManager.h"

namespace
{
std::string Convert(const std::string& text, std::string (CultureInfo::*convert)(std::string) const)
{
    try
    {
        ILocalizationManager* manager = AppInterface::LocalizationManager.Get().get();
        // Thrown just to reach the handler below, which logs the failure and returns the text.
        if (!manager)
            throw std::logic_error("there is no localization manager");
        // Not a failure, so nothing is logged. It has to come before ActiveLocale, which
        // LocalizationManager answers with an exception until then.
        if (!manager->Initialized())
            return text;
        if (!manager->ActiveLocale())
            throw std::logic_error("there is no active locale");
        return (manager->ActiveLocale()->CultureInfo().*convert)(text);
    }
    catch (const std::exception& failure)
    {
        Log::Error("Failed to get ActiveLocale. Error: {}", failure.what());
        return text;
    }
}
}

std::string LocalizationUtils::ToUpperWithLocale(const std::string& text)
{
    return Convert(text, &CultureInfo::ToUpper);
}

std::string LocalizationUtils::ToLowerWithLocale(const std::string& text)
{
    return Convert(text, &CultureInfo::ToLower);
}
