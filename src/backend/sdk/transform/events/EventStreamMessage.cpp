/*
 * Builds and takes apart whole messages and checks their two checksums. AnnouncedLength verifies
 * the prelude alone, which tells a reader how many bytes to collect; FromBuffer repeats that check
 * on the collected bytes and then parses them. Writing and reading keep to the same length limits,
 * and a parsed message also passes the constructor's check for double names.
 */
#include "backend/sdk/transform/events/EventStreamMessage.h"

#include "backend/sdk/transform/events/BigEndian.h"
#include "backend/sdk/util/CryptoUtil.h"

#include <algorithm>
#include <fmt/format.h>
#include <set>

namespace Morvo
{
namespace
{
std::int32_t MessageChecksum(std::string_view bytes)
{
    return std::int32_t(ComputeCrc32(bytes));
}

/// The last four bytes are the checksum of those before them.
void VerifyChecksum(std::string_view bytes, std::string_view what)
{
    // Taking the front bytes leaves `bytes` at the last four, which the next line reads. There
    // must be at least four, or the subtraction wraps.
    const std::int32_t computed = MessageChecksum(BigEndian::TakeBytes(bytes, bytes.size() - 4));
    const auto received = BigEndian::Take<std::int32_t>(bytes);
    if (received != computed)
        throw EventStreamChecksumFailureException(
            fmt::format("{} Checksum failure. Expected {} but was {}", what, received, computed));
}
}

EventStreamMessage::EventStreamMessage(std::vector<EventStreamHeader> headers, std::string payload)
    : _headers(std::move(headers)), _payload(std::move(payload))
{
    // The views point into _headers, which is already filled and doesn't change while the set
    // lives.
    std::set<std::string_view> names;
    for (const EventStreamHeader& header : _headers)
        if (!names.insert(header.name).second)
            throw EventStreamParseException(fmt::format("The header {} comes twice.", header.name));
}

const EventStreamHeader* EventStreamMessage::Header(std::string_view name) const
{
    const auto found = std::ranges::find(_headers, name, &EventStreamHeader::name);
    return found == _headers.end() ? nullptr : &*found;
}

std::string EventStreamMessage::ToByteArray() const
{
    std::string headers;
    for (const EventStreamHeader& header : _headers)
        header.WriteToBuffer(headers);
    const std::size_t total = headers.size() + _payload.size() + framingLength;
    // Stands before the casts to 32 bits, which lose nothing within these limits.
    if (total > maxLength || headers.size() > maxHeadersLength)
        throw EventStreamValidationException("The message is too long for an event stream.");

    std::string bytes;
    bytes.reserve(total);
    BigEndian::Append(bytes, std::uint32_t(total));
    BigEndian::Append(bytes, std::uint32_t(headers.size()));
    // Covers the eight bytes written so far. The sum at the end covers everything before it, this
    // one included.
    BigEndian::Append(bytes, MessageChecksum(bytes));
    bytes.append(headers).append(_payload);
    BigEndian::Append(bytes, MessageChecksum(bytes));
    return bytes;
}

std::size_t EventStreamMessage::AnnouncedLength(std::string_view prelude)
{
    // FromBuffer passes a whole message, so the view is first cut to the prelude. VerifyChecksum
    // gets a copy of it, and the fields are still there to take.
    prelude = BigEndian::TakeBytes(prelude, preludeLength);
    VerifyChecksum(prelude, "Message Prelude");
    const std::size_t total = BigEndian::Take<std::uint32_t>(prelude);
    const std::size_t headers = BigEndian::Take<std::uint32_t>(prelude);
    // With 7 bytes of headers the total must be at least 23. FromBuffer relies on this when it
    // subtracts both lengths from the size.
    if (total < headers + framingLength || total > maxLength || headers > maxHeadersLength)
        throw EventStreamParseException(
            fmt::format("A message can't have {} bytes with {} bytes of headers.", total, headers));
    return total;
}

EventStreamMessage EventStreamMessage::FromBuffer(std::string_view buffer)
{
    if (const std::size_t total = AnnouncedLength(buffer); total != buffer.size())
        throw EventStreamChecksumFailureException(fmt::format(
            "Message Total Length didn't match the passed in length. Expected {} but was {}", buffer.size(), total));

    std::string_view lengthField = buffer.substr(4);
    const std::size_t headersLength = BigEndian::Take<std::uint32_t>(lengthField);
    std::vector<EventStreamHeader> headers;
    // The view ends where the headers end, so payload bytes aren't read as a header.
    for (std::string_view block = buffer.substr(preludeLength, headersLength); !block.empty();)
        headers.push_back(EventStreamHeader::FromBuffer(block));

    VerifyChecksum(buffer, "Message");
    // The payload is what remains: 28 bytes in all with 7 of headers leave 28 - 16 - 7 = 5.
    return {std::move(headers),
            std::string(buffer.substr(preludeLength + headersLength, buffer.size() - framingLength - headersLength))};
}
}
