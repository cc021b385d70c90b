#pragma once

#include <chrono>
#include <functional>
#include <stdexcept>
#include <stop_token>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// Names ignore case.
class HttpHeaders
{
public:
    /// Empty when there is no such header.
    std::string Get(std::string_view name) const;

    /// Replaces an earlier value. Throws for a control character, which could forge a second header:
    /// user ids and tokens come from files and answers.
    void Set(std::string_view name, std::string value);

    /// Takes a header of an answer; of several values of one name the first counts.
    void Add(std::string_view name, std::string value);

    auto begin() const { return _headers.begin(); }
    auto end() const { return _headers.end(); }

private:
    std::string* Find(std::string_view name);

    std::vector<std::pair<std::string, std::string>> _headers;
};

struct HttpProxy
{
    std::string host;
    int port = 0;
    std::string username;
    std::string password;
};

struct HttpRequest
{
    static constexpr std::chrono::milliseconds noTimeout{-1};

    std::string method = "POST";
    std::string url;
    HttpHeaders headers;
    std::string body;
    std::chrono::milliseconds timeout{100'000};
    HttpProxy proxy;
};

struct HttpResponse
{
    int status = 0;
    HttpHeaders headers;
    std::string body;

    bool IsSuccess() const { return status >= 200 && status < 300; }
};

/// No answer came: no connection, an unknown name, a time-out, a connection that broke.
struct HttpRequestException : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

/// Sends one request and waits for its whole answer. Throws HttpRequestException, or TaskCancelled when stopped.
/// Redirects and encoded bodies come back as they are.
using HttpTransport = std::function<HttpResponse(const HttpRequest&, std::stop_token)>;

/// The transport that really uses the network.
HttpResponse SendOverNetwork(const HttpRequest& request, std::stop_token stop);

/// Where a redirect leads, or empty when the answer is none. A target on another host, port or scheme is empty too:
/// the player's token must not follow there.
std::string RedirectTarget(const std::string& url, const HttpResponse& answer);
