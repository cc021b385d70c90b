#pragma once

#include <boost/describe/enum.hpp>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

namespace Morvo
{
class Stream;

enum class SigningAlgorithm
{
    HmacSHA1,
    HmacSHA256
};
BOOST_DESCRIBE_ENUM(SigningAlgorithm, HmacSHA1, HmacSHA256)

/// A digest that is fed piece by piece.
class Digest
{
public:
    enum class Algorithm
    {
        MD5,
        SHA1,
        SHA256
    };

    explicit Digest(Algorithm algorithm);

    void Append(std::string_view bytes);
    /// The raw bytes. Call it once.
    std::string Finish();

private:
    std::shared_ptr<void> _state;
};

// All give raw bytes unless they say otherwise.
std::string ComputeSHA256Hash(std::string_view bytes);
std::string ComputeSHA256Hash(Stream& stream);
std::string ComputeMD5Hash(std::string_view bytes);
std::string ComputeMD5Hash(Stream& stream);

/// Throws ArgumentNullException for an empty key or empty data.
std::string HMACSignBinary(std::string_view data, std::string_view key, SigningAlgorithm algorithm);
/// In Base64.
std::string HMACSign(std::string_view data, std::string_view key, SigningAlgorithm algorithm);

/// `before` is the checksum of the bytes that came before these.
std::uint32_t ComputeCrc32(std::string_view bytes, std::uint32_t before = 0);

/// "1b4e28ba-2fa1-41d2-883f-0016d3cca427", from secure random numbers.
std::string NewUuid();
}
