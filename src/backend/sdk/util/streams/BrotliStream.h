#pragma once

#include "backend/sdk/util/streams/Stream.h"

namespace Morvo
{
/// Decodes what is read through it. Throws IOException for bytes that are damaged or end too early.
/// No bytes at all are an empty body: the answer to a HEAD names an encoding too.
class BrotliStream : public WrapperStream
{
public:
    explicit BrotliStream(std::shared_ptr<Stream> baseStream);

    std::size_t Read(std::span<char> buffer) override;
    std::optional<std::int64_t> Length() const override { return {}; }

private:
    std::shared_ptr<void> _decoder;
    char _input[8192];
    const std::uint8_t* _next = nullptr;
    std::size_t _left = 0;
    bool _hasBegun = false;
};
}
