/*
 * Cuts a run of bytes into whole messages. The twelve prelude bytes are gathered first and give
 * the total length, then the same buffer is filled up to that length, parsed and handed to the
 * listener.
 */
#include "backend/sdk/transform/events/EventStreamDecoder.h"

#include "backend/sdk/transform/events/EventStreamFailures.h"

namespace Morvo
{
void EventStreamDecoder::ProcessData(std::string_view data)
{
    if (_state == DecoderState::Error)
        throw EventStreamDecoderIllegalStateException(
            "Event stream decoder is in an error state. Create a new instance, and use a new stream to continue");
    try
    {
        while (!data.empty())
        {
            if (_state == DecoderState::ReadPrelude && Fill(data, EventStreamMessage::preludeLength))
            {
                _currentMessageLength = EventStreamMessage::AnnouncedLength(_workingMessage);
                _state = DecoderState::ReadMessage;
            }
            // The prelude stays in the buffer and counts towards the length: a message of 28 bytes
            // needs 16 more here.
            if (_state == DecoderState::ReadMessage && Fill(data, _currentMessageLength))
            {
                _messageReceived(EventStreamMessage::FromBuffer(_workingMessage));
                // Comes after the listener, so IsBetweenMessages is still false if that throws.
                _workingMessage.clear();
                _state = DecoderState::ReadPrelude;
            }
        }
    }
    catch (...)
    {
        _state = DecoderState::Error;
        throw;
    }
}

bool EventStreamDecoder::Fill(std::string_view& data, std::size_t length)
{
    // substr stops at the end of `data`, so a short piece is taken whole.
    const std::string_view wanted = data.substr(0, length - _workingMessage.size());
    _workingMessage += wanted;
    data.remove_prefix(wanted.size());
    return _workingMessage.size() == length;
}
}
