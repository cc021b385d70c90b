#include "backend/services/identity/CryptographyUtil.h"

#include <fmt/ranges.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

namespace
{
std::string Hash(std::string_view text, const EVP_MD* algorithm)
{
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    if (!EVP_Digest(text.data(), text.size(), digest, &length, algorithm, nullptr))
        throw std::runtime_error("The digest can't be made");
    return fmt::format("{:02x}", fmt::join(digest, digest + length, ""));
}

std::string RandomUuid()
{
    unsigned char bytes[16];
    if (RAND_bytes(bytes, sizeof bytes) != 1)
        throw std::runtime_error("The system has no secure random numbers");
    bytes[6] = (bytes[6] & 0x0f) | 0x40; // version 4
    bytes[8] = (bytes[8] & 0x3f) | 0x80;
    std::string text = fmt::format("{:02x}", fmt::join(bytes, ""));
    for (const int place : {20, 16, 12, 8})
        text.insert(text.begin() + place, '-');
    return text;
}
}

std::string CryptographyUtil::SHA1Hash(std::string_view text)
{
    return Hash(text, EVP_sha1());
}
std::string CryptographyUtil::MD5Hash(std::string_view text)
{
    return Hash(text, EVP_md5());
}
std::string CryptographyUtil::GenerateRandomSha1Hash()
{
    return SHA1Hash(RandomUuid());
}
