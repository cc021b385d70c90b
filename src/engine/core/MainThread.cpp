/*
 * Collects work from any thread until RunPosted is called and runs it there.
 */
#include "engine/core/MainThread.h"

#include "engine/core/Log.h"

#include <mutex>
#include <thread>
#include <vector>

namespace
{
// Set during static initialization, which happens on the thread that starts the program.
const std::thread::id mainThread = std::this_thread::get_id();
std::mutex lock;
std::vector<std::function<void()>> posted;
}

bool MainThread::IsCurrent()
{
    return std::this_thread::get_id() == mainThread;
}

void MainThread::Post(std::function<void()> work)
{
    std::scoped_lock guard(lock);
    posted.push_back(std::move(work));
}

void MainThread::RunPosted()
{
    std::vector<std::function<void()>> batch;
    {
        std::scoped_lock guard(lock);
        // Work runs without the lock and may post more, which waits for the next call.
        batch.swap(posted);
    }
    for (auto& work : batch)
        Guarded("Posted work failed", work);
}
