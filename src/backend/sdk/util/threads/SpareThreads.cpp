#include "backend/sdk/util/threads/SpareThreads.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace Morvo
{
namespace
{
struct Calls
{
    std::mutex lock;
    std::condition_variable arrived;
    std::deque<std::function<void()>> waiting;
    std::size_t idleThreads = 0;
};

void ServeCalls(Calls& calls)
{
    constexpr std::chrono::seconds patience(10);
    std::unique_lock guard(calls.lock);
    while (true)
    {
        ++calls.idleThreads;
        const bool hasCall = calls.arrived.wait_for(guard, patience, [&] { return !calls.waiting.empty(); });
        --calls.idleThreads;
        if (!hasCall)
            return;
        auto call = std::move(calls.waiting.front());
        calls.waiting.pop_front();
        guard.unlock();
        call();
        call = nullptr;
        guard.lock();
    }
}
}

void SpareThreads::Queue(std::function<void()> call)
{
    static auto& calls = *new Calls; // never freed: a call may end while the process does
    std::scoped_lock guard(calls.lock);
    if (calls.waiting.size() >= calls.idleThreads)
        std::thread([] { ServeCalls(calls); }).detach();
    calls.waiting.push_back(std::move(call));
    calls.arrived.notify_one();
}
}
