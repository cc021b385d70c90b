/*
 * Translates one header between its wire form and a typed value. On the wire it is a name with a
 * one-byte length, a type byte, and the value, where byte buffers and strings have a two-byte
 * length of their own. Reading moves the caller's view past what it took, so headers can be read
 * one after another; writing appends to the caller's string.
 */
#include "backend/sdk/transform/events/EventStreamHeader.h"

#include "backend/sdk/transform/events/BigEndian.h"

#include <algorithm>
#include <fmt/format.h>
#include <limits>

namespace Morvo
{
namespace
{
/// The wire has the first three fields of a UUID little-endian. The same swap leads there and back.
boost::uuids::uuid SwapUuidFields(boost::uuids::uuid id)
{
    // Reverses groups of 4, 2 and 2 bytes: 00 11 22 33 becomes 33 22 11 00. The last eight bytes
    // stay as they are.
    std::reverse(id.begin(), id.begin() + 4);
    std::reverse(id.begin() + 4, id.begin() + 6);
    std::reverse(id.begin() + 6, id.begin() + 8);
    return id;
}

template<class Length>
std::string_view TakeCounted(std::string_view& buffer)
{
    const auto length = BigEndian::Take<Length>(buffer);
    return BigEndian::TakeBytes(buffer, length);
}

template<class Length, class Bytes>
void AppendCounted(std::string& buffer, const Bytes& bytes)
{
    // Checked before the cast, which would turn 256 into 0 for a one-byte length. A name may have
    // 255 bytes, a value 65535.
    if (bytes.size() > std::numeric_limits<Length>::max())
        throw EventStreamValidationException(fmt::format("{} bytes are too many for a header.", bytes.size()));
    BigEndian::Append(buffer, Length(bytes.size()));
    buffer.append(bytes.begin(), bytes.end());
}

Instant TakeTimestamp(std::string_view& buffer)
{
    const auto milliseconds = BigEndian::Take<std::int64_t>(buffer);
    // Both ends belong to the range. The raw number is compared before it becomes an Instant, so
    // the wire can't yield one outside these bounds.
    if (milliseconds < ConvertDateTimetoMilliseconds(earliestInstant) ||
        milliseconds > ConvertDateTimetoMilliseconds(latestInstant))
        throw EventStreamParseException(fmt::format("Timestamp {} is no date.", milliseconds));
    return epochStart + std::chrono::milliseconds(milliseconds);
}

EventStreamHeader::Value TakeHeaderValue(std::string_view& buffer)
{
    const auto type = BigEndian::Take<std::uint8_t>(buffer);
    // The enum has a fixed underlying type, so the cast holds for any byte; one that no case
    // names, such as 10, falls through to the throw at the end.
    switch (EventStreamHeaderType(type))
    {
        using enum EventStreamHeaderType;
    // A truth value has no bytes after its type, which already says which it is.
    case BoolTrue:
        return true;
    case BoolFalse:
        return false;
    case Byte:
        return BigEndian::Take<std::uint8_t>(buffer);
    case Int16:
        return BigEndian::Take<std::int16_t>(buffer);
    case Int32:
        return BigEndian::Take<std::int32_t>(buffer);
    case Int64:
        return BigEndian::Take<std::int64_t>(buffer);
    case ByteBuf:
    {
        const std::string_view bytes = TakeCounted<std::uint16_t>(buffer);
        return EventStreamHeader::ByteBuf(bytes.begin(), bytes.end());
    }
    case String:
        return std::string(TakeCounted<std::uint16_t>(buffer));
    case Timestamp:
        return TakeTimestamp(buffer);
    case UUID:
    {
        boost::uuids::uuid id;
        std::ranges::copy(BigEndian::TakeBytes(buffer, id.size()), id.begin());
        return SwapUuidFields(id);
    }
    }
    throw EventStreamParseException(fmt::format("Header Type: {} is an unknown type.", type));
}

struct HeaderValueWriter
{
    std::string& buffer;

    // Writes nothing, as the type byte holds the truth. Without this overload a bool would go to
    // the one for integral numbers and add a byte.
    void operator()(bool) {}
    void operator()(std::integral auto number) { BigEndian::Append(buffer, number); }
    void operator()(const EventStreamHeader::ByteBuf& bytes) { AppendCounted<std::uint16_t>(buffer, bytes); }
    void operator()(const std::string& text) { AppendCounted<std::uint16_t>(buffer, text); }
    void operator()(Instant time) { BigEndian::Append(buffer, ConvertDateTimetoMilliseconds(time)); }
    void operator()(boost::uuids::uuid id)
    {
        id = SwapUuidFields(id);
        buffer.append(id.begin(), id.end());
    }
};
}

EventStreamHeaderType EventStreamHeader::HeaderType() const
{
    if (const bool* truth = std::get_if<bool>(&headerValue))
        return *truth ? EventStreamHeaderType::BoolTrue : EventStreamHeaderType::BoolFalse;
    // Two wire types share the variant's first place, so the later ones are shifted by one: a
    // string has index 6 and type 7. A change in the order of either list breaks this.
    return EventStreamHeaderType(headerValue.index() + 1);
}

std::size_t EventStreamHeader::GetWireSize() const
{
    // Measures by writing, so it throws for the same headers as WriteToBuffer. An Int32 named "a"
    // gives 1 + 1 + 1 + 4 = 7.
    std::string written;
    WriteToBuffer(written);
    return written.size();
}

void EventStreamHeader::WriteToBuffer(std::string& buffer) const
{
    AppendCounted<std::uint8_t>(buffer, name);
    buffer += char(HeaderType());
    std::visit(HeaderValueWriter{buffer}, headerValue);
}

EventStreamHeader EventStreamHeader::FromBuffer(std::string_view& buffer)
{
    // Braces evaluate from left to right, so the name is taken before the value. Call parentheses
    // wouldn't promise that order.
    return {std::string(TakeCounted<std::uint8_t>(buffer)), TakeHeaderValue(buffer)};
}
}
