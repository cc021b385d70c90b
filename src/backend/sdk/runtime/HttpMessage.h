#pragma once

#include "backend/sdk/runtime/HttpStatus.h"
#include "backend/sdk/util/Failure.h"
#include "backend/sdk/util/streams/Stream.h"

#include <chrono>
#include <functional>
#include <stop_token>
#include <string_view>
#include <utility>
#include <vector>

namespace Morvo
{
class HttpClient;

/// In the order in which they came. Names ignore case.
class HttpHeaders
{
public:
    bool Contains(std::string_view name) const;
    /// Empty when there is no such header.
    std::string Get(std::string_view name) const;
    /// With those that were added after the first.
    std::vector<std::string> Values(std::string_view name) const;

    /// Replaces an earlier value. Throws for a control character, which could forge a second header:
    /// user ids and tokens come from files and answers.
    void Set(std::string_view name, std::string value);

    /// Takes a header of an answer; of several values of one name the first counts.
    void Add(std::string_view name, std::string value);

    void Remove(std::string_view name);

    auto begin() const { return _headers.begin(); }
    auto end() const { return _headers.end(); }

private:
    std::size_t IndexOf(std::string_view name) const;

    std::vector<std::pair<std::string, std::string>> _headers;
    std::vector<std::pair<std::string, std::string>> _repeated;
};

/// Without a host none is named.
struct ProxyConfig
{
    std::string host;
    int port = 0;
    std::string username;
    std::string password;
    /// Hosts that are reached directly, with all names below them.
    std::vector<std::string> bypassList;
    /// Whether this machine and names without a dot are, too.
    bool bypassOnLocal = false;
};

struct HttpRequest
{
    static constexpr std::chrono::milliseconds noTimeout{-1};

    std::string method = "POST";
    std::string url;
    HttpHeaders headers;

    std::string body;
    /// Sent in place of `body`: as many bytes as "Content-Length" says, and in chunks without that header.
    std::shared_ptr<Stream> bodyStream;
    bool expect100Continue = false;

    /// Whether a successful answer is handed over as soon as its headers are there.
    bool streamsAnswer = false;
    /// Whether the time-out goes on until such an answer's body has come.
    bool timesStream = false;
    /// Of the answers that aren't handed over so.
    std::size_t largestBody = Stream::largestInMemory;

    /// Until the answer is handed over. A time that isn't positive is none.
    std::chrono::milliseconds timeout{100'000};
    /// The longest time in which no byte may move.
    std::chrono::milliseconds readWriteTimeout = noTimeout;
    ProxyConfig proxy;
    /// Whether, when none is named, the proxy of the process's variables ("http_proxy") carries it.
    bool usesSystemProxy = true;
    /// Whose connections it uses; none: those of the process.
    std::shared_ptr<HttpClient> client;
};

struct HttpResponse
{
    int status = 0;
    HttpHeaders headers;
    std::string body;
    /// In place of `body` when the request asked for it. It holds the connection until it goes.
    std::shared_ptr<Stream> bodyStream = nullptr;

    bool IsSuccess() const { return Is2xx(status); }
};

/// No answer came: no connection, an unknown name, a time-out, a connection that broke. A request that isn't made
/// through a service client also fails so with the status of an answer that is no success.
struct HttpRequestException : Failure
{
    explicit HttpRequestException(const std::string& message, int statusCode = 0, std::exception_ptr inner = nullptr)
        : Failure(message, std::move(inner)), statusCode(statusCode)
    {
    }

    /// 0 when no answer came.
    int statusCode;
};

/// Sends one request and waits for its answer. Throws HttpRequestException, or OperationCanceledException when stopped.
/// Redirects and encoded bodies come back as they are.
using HttpTransport = std::function<HttpResponse(const HttpRequest&, std::stop_token)>;

/// The transport that really uses the network.
HttpResponse SendOverNetwork(const HttpRequest& request, std::stop_token stop);

/// A redirect comes back as the answer when it leads to another host, port or scheme, where the caller's token must
/// not follow, or when the request couldn't be repeated there as it is. The time-out is that of the whole journey.
HttpResponse SendFollowingRedirects(const HttpTransport& transport, HttpRequest request, std::stop_token stop);
}
