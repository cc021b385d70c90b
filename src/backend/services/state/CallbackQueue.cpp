#include "backend/services/state/CallbackQueue.h"

#include "engine/core/Log.h"
#include "engine/core/MainThread.h"

void CallbackQueue::Add(std::function<void()> callback)
{
    {
        std::scoped_lock guard(_lock);
        _callbacks.push_back(std::move(callback));
    }
    Flush();
}

void CallbackQueue::Flush()
{
    if (!MainThread::IsCurrent())
    {
        std::scoped_lock guard(_lock);
        if (std::exchange(_isScheduled, true))
            return;
        return MainThread::Post(
            [queue = weak_from_this()]
            {
                if (const auto self = queue.lock())
                    self->Flush();
            });
    }
    {
        std::scoped_lock guard(_lock);
        _isScheduled = false;
    }
    // One by one: a callback may start an action, which flushes again.
    while (const auto callback = Take())
        Guarded("An observer of the game state failed", callback);
}

std::function<void()> CallbackQueue::Take()
{
    std::scoped_lock guard(_lock);
    if (_callbacks.empty())
        return nullptr;
    auto callback = std::move(_callbacks.front());
    _callbacks.pop_front();
    return callback;
}
