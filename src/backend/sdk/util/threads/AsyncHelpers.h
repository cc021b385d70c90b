#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <future>
#include <mutex>
#include <thread>

namespace Morvo
{
/// Work that other threads post for the one that waits in RunSync. It is its thread's current one while it lives.
class ExclusiveSynchronizationContext
{
public:
    ExclusiveSynchronizationContext();
    ~ExclusiveSynchronizationContext();

    /// None outside RunSync.
    static ExclusiveSynchronizationContext* Current();

    void Post(std::function<void()> callback);
    /// Always throws: the caller would wait for itself.
    [[noreturn]] void Send(const std::function<void()>& callback);

    /// Runs the callbacks until the end. The first failure is thrown then: somebody may be waiting for the others.
    void BeginMessageLoop();
    /// The loop ends after what has been posted so far.
    void EndMessageLoop();

private:
    ExclusiveSynchronizationContext* const _outer;
    std::mutex _lock;
    std::condition_variable _pendingObjects;
    std::deque<std::function<void()>> _objects;
    bool _done = false;
};

struct AsyncHelpers
{
    /// `workItem` starts an operation and gives its future. Until that ends, this thread runs what the operation posts
    /// to the current context.
    template<class WorkItem>
    static auto RunSync(WorkItem workItem)
    {
        ExclusiveSynchronizationContext context;
        auto future = workItem();
        std::jthread watcher(
            [&]
            {
                future.wait();
                context.EndMessageLoop();
            });
        context.BeginMessageLoop();
        watcher.join();
        return future.get();
    }
};
}
