/*
 * Makes digests, keyed signatures, checksums and random UUIDs with OpenSSL and zlib. The hash
 * functions for strings and for streams feed a Digest and finish it once. The text signature is
 * the binary one in Base64, so both refuse the same input. Where OpenSSL reports a failure, an
 * InvalidOperationException is thrown.
 */
#include "backend/sdk/util/CryptoUtil.h"

#include "backend/sdk/util/Failure.h"
#include "backend/sdk/util/streams/Stream.h"
#include "backend/sdk/util/text/Text.h"

#include <fmt/format.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>
#include <zlib.h>

namespace Morvo
{
namespace
{
std::string DigestOf(Digest::Algorithm algorithm, std::string_view bytes)
{
    Digest digest(algorithm);
    digest.Append(bytes);
    return digest.Finish();
}

std::string DigestOf(Digest::Algorithm algorithm, Stream& stream)
{
    Digest digest(algorithm);
    // Piece by piece, so the digest doesn't need the whole stream in one string.
    CopyStream(stream, [&](std::string_view piece) { digest.Append(piece); });
    return digest.Finish();
}

const EVP_MD* MethodOf(Digest::Algorithm algorithm)
{
    // Whatever is neither MD5 nor SHA1 ends up as SHA256, so a new algorithm needs a branch of its
    // own.
    return algorithm == Digest::Algorithm::MD5    ? EVP_md5()
           : algorithm == Digest::Algorithm::SHA1 ? EVP_sha1()
                                                  : EVP_sha256();
}

void RequireDigest(bool succeeded)
{
    if (!succeeded)
        throw InvalidOperationException("The digest can't be made");
}
}

// The pointer carries its own deleter, which lets the header do without OpenSSL's types. Copies of
// a Digest share one running state.
Digest::Digest(Algorithm algorithm) : _state(EVP_MD_CTX_new(), EVP_MD_CTX_free)
{
    RequireDigest(_state && EVP_DigestInit(static_cast<EVP_MD_CTX*>(_state.get()), MethodOf(algorithm)));
}

void Digest::Append(std::string_view bytes)
{
    RequireDigest(EVP_DigestUpdate(static_cast<EVP_MD_CTX*>(_state.get()), bytes.data(), bytes.size()));
}

std::string Digest::Finish()
{
    // Has room for the longest digest; `length` then tells how much was used: 16 bytes for MD5, 20
    // for SHA1, 32 for SHA256.
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    RequireDigest(EVP_DigestFinal_ex(static_cast<EVP_MD_CTX*>(_state.get()), digest, &length));
    return {digest, digest + length};
}

std::string ComputeSHA256Hash(std::string_view bytes)
{
    return DigestOf(Digest::Algorithm::SHA256, bytes);
}

std::string ComputeSHA256Hash(Stream& stream)
{
    return DigestOf(Digest::Algorithm::SHA256, stream);
}

std::string ComputeMD5Hash(std::string_view bytes)
{
    return DigestOf(Digest::Algorithm::MD5, bytes);
}

std::string ComputeMD5Hash(Stream& stream)
{
    return DigestOf(Digest::Algorithm::MD5, stream);
}

std::string HMACSignBinary(std::string_view data, std::string_view key, SigningAlgorithm algorithm)
{
    if (key.empty())
        throw ArgumentNullException("key", "Please specify a Secret Signing Key.");
    if (data.empty())
        throw ArgumentNullException("data", "Please specify data to sign.");
    // An enum can hold a number that it doesn't name. After this check, the choice below may take
    // anything but HmacSHA1 for HmacSHA256.
    if (algorithm != SigningAlgorithm::HmacSHA1 && algorithm != SigningAlgorithm::HmacSHA256)
        throw ArgumentException(fmt::format("KeyedHashAlgorithm {0} was not found.", int(algorithm)), "algorithm");
    unsigned char code[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    // HMAC returns a null pointer on failure, which counts as false here.
    RequireDigest(HMAC(algorithm == SigningAlgorithm::HmacSHA1 ? EVP_sha1() : EVP_sha256(), key.data(), int(key.size()),
                       reinterpret_cast<const unsigned char*>(data.data()), data.size(), code, &length));
    return {code, code + length};
}

std::string HMACSign(std::string_view data, std::string_view key, SigningAlgorithm algorithm)
{
    return ToBase64(HMACSignBinary(data, key, algorithm));
}

std::uint32_t ComputeCrc32(std::string_view bytes, std::uint32_t before)
{
    // An empty view may have a null pointer, for which zlib returns its starting value and would
    // lose `before`. Sums can be chained: that of "b" with the sum of "a" as `before` equals that
    // of "ab".
    return bytes.empty() ? before
                         : std::uint32_t(crc32_z(before, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

std::string NewUuid()
{
    unsigned char bytes[16];
    // Only 1 means success; a failure may be 0 or negative.
    if (RAND_bytes(bytes, sizeof bytes) != 1)
        throw InvalidOperationException("The system has no secure random numbers");
    bytes[6] = (bytes[6] & 0x0f) | 0x40; // version 4
    // Sets the top two bits to 10, the variant: 0xff becomes 0xbf, so the fourth group begins with
    // 8, 9, a or b.
    bytes[8] = (bytes[8] & 0x3f) | 0x80;
    std::string text = ToHex(std::string(std::begin(bytes), std::end(bytes)), true);
    // Goes from back to front, so that a new dash doesn't shift the places still to come. The 32
    // digits become 36 characters in groups of 8, 4, 4, 4 and 12.
    for (const int place : {20, 16, 12, 8})
        text.insert(text.begin() + place, '-');
    return text;
}
}
