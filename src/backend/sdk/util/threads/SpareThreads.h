#pragma once

#include <functional>
#include <future>

namespace Morvo
{
/// Threads for calls, which mostly wait. Whoever has ended one takes the next; a new thread begins only when all are
/// busy, and ends after some idle seconds.
class SpareThreads
{
public:
    /// The future may go before the call has ended.
    template<class Call>
    static auto Run(Call call)
    {
        const auto task = std::make_shared<std::packaged_task<std::invoke_result_t<Call&>()>>(std::move(call));
        Queue([task] { (*task)(); });
        return task->get_future();
    }

private:
    static void Queue(std::function<void()> call);
};
}
