/*
 * Runs queued items in order on one thread. QueueTask and DispatchAfter fill two containers under
 * one lock, and Next moves delayed items into the queue when they are due. Dispose ends the loop,
 * joins the thread and then cancels what was still queued.
 */
#include "backend/services/state/FIFOTaskScheduler.h"

#include <pthread.h>

FIFOTaskScheduler::FIFOTaskScheduler(const std::string& name) : _thread([this] { Process(); })
{
    pthread_setname_np(_thread.native_handle(), name.c_str());
}

void FIFOTaskScheduler::Dispose()
{
    std::deque<Item> cancelled;
    {
        std::scoped_lock guard(_lock);
        if (std::exchange(_disposed, true))
            return;
        // Taken out under the lock but cancelled after it is released, so that an item may call
        // the scheduler again.
        cancelled.swap(_items);
    }
    _changed.notify_one();
    _thread.join();
    for (const Item& item : cancelled)
        item(true);
}

void FIFOTaskScheduler::QueueTask(Item item)
{
    {
        std::scoped_lock guard(_lock);
        if (!_disposed)
            _items.push_back(std::exchange(item, nullptr));
    }
    // The item is still set only if the scheduler was disposed, and is then cancelled on the
    // caller's thread.
    item ? item(true) : _changed.notify_one();
}

void FIFOTaskScheduler::DispatchAfter(std::chrono::milliseconds delay, std::function<void()> work)
{
    std::scoped_lock guard(_lock);
    _later.emplace(std::chrono::steady_clock::now() + delay,
                   [work = std::move(work)](bool isCancelled) { isCancelled ? void() : work(); });
    _changed.notify_one();
}

void FIFOTaskScheduler::Sleep(std::chrono::milliseconds time)
{
    std::unique_lock guard(_lock);
    if (_changed.wait_for(guard, time, [this] { return _disposed; }))
        throw TaskCancelled();
}

FIFOTaskScheduler::Item FIFOTaskScheduler::Next()
{
    std::unique_lock guard(_lock);
    while (!_disposed)
    {
        // Due items line up behind those already waiting, so a delay is a minimum.
        while (!_later.empty() && _later.begin()->first <= std::chrono::steady_clock::now())
            _items.push_back(std::move(_later.extract(_later.begin()).mapped()));
        if (!_items.empty())
        {
            Item item = std::move(_items.front());
            _items.pop_front();
            return item;
        }
        _later.empty() ? _changed.wait(guard) : void(_changed.wait_until(guard, _later.begin()->first));
    }
    return nullptr;
}

void FIFOTaskScheduler::Process()
{
    while (const Item item = Next())
        item(false);
}
