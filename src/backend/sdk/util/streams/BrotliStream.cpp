#include "backend/sdk/util/streams/BrotliStream.h"

#include "backend/sdk/util/Failure.h"

#include <brotli/decode.h>

namespace Morvo
{
BrotliStream::BrotliStream(std::shared_ptr<Stream> baseStream)
    : WrapperStream(std::move(baseStream)),
      _decoder(BrotliDecoderCreateInstance(nullptr, nullptr, nullptr), BrotliDecoderDestroyInstance)
{
}

std::size_t BrotliStream::Read(std::span<char> buffer)
{
    auto* output = reinterpret_cast<std::uint8_t*>(buffer.data());
    std::size_t room = buffer.size();
    while (true)
    {
        const auto result = BrotliDecoderDecompressStream(static_cast<BrotliDecoderState*>(_decoder.get()), &_left,
                                                          &_next, &room, &output, nullptr);
        if (result == BROTLI_DECODER_RESULT_ERROR)
            throw IOException("The Brotli stream is damaged");
        if (result != BROTLI_DECODER_RESULT_NEEDS_MORE_INPUT || room < buffer.size())
            return buffer.size() - room;
        _left = baseStream->Read(_input);
        _next = reinterpret_cast<const std::uint8_t*>(_input);
        if (_left == 0 && !_hasBegun)
            return 0;
        if (_left == 0)
            throw IOException("The Brotli stream is cut short");
        _hasBegun = true;
    }
}
}
