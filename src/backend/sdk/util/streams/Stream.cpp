/*
 * Holds the shared behaviour of streams: reading from memory, limiting what a source may deliver,
 * and copying piece by piece. ReadToEnd is built on CopyStream, and a read of 0 bytes is what ends
 * both. ReadToEnd and LimitedStream enforce their limits through CheckLength, which lets exactly
 * the limit pass.
 */
#include "backend/sdk/util/streams/Stream.h"

#include "backend/sdk/util/Failure.h"
#include "backend/sdk/util/text/Text.h"

#include <algorithm>
#include <fmt/format.h>

namespace Morvo
{
namespace
{
void CheckLength(std::size_t length, std::size_t limit)
{
    if (length > limit)
        throw IOException(fmt::format("The stream is longer than {} bytes", limit));
}
}

std::int64_t Stream::Position() const
{
    throw NotSupportedException("The stream can't seek");
}

void Stream::Seek(std::int64_t)
{
    throw NotSupportedException("The stream can't seek");
}

std::string Stream::ReadToEnd(std::size_t limit)
{
    std::string bytes;
    CopyStream(*this,
               [&](std::string_view piece)
               {
                   // Checked before appending, so the text never grows past the limit.
                   CheckLength(bytes.size() + piece.size(), limit);
                   bytes += piece;
               });
    return bytes;
}

std::size_t MemoryStream::Read(std::span<char> buffer)
{
    // At the end this copies 0 bytes. A position beyond the end would make copy throw, which is
    // why Seek refuses one.
    const std::size_t count = _bytes.copy(buffer.data(), buffer.size(), _position);
    _position += count;
    return count;
}

void MemoryStream::Seek(std::int64_t position)
{
    if (position < 0 || std::size_t(position) > _bytes.size())
        throw ArgumentOutOfRangeException("position");
    _position = std::size_t(position);
}

WrapperStream::WrapperStream(std::shared_ptr<Stream> stream, const char* name) : baseStream(std::move(stream))
{
    if (!baseStream)
        throw InvalidDataException(
            fmt::format("{} does not support base streams that are not capable of reading or writing", name));
}

std::size_t LimitedStream::Read(std::span<char> buffer)
{
    const std::size_t count = baseStream->Read(buffer);
    // Counts over all reads: with a limit of 10, two reads of 6 bytes fail at the second, when its
    // bytes are already in the buffer but before their count is given.
    CheckLength(_count += count, _limit);
    return count;
}

std::shared_ptr<MemoryStream> GenerateMemoryStreamFromString(std::string text)
{
    return std::make_shared<MemoryStream>(std::move(text));
}

std::string FromMemoryStream(const MemoryStream& stream)
{
    return ToBase64(stream.Bytes());
}

void CopyStream(Stream& source, const std::function<void(std::string_view)>& destination, int bufferSize)
{
    if (!destination)
        throw ArgumentNullException("destination");
    // An empty buffer would make the first read give 0, which looks like the end of the source.
    if (bufferSize <= 0)
        throw ArgumentOutOfRangeException("bufferSize");
    std::string buffer(std::size_t(bufferSize), '\0');
    // The buffer is used again for each piece, so a destination must copy what it wants to keep.
    while (const std::size_t count = source.Read(buffer))
        destination({buffer.data(), count});
}
}
