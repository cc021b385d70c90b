#pragma once

#include "backend/sdk/util/Failure.h"

#include <deque>
#include <functional>
#include <future>
#include <memory>
#include <optional>
#include <stop_token>
#include <vector>

namespace Morvo
{
/// Each call asks for the next element; none is the end. Wait for one future before asking again.
template<class T>
using AsyncEnumerator = std::function<std::future<std::optional<T>>()>;

/// A service's way through the pages of one list operation.
template<class TResponse>
class IPaginator
{
public:
    virtual ~IPaginator() = default;
    virtual AsyncEnumerator<TResponse> PaginateAsync(std::stop_token stop) = 0;
};

/// The pages as the service answers them.
template<class TResponse>
struct PaginatedResponse
{
    std::shared_ptr<IPaginator<TResponse>> paginator;

    AsyncEnumerator<TResponse> GetAsyncEnumerator(std::stop_token stop = {}) const
    {
        return [kept = paginator, nextPage = paginator->PaginateAsync(stop)] { return nextPage(); };
    }
};

/// The items that a selector takes out of each page.
template<class TResponse, class TResultKey>
struct PaginatedResultKeyResponse
{
    std::shared_ptr<IPaginator<TResponse>> paginator;
    std::function<std::vector<TResultKey>(const TResponse&)> resultKeySelector;

    /// After a stop, the futures fail with OperationCanceledException.
    AsyncEnumerator<TResultKey> GetAsyncEnumerator(std::stop_token stop = {}) const
    {
        const auto walk = std::make_shared<Walk>(Walk{*this, paginator->PaginateAsync(stop), stop});
        return [walk]
        {
            const auto launch = walk->items.empty() ? std::launch::async : std::launch::deferred;
            auto next = std::async(launch, [walk] { return walk->Next(); });
            if (launch == std::launch::deferred)
                next.wait();
            return next;
        };
    }

private:
    struct Walk
    {
        PaginatedResultKeyResponse source;
        AsyncEnumerator<TResponse> nextPage;
        std::stop_token stop;
        std::deque<TResultKey> items = {};

        std::optional<TResultKey> Next()
        {
            while (items.empty() && nextPage && !stop.stop_requested())
                Fetch();
            if (stop.stop_requested())
                throw OperationCanceledException();
            if (items.empty())
                return {};
            TResultKey item = std::move(items.front());
            items.pop_front();
            return item;
        }

        void Fetch()
        {
            if (const auto page = nextPage().get())
                for (TResultKey& item : source.resultKeySelector(*page))
                    items.push_back(std::move(item));
            else
                nextPage = nullptr;
        }
    };
};
}
