/*
 * Trims a key and passes it to the installed translation delegate.
 */
#include "params/ParameterLocalizationHandler.h"

#include "engine/core/Log.h"
#include "params/ParameterText.h"

std::string ParameterLocalizationHandler::GetTranslation(const std::string& localizationKey)
{
    const std::string_view key = ParameterText::Trim(localizationKey);
    // The fallbacks return the key as it came, white space included; only the delegate gets the
    // trimmed one.
    if (key.empty())
        return localizationKey;
    if (!GlobalTranslateStringDelegate)
    {
        Log::Error("GlobalTranslateStringDelegate not set prior to calling GetTranslation");
        return localizationKey;
    }
    return (*GlobalTranslateStringDelegate)(std::string(key));
}
