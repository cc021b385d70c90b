#pragma once

#include "backend/sdk/util/Failure.h"
#include "backend/sdk/util/threads/EventSource.h"

#include <atomic>
#include <condition_variable>
#include <deque>
#include <memory>
#include <optional>
#include <thread>

namespace Morvo
{
/// Hands entries to an action on one thread of its own, in order. What the action throws is ignored.
template<class Entry>
class BackgroundDispatcher
{
public:
    static constexpr std::size_t maxQueueSize = 100;

    explicit BackgroundDispatcher(std::function<void(Entry)> action)
    {
        if (!action)
            throw ArgumentNullException("action");
        _thread = std::thread([shared = _shared, action = std::move(action)] { Run(*shared, action); });
    }

    /// Waits for what is queued, unless the action itself ends the dispatcher.
    ~BackgroundDispatcher()
    {
        Stop();
        _thread.get_id() == std::this_thread::get_id() ? _thread.detach() : _thread.join();
    }

    /// A full queue drops the entry.
    void Dispatch(Entry entry)
    {
        std::scoped_lock guard(_shared->lock);
        if (_shared->queue.size() < maxQueueSize)
            _shared->queue.push_back(std::move(entry));
        _shared->changed.notify_one();
    }

    /// The thread ends when its queue is empty.
    void Stop()
    {
        std::scoped_lock guard(_shared->lock);
        _shared->shouldStop = true;
        _shared->changed.notify_one();
    }

    bool IsRunning() const { return _shared->isRunning; }

private:
    struct Shared
    {
        std::mutex lock;
        std::condition_variable changed;
        std::deque<Entry> queue;
        bool shouldStop = false;
        std::atomic<bool> isRunning = true;
    };

    static std::optional<Entry> Next(Shared& shared)
    {
        std::unique_lock guard(shared.lock);
        shared.changed.wait(guard, [&] { return shared.shouldStop || !shared.queue.empty(); });
        if (shared.queue.empty())
            return {};
        Entry entry = std::move(shared.queue.front());
        shared.queue.pop_front();
        return entry;
    }

    static void Run(Shared& shared, const std::function<void(Entry)>& action)
    {
        while (auto entry = Next(shared))
            try
            {
                action(std::move(*entry));
            }
            catch (...)
            {
            }
        shared.isRunning = false;
    }

    const std::shared_ptr<Shared> _shared = std::make_shared<Shared>();
    std::thread _thread;
};

class BackgroundInvoker : public BackgroundDispatcher<std::function<void()>>
{
public:
    BackgroundInvoker() : BackgroundDispatcher([](std::function<void()> work) { work(); }) {}

    /// The SDK's own. It is never ended, so that a handler that hangs doesn't keep the process alive.
    static BackgroundInvoker& Dispatcher()
    {
        static auto& dispatcher = *new BackgroundInvoker;
        return dispatcher;
    }
};

/// Raises an event on the SDK's background thread, with copies of the arguments.
template<class... Args, class... Values>
void InvokeInBackground(const EventSource<Args...>& event, const Values&... values)
{
    for (const auto& handler : event.Handlers())
        BackgroundInvoker::Dispatcher().Dispatch([=] { handler(values...); });
}
}
