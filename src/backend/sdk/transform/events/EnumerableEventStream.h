#pragma once

#include "backend/sdk/transform/events/EventStream.h"

#include <deque>
#include <utility>

namespace Morvo
{
/// An event stream that may instead be read on the caller's thread: `while (const auto event = stream.Next())`.
template<class T, class TE>
class EnumerableEventStream : public EventStream<T, TE>
{
public:
    using EventStream<T, TE>::EventStream;

    bool IsEnumerated() const { return _isEnumerated; }

    void StartProcessing() override
    {
        if (_isEnumerated)
            RefuseSecondWay();
        EventStream<T, TE>::StartProcessing();
    }

    /// Waits for the next event; none at the end. A failure is thrown as a TE, after the events that came before it.
    std::shared_ptr<T> Next()
    {
        if (!_isEnumerated)
            BeginEnumeration();
        while (this->IsProcessing() && _events.empty())
            ReadMore();
        if (!this->IsProcessing())
            return nullptr;

        std::shared_ptr<T> event = std::move(_events.front());
        _events.pop_front();
        if (dynamic_cast<const IEventStreamTerminalEvent*>(event.get()))
            this->Dispose();
        return event;
    }

private:
    [[noreturn]] static void RefuseSecondWay()
    {
        throw InvalidOperationException(
            "Stream has already begun processing. Event-driven and Enumerable traversals of the stream are mutually "
            "exclusive. You can either use the event driven or enumerable interface, but not both.");
    }

    void BeginEnumeration()
    {
        if (!this->Begin())
            RefuseSecondWay();
        _isEnumerated = true;
        this->eventReceived.Add([this](const std::shared_ptr<T>& event) { _events.push_back(event); });
    }

    void ReadMore()
    {
        if (_failure)
        {
            this->End();
            std::rethrow_exception(_failure);
        }
        try
        {
            if (!this->ReadFromStream())
                this->End();
        }
        catch (const TE&)
        {
            _failure = std::current_exception();
        }
    }

    bool _isEnumerated = false;
    std::deque<std::shared_ptr<T>> _events;
    std::exception_ptr _failure;
};
}
