#pragma once

#include "backend/sdk/transform/events/EventStreamDecoder.h"
#include "backend/sdk/transform/events/EventStreamFailures.h"
#include "backend/sdk/util/streams/Stream.h"
#include "backend/sdk/util/threads/EventSource.h"

#include <atomic>
#include <mutex>
#include <thread>
#include <utility>

namespace Morvo
{
struct IEventStreamEvent
{
    virtual ~IEventStreamEvent() = default;
};

/// Marks the event after which a stream has nothing more to say.
struct IEventStreamTerminalEvent
{
    virtual ~IEventStreamTerminalEvent() = default;
};

/// For a service that keeps the events which it doesn't know.
struct UnknownEventStreamEvent : IEventStreamEvent
{
    explicit UnknownEventStreamEvent(const EventStreamMessage& message)
        : receivedMessage(message), eventType(message.Header(":event-type")->As<std::string>())
    {
    }
    EventStreamMessage receivedMessage;
    std::string eventType;
};

/// What the messages of one service's stream mean. T is the base of its events.
template<class T>
struct EventStreamMappings
{
    /// The entry of `eventMapping` for all names that it lacks.
    static constexpr char unknownEventKey[] = "===UNKNOWN===";

    std::map<std::string, std::function<std::shared_ptr<T>(const EventStreamMessage&)>> eventMapping;
    std::map<std::string, std::function<std::exception_ptr(const EventStreamMessage&)>> exceptionMapping = {};

    /// Throws the failure that the message announces.
    std::shared_ptr<T> ConvertMessageToEvent(const EventStreamMessage& message) const
    {
        const auto required = [&](const char* name, const char* complaint) -> const EventStreamHeader&
        {
            if (const EventStreamHeader* header = message.Header(name))
                return *header;
            throw EventStreamValidationException(complaint, std::make_exception_ptr(std::out_of_range(name)));
        };
        const auto text = [](const EventStreamHeader& header) { return header.As<std::string>(); };

        const std::string type = text(required(":message-type", "Message type missing from event stream message."));
        if (type == "event")
        {
            const std::string name = text(required(":event-type", "Event Type not defined for event."));
            const auto build = eventMapping.find(eventMapping.contains(name) ? name : unknownEventKey);
            if (build == eventMapping.end())
                throw EventStreamValidationException("Event Type " + name + " is unknown.");
            return build->second(message);
        }
        if (type == "exception")
        {
            const std::string name = text(required(":exception-type", "Exception Type not defined for exception."));
            if (const auto build = exceptionMapping.find(name); build != exceptionMapping.end())
                std::rethrow_exception(build->second(message));
            throw UnknownEventStreamException(name);
        }
        if (type == "error")
        {
            const EventStreamHeader& code = required(":error-code", "Error Code not defined for error.");
            const EventStreamHeader* reason = message.Header(":error-message");
            throw EventStreamErrorCodeException(code.As<std::int32_t>(), reason ? text(*reason) : "");
        }
        throw UnknownEventStreamMessageTypeException("Message type " + type + " is unknown.");
    }
};

/// The body of a long-lived answer as events. TE is the service's failure type, made of a message and an inner failure.
/// Handlers run on the thread that reads; they may dispose the stream, but not destroy it.
template<class T, class TE>
class EventStream
{
public:
    EventStream(std::shared_ptr<Stream> networkStream, EventStreamMappings<T> mappings)
        : _networkStream(std::move(networkStream)), _mappings(std::move(mappings)),
          _decoder([this](const EventStreamMessage& message) { Receive(message); })
    {
    }
    virtual ~EventStream() { Dispose(); }

    std::size_t bufferSize = 8192;
    EventSource<const std::shared_ptr<T>&> eventReceived;
    /// Raised at most once: a failure ends the stream.
    EventSource<const TE&> exceptionReceived;

    bool IsProcessing() const { return _isProcessing; }

    /// Reads on a thread of its own until the stream ends. A second call does nothing.
    virtual void StartProcessing()
    {
        if (Begin())
            _reader = std::thread([this] { ProcessLoop(); });
    }

    /// Ends a read that waits, and lets the connection go. No handler is called after it.
    void Dispose()
    {
        _disposed = true;
        _isProcessing = false;
        if (std::scoped_lock guard(_streamLock); _networkStream)
            std::exchange(_networkStream, nullptr)->Interrupt();
        if (_readerId != std::this_thread::get_id() && _reader.joinable())
            _reader.join();
    }

protected:
    /// False when the stream has been begun before, or is disposed.
    bool Begin()
    {
        if (_disposed || _hasBegun.exchange(true))
            return false;
        _buffer.resize(std::max<std::size_t>(bufferSize, 1));
        return _isProcessing = true;
    }

    void End() { _isProcessing = false; }

    /// False at the stream's end. Throws a TE.
    bool ReadFromStream()
    {
        try
        {
            const auto stream = NetworkStream();
            if (!stream)
                return false;
            const std::size_t count = stream->Read(_buffer);
            if (count == 0 && !_decoder.IsBetweenMessages())
                throw EventStreamParseException("The stream ended in the middle of a message.");
            _decoder.ProcessData({_buffer.data(), count});
            return count > 0;
        }
        catch (const TE&)
        {
            throw;
        }
        catch (...)
        {
            throw TE("Error.", std::current_exception());
        }
    }

private:
    std::shared_ptr<Stream> NetworkStream()
    {
        std::scoped_lock guard(_streamLock);
        return _networkStream;
    }

    void Receive(const EventStreamMessage& message)
    {
        if (!_disposed)
            eventReceived.Raise(_mappings.ConvertMessageToEvent(message));
    }

    void ProcessLoop()
    {
        _readerId = std::this_thread::get_id();
        try
        {
            while (_isProcessing && ReadFromStream())
            {
            }
        }
        catch (const TE& failure)
        {
            End();
            Report(failure);
        }
        End();
        _readerId = std::thread::id();
    }

    void Report(const TE& failure)
    {
        try
        {
            if (!_disposed)
                exceptionReceived.Raise(failure);
        }
        catch (...) // nobody is left to tell
        {
        }
    }

    std::mutex _streamLock;
    std::shared_ptr<Stream> _networkStream;
    const EventStreamMappings<T> _mappings;
    EventStreamDecoder _decoder;
    std::string _buffer;
    std::atomic<bool> _hasBegun = false;
    std::atomic<bool> _isProcessing = false;
    std::atomic<bool> _disposed = false;
    std::atomic<std::thread::id> _readerId;
    std::thread _reader;
};
}
