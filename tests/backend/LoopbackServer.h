#pragma once

#include <atomic>
#include <chrono>
#include <functional>
#include <list>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <thread>

struct ReceivedRequest
{
    std::string method;
    std::string path;
    std::map<std::string, std::string> headers; // names in lower case
    std::string body;
};

struct Reply
{
    int status = 200;
    std::string body = "{}";
    std::map<std::string, std::string> headers = {};
    std::chrono::milliseconds delay{0};
    /// The connection breaks after so many bytes of the whole answer.
    std::optional<std::size_t> cutAfter = {};
    /// It doesn't break there, but stays open and silent.
    bool fallsSilent = false;
    /// The body comes byte by byte, with this pause before each.
    std::chrono::milliseconds drip{0};
};

/// A small HTTP server on this machine, for tests. Each connection has a thread of its own, which calls the handler.
class LoopbackServer
{
public:
    using Handler = std::function<Reply(const ReceivedRequest&)>;

    explicit LoopbackServer(Handler handler);
    ~LoopbackServer();

    /// "http://127.0.16.3:4711"; the same after another start.
    std::string Url() const;

    void Start();
    /// Breaks all connections, as a server that dies.
    void Stop();

private:
    struct Connection
    {
        int socket;
        std::thread thread;
    };

    void Accept();
    void Serve(int socket);
    void Answer(int socket, const Reply& reply);

    const Handler _handler;
    int _listener = -1;
    int _port = 0;
    std::atomic<bool> _isStopping = false;
    std::thread _accepting;
    std::list<Connection> _connections;
};
