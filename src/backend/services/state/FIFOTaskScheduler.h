#pragma once

#include "engine/core/Task.h"

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <thread>

/// One thread that does one piece of work after the other.
class FIFOTaskScheduler
{
public:
    explicit FIFOTaskScheduler(const std::string& name);
    ~FIFOTaskScheduler() { Dispose(); }
    /// Waits for the work that is running. What waits behind it or comes later ends as cancelled.
    void Dispose();

    /// Runs `work` there and waits for its result or failure. Work that dispatches more work does it at once.
    template<class Work>
    auto Dispatch(Work&& work)
    {
        using Result = std::invoke_result_t<Work>;
        if (std::this_thread::get_id() == _thread.get_id())
            return work();
        Task<std::conditional_t<std::is_void_v<Result>, Nothing, Result>> task;
        QueueTask([&work, task](bool isCancelled) { isCancelled ? void(task.Cancel()) : task.Run(work); });
        if constexpr (std::is_void_v<Result>)
            task.Result();
        else
            return task.Result();
    }

    /// Queues `work` when the time has passed. Nobody waits for it.
    void DispatchAfter(std::chrono::milliseconds delay, std::function<void()> work);
    /// For work that waits for something. Throws TaskCancelled when the scheduler is disposed meanwhile.
    void Sleep(std::chrono::milliseconds time);

private:
    using Item = std::function<void(bool isCancelled)>;

    void QueueTask(Item item);
    /// Waits for it; none at the end.
    Item Next();
    void Process();

    std::mutex _lock;
    std::condition_variable _changed;
    std::deque<Item> _items;
    std::multimap<std::chrono::steady_clock::time_point, Item> _later;
    bool _disposed = false;
    std::thread _thread;
};
