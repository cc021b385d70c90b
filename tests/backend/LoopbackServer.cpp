#include "backend/LoopbackServer.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <poll.h>
#include <stdexcept>
#include <sys/socket.h>
#include <unistd.h>

namespace
{
/// In 127.0.0.0/8, and of this process alone: who still calls a server that has stopped must not reach the one of
/// another test that runs beside it.
const in_addr ownAddress{htonl(0x7F000000u | std::uint32_t(getpid()))};

std::string ToLower(std::string text)
{
    std::transform(text.begin(), text.end(), text.begin(), [](unsigned char c) { return std::tolower(c); });
    return text;
}

/// Reads one request, of which `buffer` may hold the beginning. None when the client has gone.
std::optional<ReceivedRequest> Receive(int socket, std::string& buffer)
{
    const auto readMore = [&]
    {
        char block[16384];
        const ssize_t count = recv(socket, block, sizeof block, 0);
        if (count > 0)
            buffer.append(block, std::size_t(count));
        return count > 0;
    };

    std::size_t end;
    while ((end = buffer.find("\r\n\r\n")) == buffer.npos)
        if (!readMore())
            return {};
    ReceivedRequest request;
    std::istringstream head(buffer.substr(0, end));
    buffer.erase(0, end + 4);
    std::string line;
    head >> request.method >> request.path;
    std::getline(head, line);
    while (std::getline(head, line))
    {
        line.erase(line.find_last_not_of('\r') + 1);
        const std::size_t colon = line.find(':');
        const std::size_t value = line.find_first_not_of(' ', colon + 1);
        request.headers[ToLower(line.substr(0, colon))] = value == line.npos ? "" : line.substr(value);
    }

    const auto takeBody = [&](std::size_t start, std::size_t length, std::size_t trailer)
    {
        while (buffer.size() < start + length + trailer)
            if (!readMore())
                return false;
        request.body += buffer.substr(start, length);
        buffer.erase(0, start + length + trailer);
        return true;
    };
    if (!request.headers.contains("transfer-encoding"))
    {
        const std::size_t length = std::stoul("0" + request.headers["content-length"]);
        return takeBody(0, length, 0) ? std::optional(request) : std::nullopt;
    }
    for (std::size_t length = 1; length > 0;)
    {
        while ((end = buffer.find("\r\n")) == buffer.npos)
            if (!readMore())
                return {};
        length = std::stoul(buffer, nullptr, 16);
        if (!takeBody(end + 2, length, 2))
            return {};
    }
    return request;
}
}

LoopbackServer::LoopbackServer(Handler handler) : _handler(std::move(handler))
{
    Start();
}

LoopbackServer::~LoopbackServer()
{
    Stop();
}

std::string LoopbackServer::Url() const
{
    return fmt::format("http://{}:{}", inet_ntoa(ownAddress), _port);
}

void LoopbackServer::Start()
{
    _isStopping = false;
    _listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const int on = 1;
    setsockopt(_listener, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr = ownAddress;
    address.sin_port = htons(std::uint16_t(_port));
    socklen_t size = sizeof address;
    auto* generic = reinterpret_cast<sockaddr*>(&address);
    if (bind(_listener, generic, size) != 0 || listen(_listener, 64) != 0 ||
        getsockname(_listener, generic, &size) != 0)
        throw std::runtime_error("The test server can't listen");
    _port = ntohs(address.sin_port);
    _accepting = std::thread([this] { Accept(); });
}

void LoopbackServer::Stop()
{
    if (!_accepting.joinable())
        return;
    _isStopping = true;
    shutdown(_listener, SHUT_RDWR);
    _accepting.join();
    close(_listener);
    for (Connection& connection : _connections)
        shutdown(connection.socket, SHUT_RDWR);
    for (Connection& connection : _connections)
    {
        connection.thread.join();
        close(connection.socket);
    }
    _connections.clear();
}

void LoopbackServer::Accept()
{
    while (!_isStopping)
    {
        const int client = accept4(_listener, nullptr, nullptr, SOCK_CLOEXEC);
        if (client >= 0)
            _connections.push_back({client, std::thread([this, client] { Serve(client); })});
    }
}

void LoopbackServer::Serve(int client)
{
    std::string buffer;
    while (const auto request = Receive(client, buffer))
    {
        const Reply reply = _handler(*request);
        for (auto left = reply.delay; left.count() > 0 && !_isStopping; left -= std::chrono::milliseconds(5))
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        Answer(client, reply);
        if (reply.cutAfter && !reply.fallsSilent)
            break;
    }
    shutdown(client, SHUT_RDWR);
}

void LoopbackServer::Answer(int client, const Reply& reply)
{
    std::string answer = fmt::format("HTTP/1.1 {} Status\r\nContent-Length: {}\r\n", reply.status, reply.body.size());
    for (const auto& [name, value] : reply.headers)
        answer += name + ": " + value + "\r\n";
    answer += "\r\n" + reply.body;
    answer.resize(std::min(answer.size(), reply.cutAfter.value_or(answer.size())));
    const std::size_t atOnce = reply.drip.count() > 0 ? answer.size() - reply.body.size() : answer.size();
    for (std::size_t sent = 0; sent < answer.size();)
    {
        if (sent >= atOnce)
            std::this_thread::sleep_for(reply.drip);
        const ssize_t count = send(client, answer.data() + sent, sent < atOnce ? atOnce - sent : 1, MSG_NOSIGNAL);
        if (count <= 0)
            return;
        sent += std::size_t(count);
    }
}
