/*
 * Runs the bytes of another stream through AES-CBC as they are read. Read serves from _output and
 * calls Transform for more, which feeds one block of input to the cipher, or finishes it when the
 * input has ended. The job decides the direction and whether the end is padded, and the two Length
 * methods follow the same padding rules.
 */
#include "backend/sdk/util/streams/CipherStreams.h"

#include "backend/sdk/util/Failure.h"

#include <openssl/evp.h>

namespace Morvo
{
namespace
{
const EVP_CIPHER* CipherFor(std::string_view key)
{
    switch (key.size())
    {
    case 16:
        return EVP_aes_128_cbc();
    case 24:
        return EVP_aes_192_cbc();
    case 32:
        return EVP_aes_256_cbc();
    default:
        throw ArgumentException("A key has 16, 24 or 32 bytes", "key");
    }
}

const unsigned char* Unsigned(const char* bytes)
{
    return reinterpret_cast<const unsigned char*>(bytes);
}
}

CipherStream::CipherStream(std::shared_ptr<Stream> baseStream, Job job, std::string_view key, std::string_view iv)
    : WrapperStream(std::move(baseStream), job == Job::Decrypt ? "DecryptStream" : "EncryptStream"), _lastBlock(iv),
      _job(job), _cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free)
{
    // Checked before the cipher is set up, because OpenSSL gets bare pointers and reads 16 bytes
    // whatever the real size.
    if (iv.size() != blockSize)
        throw ArgumentException("An initialization vector has 16 bytes", "IV");
    if (!_cipher || !EVP_CipherInit(static_cast<EVP_CIPHER_CTX*>(_cipher.get()), CipherFor(key), Unsigned(key.data()),
                                    Unsigned(iv.data()), job != Job::Decrypt))
        throw InvalidOperationException("The cipher can't be set up");
}

std::size_t CipherStream::Read(std::span<char> buffer)
{
    // A loop, since a transformation can make nothing before the end: 5 bytes to encrypt fill no
    // block, and giving 0 then would look like the end.
    while (_output.Position() == _output.Length() && !_isFinished)
        Transform();
    return _output.Read(buffer);
}

void CipherStream::Transform()
{
    auto* cipher = static_cast<EVP_CIPHER_CTX*>(_cipher.get());
    char input[8192];
    unsigned char output[sizeof input + blockSize];
    int made = 0;
    const std::size_t count = baseStream->Read(input);
    _bytesTaken += std::int64_t(count);

    bool succeeded = true;
    if (count)
        succeeded = EVP_CipherUpdate(cipher, output, &made, Unsigned(input), int(count));
    else if (_job != Job::EncryptPart || _bytesTaken % blockSize)
        succeeded = EVP_CipherFinal_ex(cipher, output, &made);
    if (!succeeded)
        throw InvalidDataException("The bytes don't fit the cipher or its key");

    _isFinished = count == 0;
    _output = MemoryStream({output, output + made});
    // CBC chains on the last encrypted block, so it is kept for the next part. A step that makes
    // less than a block leaves it as it was.
    if (made >= blockSize)
        _lastBlock.assign(output + made - blockSize, output + made);
}

std::optional<std::int64_t> EncryptStream::Length() const
{
    // 20 bytes become 32, and 32 become 48, as a full last block is followed by one of padding.
    const auto length = baseStream->Length();
    return length ? std::optional((*length / blockSize + 1) * blockSize) : std::nullopt;
}

std::optional<std::int64_t> EncryptUploadPartStream::Length() const
{
    // Rounds up without an extra block: 20 bytes become 32, 32 stay 32 and 0 stay 0.
    const auto length = baseStream->Length();
    return length ? std::optional((*length + blockSize - 1) / blockSize * blockSize) : std::nullopt;
}
}
