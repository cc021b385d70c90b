#pragma once

#include "backend/sdk/runtime/HttpMessage.h"

#include <future>

namespace Morvo
{
/// A stream as the body of a request, with the headers that describe it.
struct MorvoStreamContent
{
    std::shared_ptr<Stream> streamContent;
    HttpHeaders headers = {};

    void AddHttpContentHeader(std::string_view name, std::string value) { headers.Set(name, std::move(value)); }
    /// Whether there was one.
    bool RemoveHttpContentHeader(std::string_view name);
};

/// Plain requests beside the services, to a pre-signed address for one. Calls may overlap, and outlive the client.
class MorvoHttpClient
{
public:
    struct ResponseHeader
    {
        std::string name;
        std::vector<std::string> values;
        int status;
    };

    MorvoHttpClient();
    /// Without `useProxy` not even the system's is used.
    MorvoHttpClient(ProxyConfig proxy, bool useProxy);
    explicit MorvoHttpClient(HttpTransport handler);

    /// What relative addresses start from.
    std::string baseAddress;
    std::chrono::milliseconds timeout{100'000};
    /// For the answers that aren't streamed.
    std::size_t maxResponseContentBufferSize = Stream::largestInMemory;

    /// An answer that is no success is an HttpRequestException.
    std::future<std::shared_ptr<Stream>> GetStreamAsync(const std::string& requestUri) const;
    /// Any status is an answer.
    std::future<HttpResponse> PutRequestUriAsync(const std::string& requestUri, const MorvoStreamContent& content,
                                                 const HttpHeaders& requestHeaders) const;
    std::future<std::vector<ResponseHeader>> GetResponseHeadersAsync(const std::string& httpMethodValue,
                                                                     const std::string& url) const;

    static bool IsHttpInnerException(const std::exception* failure)
    {
        return dynamic_cast<const HttpRequestException*>(failure);
    }

private:
    HttpRequest NewRequest(const std::string& method, const std::string& uri) const;

    HttpTransport _transport;
    ProxyConfig _proxy;
    bool _useProxy = true;
    std::shared_ptr<HttpClient> _client;
};
}
