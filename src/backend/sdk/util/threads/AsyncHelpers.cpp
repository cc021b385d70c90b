#include "backend/sdk/util/threads/AsyncHelpers.h"

#include "backend/sdk/util/Failure.h"

#include <utility>

namespace Morvo
{
namespace
{
thread_local ExclusiveSynchronizationContext* currentContext = nullptr;
}

ExclusiveSynchronizationContext::ExclusiveSynchronizationContext() : _outer(std::exchange(currentContext, this))
{
}

ExclusiveSynchronizationContext::~ExclusiveSynchronizationContext()
{
    currentContext = _outer;
}

ExclusiveSynchronizationContext* ExclusiveSynchronizationContext::Current()
{
    return currentContext;
}

void ExclusiveSynchronizationContext::Post(std::function<void()> callback)
{
    std::scoped_lock guard(_lock);
    _objects.push_back(std::move(callback));
    _pendingObjects.notify_one();
}

void ExclusiveSynchronizationContext::Send(const std::function<void()>&)
{
    throw NotSupportedException("We cannot send to our same thread");
}

void ExclusiveSynchronizationContext::BeginMessageLoop()
{
    std::exception_ptr firstFailure;
    while (!_done)
    {
        std::unique_lock guard(_lock);
        _pendingObjects.wait(guard, [&] { return !_objects.empty(); });
        const auto callback = std::move(_objects.front());
        _objects.pop_front();
        guard.unlock();
        try
        {
            callback();
        }
        catch (...)
        {
            firstFailure = firstFailure ? firstFailure : std::current_exception();
        }
    }
    if (firstFailure)
        std::rethrow_exception(firstFailure);
}

void ExclusiveSynchronizationContext::EndMessageLoop()
{
    Post([this] { _done = true; });
}
}
