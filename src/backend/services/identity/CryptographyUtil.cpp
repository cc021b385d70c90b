/*
 * Computes digests of text and gives them as hexadecimal digits, 40 for SHA-1 and 32 for MD5. The
 * random variant hashes a fresh UUID, so it has the same form as a hashed device identifier.
 */
#include "backend/services/identity/CryptographyUtil.h"

#include "backend/sdk/util/CryptoUtil.h"
#include "backend/sdk/util/text/Text.h"

namespace
{
std::string Hash(std::string_view text, Morvo::Digest::Algorithm algorithm)
{
    Morvo::Digest digest(algorithm);
    digest.Append(text);
    return Morvo::ToHex(digest.Finish(), true);
}
}

std::string CryptographyUtil::SHA1Hash(std::string_view text)
{
    return Hash(text, Morvo::Digest::Algorithm::SHA1);
}
std::string CryptographyUtil::MD5Hash(std::string_view text)
{
    return Hash(text, Morvo::Digest::Algorithm::MD5);
}
std::string CryptographyUtil::GenerateRandomSha1Hash()
{
    return SHA1Hash(Morvo::NewUuid());
}
