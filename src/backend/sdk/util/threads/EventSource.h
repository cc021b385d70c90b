#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <mutex>
#include <vector>

namespace Morvo
{
/// Handlers that are called in the order in which they came. Any thread may add, remove and raise; a handler runs on
/// the raising thread, and its failure reaches the raiser.
template<class... Args>
class EventSource
{
public:
    using Handler = std::function<void(Args...)>;
    using Id = std::uint64_t;

    EventSource() = default;
    EventSource(const EventSource& other) { *this = other; }
    EventSource& operator=(const EventSource& other)
    {
        if (this == &other)
            return *this;
        std::scoped_lock guard(_lock, other._lock);
        _handlers = other._handlers;
        _lastId = other._lastId;
        return *this;
    }

    Id Add(Handler handler)
    {
        std::scoped_lock guard(_lock);
        _handlers.emplace(++_lastId, std::move(handler));
        return _lastId;
    }

    void Remove(Id id)
    {
        std::scoped_lock guard(_lock);
        _handlers.erase(id);
    }

    std::vector<Handler> Handlers() const
    {
        std::scoped_lock guard(_lock);
        std::vector<Handler> handlers;
        for (const auto& entry : _handlers)
            handlers.push_back(entry.second);
        return handlers;
    }

    void Raise(Args... args) const
    {
        for (const Handler& handler : Handlers())
            handler(args...);
    }

private:
    mutable std::mutex _lock;
    std::map<Id, Handler> _handlers;
    Id _lastId = 0;
};
}
