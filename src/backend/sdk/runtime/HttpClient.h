#pragma once

#include "backend/sdk/runtime/HttpMessage.h"

#include <condition_variable>
#include <map>
#include <mutex>

namespace Morvo
{
class HttpConnection;

/// Connections that stay open for the next request. Any number of threads may send at once. Make it shared.
class HttpClient : public std::enable_shared_from_this<HttpClient>
{
public:
    /// Requests beyond the limit wait for their turn.
    explicit HttpClient(std::optional<int> maxConnectionsPerServer = {});
    ~HttpClient();

    HttpResponse Send(const HttpRequest& request, std::stop_token stop);

private:
    struct Server
    {
        std::vector<std::unique_ptr<HttpConnection>> idle;
        int busy = 0;
    };

    using Moment = std::chrono::steady_clock::time_point;

    /// It comes back when the pointer goes.
    std::shared_ptr<HttpConnection> Borrow(const HttpRequest& request, Moment deadline, std::stop_token stop);

    const int _connectionLimit;
    std::mutex _lock;
    std::condition_variable_any _returned;
    std::map<std::string, Server> _servers;
};

inline int GetConnectionLimit(std::optional<int> configValue)
{
    return configValue.value_or(50);
}
}
