#pragma once

#include "engine/core/MainThread.h"

#include <chrono>
#include <condition_variable>
#include <exception>
#include <memory>
#include <mutex>
#include <optional>
#include <stdexcept>
#include <vector>

struct TaskCancelled : std::runtime_error
{
    TaskCancelled() : std::runtime_error("The task was cancelled") {}
};

struct Nothing
{
};

/// One result or one failure that arrives later, from any thread. The first report wins.
/// Copies stand for the same task. A routine awaits it with co_await.
template<class T = Nothing>
class Task
{
public:
    /// One that has its result from the beginning.
    static Task Done(T result = {})
    {
        Task task;
        task.Complete(std::move(result));
        return task;
    }

    /// False when the task was done already; the report is dropped then.
    bool Complete(T result = {}) const
    {
        return Report([&] { _state->result = std::move(result); });
    }
    bool Fail(std::exception_ptr failure) const
    {
        return Report([&] { _state->failure = failure; });
    }
    bool Cancel() const { return Fail(std::make_exception_ptr(TaskCancelled())); }

    /// Runs `work` here and now and reports how it ended.
    template<class Function>
    void Run(Function&& work) const
    {
        try
        {
            if constexpr (std::is_void_v<decltype(work())>)
            {
                work();
                Complete();
            }
            else
                Complete(work());
        }
        catch (...)
        {
            Fail(std::current_exception());
        }
    }

    bool IsDone() const
    {
        std::scoped_lock guard(_state->lock);
        return _state->IsDone();
    }

    /// Waits for the end; a failure is thrown here.
    T Result() const
    {
        std::unique_lock guard(_state->lock);
        _state->done.wait(guard, [&] { return _state->IsDone(); });
        if (_state->failure)
            std::rethrow_exception(_state->failure);
        return *_state->result;
    }

    /// Waits no longer than this. True when the end has come.
    bool WaitFor(std::chrono::milliseconds time) const
    {
        std::unique_lock guard(_state->lock);
        return _state->done.wait_for(guard, time, [&] { return _state->IsDone(); });
    }

    /// Calls back on the main thread, in a frame after the end.
    void Then(std::function<void(Task)> next) const
    {
        std::unique_lock guard(_state->lock);
        if (!_state->IsDone())
        {
            _state->followers.push_back(std::move(next));
            return;
        }
        guard.unlock();
        Post(std::move(next));
    }

private:
    struct State
    {
        std::mutex lock;
        std::condition_variable done;
        std::optional<T> result;
        std::exception_ptr failure;
        std::vector<std::function<void(Task)>>
            followers; // not bound to the task: one that never ends would keep itself

        bool IsDone() const { return result || failure; }
    };

    void Post(std::function<void(Task)> next) const
    {
        MainThread::Post([task = *this, next = std::move(next)] { next(task); });
    }

    template<class Function>
    bool Report(Function&& set) const
    {
        std::vector<std::function<void(Task)>> followers;
        {
            std::scoped_lock guard(_state->lock);
            if (_state->IsDone())
                return false;
            set();
            followers.swap(_state->followers);
        }
        _state->done.notify_all();
        for (auto& follower : followers)
            Post(std::move(follower));
        return true;
    }

    std::shared_ptr<State> _state = std::make_shared<State>();
};
