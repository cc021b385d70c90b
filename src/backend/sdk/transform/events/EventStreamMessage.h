#pragma once

#include "backend/sdk/transform/events/EventStreamHeader.h"

namespace Morvo
{
/// One message of an event stream. On the wire: total length, header length, CRC of these two, headers, payload, and
/// a CRC of everything before it.
class EventStreamMessage
{
public:
    static constexpr std::size_t preludeLength = 12;
    static constexpr std::size_t framingLength = 16;
    static constexpr std::size_t maxLength = 24 << 20;
    /// A header of two bytes takes fifty times as much in memory.
    static constexpr std::size_t maxHeadersLength = 256 << 10;

    EventStreamMessage() = default;
    /// Throws for a name that comes twice.
    EventStreamMessage(std::vector<EventStreamHeader> headers, std::string payload);

    const std::vector<EventStreamHeader>& Headers() const { return _headers; }
    /// Null when there is none of that name.
    const EventStreamHeader* Header(std::string_view name) const;
    const std::string& Payload() const { return _payload; }

    std::string ToByteArray() const;

    /// `buffer` holds exactly one message.
    static EventStreamMessage FromBuffer(std::string_view buffer);

    /// The length of the message that begins with these twelve bytes, after checking them.
    static std::size_t AnnouncedLength(std::string_view prelude);

    bool operator==(const EventStreamMessage&) const = default;

private:
    std::vector<EventStreamHeader> _headers;
    std::string _payload;
};
}
