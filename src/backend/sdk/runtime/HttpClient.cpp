#include "backend/sdk/runtime/HttpClient.h"

#include "backend/sdk/runtime/HttpConnection.h"
#include "backend/sdk/util/http/Uri.h"

namespace Morvo
{
namespace
{
/// Status and headers tell of a refusal; a body that breaks off or doesn't end takes nothing from them.
std::string ReadWhatComes(Stream& body, std::size_t limit)
{
    std::string bytes;
    char piece[8192];
    try
    {
        for (std::size_t count = 1; count && bytes.size() < limit; bytes.append(piece, count))
            count = body.Read(std::span(piece).first(std::min(sizeof piece, limit - bytes.size())));
    }
    catch (const HttpRequestException&)
    {
    }
    return bytes;
}
}

HttpClient::HttpClient(std::optional<int> maxConnectionsPerServer)
    : _connectionLimit(GetConnectionLimit(maxConnectionsPerServer))
{
    if (_connectionLimit < 1)
        throw ArgumentOutOfRangeException("maxConnectionsPerServer");
}

HttpClient::~HttpClient() = default;

HttpResponse HttpClient::Send(const HttpRequest& request, std::stop_token stop)
{
    const Moment deadline = HttpConnection::After(std::chrono::steady_clock::now(), request.timeout);
    const auto connection = Borrow(request, deadline, stop);
    HttpResponse answer = connection->Begin(request, deadline, std::move(stop));
    if (request.streamsAnswer && answer.IsSuccess())
    {
        if (!request.timesStream)
            connection->DropDeadline();
        answer.bodyStream = connection;
    }
    else
        answer.body = answer.IsSuccess() ? connection->ReadToEnd(request.largestBody)
                                         : ReadWhatComes(*connection, request.largestBody);
    return answer;
}

std::shared_ptr<HttpConnection> HttpClient::Borrow(const HttpRequest& request, Moment deadline, std::stop_token stop)
{
    const auto uri = Uri::TryParse(request.url);
    std::unique_lock guard(_lock);
    Server& server = _servers[uri ? uri->Origin() : ""];
    const auto hasRoom = [&] { return server.busy < _connectionLimit; };
    const bool hasTurn = _returned.wait_until(guard, stop, deadline, hasRoom);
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
