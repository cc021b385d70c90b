#pragma once

#include "engine/core/Task.h"

#include <chrono>

/// Worker threads for what must not hold up a frame. No work waits for other work here: with all workers waiting, none
/// would be left to do it. What is due is also done when the process ends, whoever ends it.
class Pool
{
public:
    /// Runs `work` on a worker; the task reports its result or failure.
    template<class Function>
    static auto Run(Function work)
    {
        using Result = std::invoke_result_t<Function>;
        Task<std::conditional_t<std::is_void_v<Result>, Nothing, Result>> task;
        Queue([task, work = std::move(work)]() mutable { task.Run(work); });
        return task;
    }

    /// Runs `work` on a worker after a delay that blocks no thread.
    static void RunAfter(std::chrono::milliseconds delay, std::function<void()> work);

    /// Waits until no work is queued or running. Delayed work counts from the moment it is due.
    static void Settle();

private:
    static void Queue(std::function<void()> work);
};
