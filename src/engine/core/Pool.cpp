/*
 * Runs queued functions on a few threads that share one queue sorted by due time. Immediate work
 * is queued as due now and delayed work as due later, so one loop in Work serves both. One lock
 * guards the queue, the running count and the stop flag, and one condition variable announces
 * changes to workers and to Settle alike.
 */
#include "engine/core/Pool.h"

#include "engine/core/Log.h"

#include <map>
#include <thread>

namespace
{
using Moment = std::chrono::steady_clock::time_point;

class Workers
{
public:
    Workers()
    {
        // The count may be reported as 0 when it is unknown; the clamp makes that 2.
        for (unsigned i = 0; i < std::clamp(std::thread::hardware_concurrency(), 2u, 8u); ++i)
            _threads.emplace_back([this] { Work(); });
    }

    // A worker checks for due work before it looks at _stopping, so due work is still done, while
    // work due later is dropped.
    ~Workers()
    {
        {
            std::scoped_lock guard(_lock);
            _stopping = true;
        }
        _changed.notify_all();
        for (auto& thread : _threads)
            thread.join();
    }

    void Add(Moment due, std::function<void()> work)
    {
        {
            std::scoped_lock guard(_lock);
            _queue.emplace(due, std::move(work));
        }
        _changed.notify_all();
    }

    void Settle()
    {
        std::unique_lock guard(_lock);
        _changed.wait(guard, [this] { return _running == 0 && (_queue.empty() || !IsDue()); });
    }

private:
    // Needs the lock and a queue that isn't empty.
    bool IsDue() const { return _queue.begin()->first <= std::chrono::steady_clock::now(); }

    void Work()
    {
        std::unique_lock guard(_lock);
        while (true)
        {
            if (!_queue.empty() && IsDue())
            {
                auto work = std::move(_queue.begin()->second);
                _queue.erase(_queue.begin());
                ++_running;
                guard.unlock();
                Guarded("Pool work failed", work);
                // Frees what the work captured while the lock is open and the work still counts as
                // running. A captured object's destructor may thus queue more work, and Settle
                // waits for it.
                work = nullptr;
                guard.lock();
                --_running;
                _changed.notify_all();
            }
            else if (_stopping)
                return;
            else if (_queue.empty())
                _changed.wait(guard);
            else
            {
                // A copy, because another worker may erase the entry during the wait.
                const Moment due = _queue.begin()->first;
                _changed.wait_until(guard, due);
            }
        }
    }

    std::mutex _lock;
    std::condition_variable _changed;
    std::multimap<Moment, std::function<void()>> _queue;
    int _running = 0;
    bool _stopping = false;
    std::vector<std::thread> _threads;
};

Workers& TheWorkers()
{
    static Workers workers;
    return workers;
}
}

void Pool::Queue(std::function<void()> work)
{
    TheWorkers().Add(std::chrono::steady_clock::now(), std::move(work));
}

void Pool::RunAfter(std::chrono::milliseconds delay, std::function<void()> work)
{
    TheWorkers().Add(std::chrono::steady_clock::now() + delay, std::move(work));
}

void Pool::Settle()
{
    TheWorkers().Settle();
}
