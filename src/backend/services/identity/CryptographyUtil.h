#pragma once

#include <string>
#include <string_view>

/// Digests as lower-case hexadecimal digits.
class CryptographyUtil
{
public:
    static std::string SHA1Hash(std::string_view text);
    static std::string MD5Hash(std::string_view text);

    /// Nobody can guess it, since it may be all that an account is known by.
    static std::string GenerateRandomSha1Hash();
};
