#pragma once

#include "backend/services/identity/LoginType.h"

#include <functional>
#include <optional>
#include <string_view>

class UserIDUtil
{
public:
    /// Ids by which a device can find its account again. A desktop has none that is safe for this:
    /// every other program can read them. A port to a device that has them puts its readers here.
    static inline std::function<std::optional<std::string>()> AdvertiserIdentifier = [] { return std::nullopt; };
    static inline std::function<std::optional<std::string>()> VendorIdentifier = [] { return std::nullopt; };

    /// None for a text that names no type; case matters.
    static LoginType LoginTypeFromServerString(std::string_view text);
    static std::optional<LoginTypeId> CredentialsLoginTypeFromLoginType(LoginType type);

    static bool IsValidEmail(std::string_view text);
    /// By what the service knows an address: small letters, and no white space around them.
    static std::string LoginIdOfEmail(std::string_view text);
};
