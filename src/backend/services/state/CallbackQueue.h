#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <mutex>

/// Calls that any thread may leave for the main thread. They run when it flushes the queue, but at the latest in the
/// next frame, in the order in which they came.
class CallbackQueue : public std::enable_shared_from_this<CallbackQueue>
{
public:
    void Add(std::function<void()> callback);
    /// On another thread it only sees to it that the next frame does it.
    void Flush();

private:
    std::function<void()> Take();

    std::mutex _lock;
    std::deque<std::function<void()>> _callbacks;
    bool _isScheduled = false;
};
