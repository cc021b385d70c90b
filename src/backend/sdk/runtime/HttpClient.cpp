#include "backend/sdk/runtime/HttpClient.h"

#include "backend/sdk/runtime/HttpConnection.h"
#include "backend/sdk/util/http/Uri.h"

namespace Morvo
{
HttpClient::HttpClient(std::optional<int> maxConnectionsPerServer)
    : _connectionLimit(GetConnectionLimit(maxConnectionsPerServer))
{
    if (_connectionLimit < 1)
        throw ArgumentOutOfRangeException("maxConnectionsPerServer");
}

HttpClient::~HttpClient() = default;

HttpResponse HttpClient::Send(const HttpRequest& request, std::stop_token stop)
{
    const auto connection = Borrow(request, stop);
    HttpResponse answer = connection->Begin(request, std::move(stop));
    if (request.streamsAnswer && answer.IsSuccess())
    {
        connection->DropDeadline();
        answer.bodyStream = connection;
    }
    else
        answer.body = connection->ReadToEnd(request.largestBody);
    return answer;
}

std::shared_ptr<HttpConnection> HttpClient::Borrow(const HttpRequest& request, std::stop_token stop)
{
    const auto uri = Uri::TryParse(request.url);
    std::unique_lock guard(_lock);
    Server& server = _servers[uri ? uri->Origin() : ""];
    const auto hasRoom = [&] { return server.busy < _connectionLimit; };
    const bool hasTurn = request.timeout.count() <= 0 ? _returned.wait(guard, stop, hasRoom)
                                                      : _returned.wait_for(guard, stop, request.timeout, hasRoom);
    if (stop.stop_requested())
        throw OperationCanceledException();
    if (!hasTurn)
        throw HttpRequestException("No connection became free in time");

    if (server.idle.empty())
        server.idle.push_back(std::make_unique<HttpConnection>());
    HttpConnection* connection = server.idle.back().release();
    server.idle.pop_back();
    ++server.busy;
    guard.unlock();
    return {connection, [self = shared_from_this(), &server](HttpConnection* done)
            {
                done->End();
                std::scoped_lock returning(self->_lock);
                server.idle.emplace_back(done);
                --server.busy;
                self->_returned.notify_all();
            }};
}
}
