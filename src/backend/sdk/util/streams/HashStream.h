#pragma once

#include "backend/sdk/util/CryptoUtil.h"
#include "backend/sdk/util/streams/Stream.h"

namespace Morvo
{
/// Works out the digest of what is read through it, and compares it when the end has come.
class HashStream : public WrapperStream
{
public:
    /// `expectedHash` is raw bytes, or empty when there is nothing to compare with.
    HashStream(std::shared_ptr<Stream> baseStream, Digest::Algorithm algorithm, std::string expectedHash,
               std::int64_t expectedLength);

    std::size_t Read(std::span<char> buffer) override;

    /// Throws MorvoClientException when the digest differs. Of any other number of bytes than the expected one it is
    /// empty and isn't compared: a reader may stop early.
    const std::string& CalculateHash();

    std::int64_t CurrentPosition() const { return _currentPosition; }

private:
    Digest _digest;
    const std::string _expectedHash;
    const std::int64_t _expectedLength;
    std::int64_t _currentPosition = 0;
    std::string _calculatedHash;
};
}
