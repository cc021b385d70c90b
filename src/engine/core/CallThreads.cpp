/*
 * Gives each call a thread of its own and keeps it in one list shared by the whole process. A
 * finished thread stays there until the next Run removes it. When the process ends, all that
 * remain are asked to stop before the first is joined, so they wind down together.
 */
#include "engine/core/CallThreads.h"

#include "engine/core/Log.h"
#include "engine/core/Task.h"

#include <atomic>
#include <list>
#include <mutex>
#include <thread>

namespace
{
class Threads
{
public:
    void Run(std::stop_token stop, std::function<void(std::stop_token)> work)
    {
        std::scoped_lock guard(_lock);
        _calls.remove_if([](const Call& call) { return call.isDone.load(); });
        Call& call = _calls.emplace_back();
        call.thread = std::jthread(
            [&call, stop = std::move(stop), work = std::move(work)](std::stop_token processEnds) mutable
            {
                std::stop_source either;
                const auto end = [&] { either.request_stop(); };
                const std::stop_callback onStop(stop, end), onProcessEnd(processEnds, end);
                Guarded("A call failed", [&] { work(either.get_token()); });
                work = nullptr;
                call.isDone = true;
            });
    }

    ~Threads()
    {
        for (Call& call : _calls)
            call.thread.request_stop();
    }

private:
    struct Call
    {
        // Stands before the thread so that it is destroyed after the join, since the thread still
        // writes to it.
        std::atomic<bool> isDone = false;
        std::jthread thread; // joins when the call is removed
    };

    std::mutex _lock;
    // A list, because running threads hold references to their calls, which must not move.
    std::list<Call> _calls;
};
}

void CallThreads::Run(std::stop_token stop, std::function<void(std::stop_token)> work)
{
    static Threads threads;
    threads.Run(std::move(stop), std::move(work));
}

void CallThreads::Wait(std::chrono::milliseconds time, std::stop_token stop)
{
    std::mutex lock;
    std::unique_lock guard(lock);
    std::condition_variable_any stopped;
    // The condition is never true, so only the time or a stop ends the wait, not a spurious
    // wakeup.
    stopped.wait_for(guard, stop, time, [] { return false; });
    if (stop.stop_requested())
        throw TaskCancelled();
}
