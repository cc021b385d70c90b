#pragma once

#include "backend/sdk/util/streams/Stream.h"

namespace Morvo
{
class Morvo4SigningResult;

/// A body in chunks, each with a signature that goes on from the one before it, and an empty chunk at the end.
/// So a body can be signed that is read only once.
class ChunkedUploadWrapperStream : public WrapperStream
{
public:
    static constexpr std::int64_t defaultChunkSize = 81'920;

    /// It asks `stream` for `wrappedStreamBufferSize` bytes at a time.
    ChunkedUploadWrapperStream(std::shared_ptr<Stream> stream, int wrappedStreamBufferSize,
                               std::shared_ptr<const Morvo4SigningResult> headerSigningResult);

    std::size_t Read(std::span<char> buffer) override;
    std::optional<std::int64_t> Length() const override { return _length; }

    static std::int64_t ComputeChunkedContentLength(std::int64_t originalLength);

private:
    std::string_view FillInputBuffer();
    void ConstructChunk(std::string_view data);

    const std::shared_ptr<const Morvo4SigningResult> _headerSigningResult;
    const std::size_t _wrappedStreamBufferSize;
    std::optional<std::int64_t> _length;
    std::string _previousChunkSignature;
    std::string _inputBuffer;
    std::string _outputBuffer;
    std::size_t _outputPosition = 0;
    bool _isConsumed = false;
    bool _isTerminated = false;
};
}
