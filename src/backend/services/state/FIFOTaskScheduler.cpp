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
        cancelled.swap(_items);
    }
    _changed.notify_one();
    _thread.join();
    for (const Item& item : cancelled)
        item(true);
}

void FIFOTaskScheduler::Queue(Item item)
{
    {
        std::scoped_lock guard(_lock);
        if (!_disposed)
            _items.push_back(std::exchange(item, nullptr));
    }
    item ? item(true) : _changed.notify_one();
}

void FIFOTaskScheduler::Process()
{
    while (true)
    {
        Item item;
        {
            std::unique_lock guard(_lock);
            _changed.wait(guard, [this] { return _disposed || !_items.empty(); });
            if (_disposed)
                return;
            item = std::move(_items.front());
            _items.pop_front();
        }
        item(false);
    }
}
