/*
 * Digests bytes on their way to the reader and checks the result once exactly the expected number
 * has passed. Read feeds the digest and calls CalculateHash at the end of the stream; a caller may
 * also call it sooner.
 */
#include "backend/sdk/util/streams/HashStream.h"

#include "backend/sdk/runtime/Failures.h"

namespace Morvo
{
HashStream::HashStream(std::shared_ptr<Stream> baseStream, Digest::Algorithm algorithm, std::string expectedHash,
                       std::int64_t expectedLength)
    : WrapperStream(std::move(baseStream), "HashStream"), _digest(algorithm), _expectedHash(std::move(expectedHash)),
      _expectedLength(expectedLength)
{
}

std::size_t HashStream::Read(std::span<char> buffer)
{
    const std::size_t count = baseStream->Read(buffer);
    _currentPosition += std::int64_t(count);
    // A finished digest takes no more bytes.
    if (_calculatedHash.empty())
        _digest.Append({buffer.data(), count});
    if (count == 0)
        CalculateHash();
    return count;
}

const std::string& HashStream::CalculateHash()
{
    // Finished only once and then kept, so later calls give the same text, or the same failure.
    if (_calculatedHash.empty() && _currentPosition == _expectedLength)
        _calculatedHash = _digest.Finish();
    if (!_calculatedHash.empty() && !_expectedHash.empty() && _calculatedHash != _expectedHash)
        throw MorvoClientException("Expected hash not equal to calculated hash");
    return _calculatedHash;
}
}
