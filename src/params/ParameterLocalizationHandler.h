#pragma once

#include "engine/core/PerGame.h"

#include <functional>
#include <string>

/// The tables' only link to the player's language. Start-up installs the translation before anybody reads a text.
class ParameterLocalizationHandler
{
public:
    using TranslateStringDelegate = std::function<std::string(const std::string& localizationKey)>;
    static inline PerGame<TranslateStringDelegate> GlobalTranslateStringDelegate;

    static std::string GetTranslation(const std::string& localizationKey);
};
