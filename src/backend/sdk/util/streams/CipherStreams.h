#pragma once

#include "backend/sdk/util/streams/Stream.h"

namespace Morvo
{
/// What is read through it has passed AES in CBC mode. A key has 16, 24 or 32 bytes, an initialization vector 16.
class CipherStream : public WrapperStream
{
public:
    std::size_t Read(std::span<char> buffer) override;

protected:
    static constexpr int blockSize = 16;

    enum class Job
    {
        Encrypt,
        EncryptPart,
        Decrypt
    };

    CipherStream(std::shared_ptr<Stream> baseStream, Job job, std::string_view key, std::string_view iv);

    /// The last block that came out, at first the initialization vector.
    std::string _lastBlock;

private:
    void Transform();

    const Job _job;
    std::shared_ptr<void> _cipher;
    std::int64_t _bytesTaken = 0;
    bool _isFinished = false;
    MemoryStream _output;
};

/// Pads the end, with a whole block when there is no room in the last one.
class EncryptStream : public CipherStream
{
public:
    EncryptStream(std::shared_ptr<Stream> baseStream, std::string_view key, std::string_view iv)
        : CipherStream(std::move(baseStream), Job::Encrypt, key, iv)
    {
    }

    std::optional<std::int64_t> Length() const override;
};

/// For one part of an upload in several. A part of whole blocks isn't padded, so that the next one can follow it.
class EncryptUploadPartStream : public CipherStream
{
public:
    EncryptUploadPartStream(std::shared_ptr<Stream> baseStream, std::string_view key, std::string_view iv)
        : CipherStream(std::move(baseStream), Job::EncryptPart, key, iv)
    {
    }

    std::optional<std::int64_t> Length() const override;

    /// After the end, that of the next part.
    const std::string& InitializationVector() const { return _lastBlock; }
};

/// Throws InvalidDataException at the end when the bytes were cut off or the key is another.
class DecryptStream : public CipherStream
{
public:
    DecryptStream(std::shared_ptr<Stream> baseStream, std::string_view envelopeKey, std::string_view iv)
        : CipherStream(std::move(baseStream), Job::Decrypt, envelopeKey, iv)
    {
    }

    std::optional<std::int64_t> Length() const override { return {}; }
};
}
