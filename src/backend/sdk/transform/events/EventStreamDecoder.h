#pragma once

#include "backend/sdk/transform/events/EventStreamMessage.h"

#include <functional>

namespace Morvo
{
/// Takes the bytes of an event stream in pieces of any size and tells of each whole message.
/// Its memory grows with the bytes that came, never with a length that was only announced.
class EventStreamDecoder
{
public:
    using MessageReceived = std::function<void(const EventStreamMessage&)>;

    explicit EventStreamDecoder(MessageReceived messageReceived) : _messageReceived(std::move(messageReceived)) {}

    /// Calls the listener on this thread. After any failure, also the listener's, all further data is refused.
    void ProcessData(std::string_view data);

    /// False while a message has begun and not ended.
    bool IsBetweenMessages() const { return _workingMessage.empty(); }

private:
    enum class DecoderState
    {
        ReadPrelude,
        ReadMessage,
        Error
    };

    /// Moves bytes from `data` to the working message. True when that has reached `length`.
    bool Fill(std::string_view& data, std::size_t length);

    MessageReceived _messageReceived;
    DecoderState _state = DecoderState::ReadPrelude;
    std::size_t _currentMessageLength = 0;
    std::string _workingMessage;
};
}
