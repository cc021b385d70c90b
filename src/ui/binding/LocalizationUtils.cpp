#include "ui/binding/LocalizationUtils.h"

#include "frame/AppInterface.h"
#include "ui/binding/LocalizationManager.h"

#include <glib.h>

namespace
{
std::string Convert(const std::string& text, char* (*convert)(const char*, gssize))
{
    try
    {
        ILocalizationManager* manager = AppInterface::LocalizationManager.Get().get();
        if (!manager)
            throw std::logic_error("there is no localization manager");
        if (!manager->Initialized())
            return text;
        if (!manager->ActiveLocale())
            throw std::logic_error("there is no active locale");
        const std::unique_ptr<char, void (*)(void*)> converted(convert(text.data(), gssize(text.size())), g_free);
        return converted.get();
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
    return Convert(text, g_utf8_strup);
}

std::string LocalizationUtils::ToLowerWithLocale(const std::string& text)
{
    return Convert(text, g_utf8_strdown);
}
