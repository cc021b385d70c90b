/*
 * Frames a body as signed chunks while it is being read. Read hands out the framed chunk in
 * _outputBuffer; once that is used up, FillInputBuffer gathers the next data and ConstructChunk
 * signs and frames it. Each signature covers the one before it, starting from that of the headers,
 * so chunks are made strictly in order. The total length is worked out beforehand from the same
 * header format.
 */
#include "backend/sdk/util/streams/ChunkedUploadWrapperStream.h"

#include "backend/sdk/auth/Morvo4Signer.h"
#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/util/text/Text.h"

#include <fmt/format.h>

namespace Morvo
{
namespace
{
std::string ChunkHeader(std::int64_t size, std::string_view signature)
{
    return fmt::format("{:X};chunk-signature={}\r\n", size, signature);
}

std::int64_t FramedLength(std::int64_t size)
{
    constexpr int signatureLength = 64, lineEnd = 2;
    return std::ssize(ChunkHeader(size, "")) + signatureLength + size + lineEnd;
}
}

ChunkedUploadWrapperStream::ChunkedUploadWrapperStream(std::shared_ptr<Stream> stream, int wrappedStreamBufferSize,
                                                       std::shared_ptr<const Morvo4SigningResult> headerSigningResult)
    : WrapperStream(std::move(stream), "ChunkedUploadWrapperStream"),
      _headerSigningResult(std::move(headerSigningResult)),
      _wrappedStreamBufferSize(std::size_t(std::max(wrappedStreamBufferSize, 1))), _inputBuffer(defaultChunkSize, '\0')
{
    if (!_headerSigningResult)
        throw ArgumentNullException("headerSigningResult");
    _previousChunkSignature = _headerSigningResult->Signature();
    // Only what is left to read counts, since a seekable stream may already stand past its start.
    if (const auto length = baseStream->Length())
        _length = ComputeChunkedContentLength(*length - (baseStream->CanSeek() ? baseStream->Position() : 0));
}

std::int64_t ChunkedUploadWrapperStream::ComputeChunkedContentLength(std::int64_t originalLength)
{
    if (originalLength < 0)
        throw ArgumentOutOfRangeException("originalLength", "Expected 0 or greater value for originalLength.");
    // For 100,000 bytes: a full chunk takes 81,990, the remaining 18,080 take 18,169 and the empty
    // chunk 86, together 100,245.
    const std::int64_t rest = originalLength % defaultChunkSize;
    return originalLength / defaultChunkSize * FramedLength(defaultChunkSize) + (rest ? FramedLength(rest) : 0) +
           FramedLength(0);
}

std::size_t ChunkedUploadWrapperStream::Read(std::span<char> buffer)
{
    // After the empty chunk nothing more is made, so the copy below gives 0 and the reader sees
    // the end.
    if (_outputPosition == _outputBuffer.size() && !_isTerminated)
        ConstructChunk(FillInputBuffer());
    const std::size_t count = _outputBuffer.copy(buffer.data(), buffer.size(), _outputPosition);
    _outputPosition += count;
    return count;
}

std::string_view ChunkedUploadWrapperStream::FillInputBuffer()
{
    std::size_t filled = 0;
    // Short reads are gathered until the chunk is full, because the computed length counts on only
    // the last data chunk being smaller. A body of exactly 81,920 bytes shows its end in the next
    // call, which gives the empty chunk.
    while (!_isConsumed && filled < _inputBuffer.size())
    {
        const std::size_t count = baseStream->Read(
            {_inputBuffer.data() + filled, std::min(_wrappedStreamBufferSize, _inputBuffer.size() - filled)});
        _isConsumed = count == 0;
        filled += count;
    }
    return {_inputBuffer.data(), filled};
}

void ChunkedUploadWrapperStream::ConstructChunk(std::string_view data)
{
    const Morvo4SigningResult& seed = *_headerSigningResult;
    try
    {
        const std::string stringToSign =
            fmt::format("Morvo4-HMAC-SHA256-PAYLOAD\n{}\n{}\n{}\n{}\n{}", seed.ISO8601DateTime(), seed.scope,
                        _previousChunkSignature, Morvo4Signer::emptyBodySha256, Morvo4Signer::HexHash(data));
        // Replaced before the header is written: this chunk carries the new signature and the next
        // one signs over it.
        _previousChunkSignature = ToHex(Morvo4Signer::SignBlob(seed.signingKey, stringToSign), true);
    }
    catch (const std::exception& failure)
    {
        throw MorvoClientException(std::string("Unable to sign the chunked data. ") + failure.what(),
                                   std::current_exception());
    }
    _outputBuffer.clear();
    _outputBuffer.append(ChunkHeader(std::ssize(data), _previousChunkSignature)).append(data).append("\r\n");
    _outputPosition = 0;
    _isTerminated = data.empty();
}
}
