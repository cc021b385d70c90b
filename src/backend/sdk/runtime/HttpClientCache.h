#pragma once

#include "backend/sdk/runtime/ClientConfig.h"

#include <atomic>

namespace Morvo
{
/// A fixed number of HTTP clients that are handed out in turn.
class HttpClientCache
{
public:
    explicit HttpClientCache(const ClientConfig& config);

    /// Configurations that are alike share one for the life of the process, unless they log in to a proxy. None for one
    /// that caches no clients.
    static std::shared_ptr<HttpClientCache> For(const ClientConfig& config);

    std::shared_ptr<HttpClient> GetNextClient() { return _clients[_count++ % _clients.size()]; }

private:
    std::vector<std::shared_ptr<HttpClient>> _clients;
    std::atomic<std::size_t> _count = 0;
};
}
