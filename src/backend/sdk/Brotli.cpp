/*
 * Decompresses a whole Brotli stream from memory into a string. The loop takes each piece of
 * output from the decoder's own buffer and ends on success, on damage or when the result passes
 * the size limit.
 */
#include "backend/sdk/Brotli.h"

#include <brotli/decode.h>
#include <memory>
#include <stdexcept>

namespace
{
constexpr std::size_t largestBody = 64u << 20;
}

std::string DecodeBrotli(std::string_view encoded)
{
    const std::unique_ptr<BrotliDecoderState, decltype(&BrotliDecoderDestroyInstance)> decoder(
        BrotliDecoderCreateInstance(nullptr, nullptr, nullptr), &BrotliDecoderDestroyInstance);
    const auto* next = reinterpret_cast<const std::uint8_t*>(encoded.data());
    std::size_t left = encoded.size();
    std::string decoded;
    while (true)
    {
        // With no room and no buffer offered, the decoder keeps its output inside, and
        // BrotliDecoderTakeOutput hands it over.
        std::size_t room = 0;
        const auto result = BrotliDecoderDecompressStream(decoder.get(), &left, &next, &room, nullptr, nullptr);
        std::size_t size = 0;
        const std::uint8_t* output = BrotliDecoderTakeOutput(decoder.get(), &size);
        decoded.append(reinterpret_cast<const char*>(output), size);
        // Checked after each piece, so a small stream that expands enormously is stopped soon
        // after 64 MiB.
        if (decoded.size() > largestBody)
            throw std::runtime_error("The Brotli stream is too large");
        if (result == BROTLI_DECODER_RESULT_SUCCESS)
            return decoded;
        // The whole input was given at once, so a decoder that asks for more has met a stream that
        // was cut short.
        if (result != BROTLI_DECODER_RESULT_NEEDS_MORE_OUTPUT)
            throw std::runtime_error("The Brotli stream is damaged or cut short");
    }
}
