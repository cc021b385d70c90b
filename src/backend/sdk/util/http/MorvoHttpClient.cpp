/*
 * Sends requests on spare threads and gives the results as futures. NewRequest runs on the
 * caller's thread and copies the client's current address, timeout, proxy and size limit into the
 * request. Each task then owns its request and transport and doesn't touch the client again, so
 * changing or destroying the client leaves running calls alone. Redirects are followed in all of
 * them, but only GetStreamAsync treats an unsuccessful status as a failure.
 */
#include "backend/sdk/util/http/MorvoHttpClient.h"

#include "backend/sdk/runtime/HttpClient.h"
#include "backend/sdk/runtime/MorvoConfigs.h"
#include "backend/sdk/runtime/WireHeaders.h"
#include "backend/sdk/util/http/Uri.h"
#include "backend/sdk/util/threads/SpareThreads.h"

namespace Morvo
{
bool MorvoStreamContent::RemoveHttpContentHeader(std::string_view name)
{
    // Has to be asked before the removal, which would make the answer false each time.
    const bool wasThere = headers.Contains(name);
    headers.Remove(name);
    return wasThere;
}

// The transport is taken once, here; a different one put in the settings later doesn't reach this
// client.
MorvoHttpClient::MorvoHttpClient() : MorvoHttpClient(MorvoConfigs::Snapshot()->transport)
{
}

MorvoHttpClient::MorvoHttpClient(ProxyConfig proxy, bool useProxy) : MorvoHttpClient()
{
    // When no proxy is wanted, the given one is dropped and _proxy stays as it was built.
    _useProxy = useProxy;
    if (useProxy)
        _proxy = std::move(proxy);
}

MorvoHttpClient::MorvoHttpClient(HttpTransport handler)
    : _transport(std::move(handler)), _client(std::make_shared<HttpClient>())
{
}

HttpRequest MorvoHttpClient::NewRequest(const std::string& method, const std::string& uri) const
{
    // Without a base the address must be absolute by itself. A bad one throws straight from the
    // calling method, not through the future.
    const auto address = baseAddress.empty() ? Uri::TryParse(uri) : Uri(baseAddress).Resolve(uri);
    if (!address)
        throw ArgumentException("The address is not an absolute one, and can't be made one.", "requestUri");
    HttpRequest request;
    request.method = method;
    request.url = address->AbsoluteUri();
    request.timeout = request.readWriteTimeout = timeout;
    request.proxy = _proxy;
    request.usesSystemProxy = _useProxy;
    // Shared by all requests of this client, and kept alive by those still running after it is
    // gone.
    request.client = _client;
    request.largestBody = maxResponseContentBufferSize;
    return request;
}

std::future<std::shared_ptr<Stream>> MorvoHttpClient::GetStreamAsync(const std::string& requestUri) const
{
    HttpRequest request = NewRequest("GET", requestUri);
    request.streamsAnswer = true;
    return SpareThreads::Run(
        [transport = _transport, request = std::move(request)]() -> std::shared_ptr<Stream>
        {
            HttpResponse answer = SendFollowingRedirects(transport, request, {});
            if (!answer.IsSuccess())
                throw HttpRequestException("The server answered " + HttpStatusName(answer.status), answer.status);
            // A transport may have delivered a whole body instead of a stream; the caller gets a
            // stream in both cases.
            return answer.bodyStream ? answer.bodyStream : GenerateMemoryStreamFromString(std::move(answer.body));
        });
}

std::future<HttpResponse> MorvoHttpClient::PutRequestUriAsync(const std::string& requestUri,
                                                              const MorvoStreamContent& content,
                                                              const HttpHeaders& requestHeaders) const
{
    HttpRequest request = NewRequest("PUT", requestUri);
    // Shared with the task, not copied, so the caller should leave the stream alone until the
    // future is ready.
    request.bodyStream = content.streamContent;
    request.headers = content.headers;
    // Applied after the content's own headers, so that these win where names are equal.
    for (const auto& [name, value] : requestHeaders)
        request.headers.Set(name, value);
    // Only what lies ahead of the current position is counted: a stream of 100 bytes standing at
    // 40 declares 60. One that can't seek or doesn't know its length gets no such header here.
    if (const Stream* body = request.bodyStream.get(); body && body->CanSeek() && body->Length())
        request.headers.Add(WireHeaders::contentLength, std::to_string(*body->Length() - body->Position()));
    return SpareThreads::Run([transport = _transport, request = std::move(request)]
                             { return SendFollowingRedirects(transport, request, {}); });
}

auto MorvoHttpClient::GetResponseHeadersAsync(const std::string& httpMethodValue, const std::string& url) const
    -> std::future<std::vector<ResponseHeader>>
{
    // The request is built in the capture, still on the caller's thread.
    return SpareThreads::Run(
        [transport = _transport, request = NewRequest(httpMethodValue, url)]
        {
            // The status isn't checked, so an error answer gives its headers too, each with that
            // status beside it.
            const HttpResponse answer = SendFollowingRedirects(transport, request, {});
            std::vector<ResponseHeader> headers;
            for (const auto& header : answer.headers)
                headers.push_back({header.first, answer.headers.Values(header.first), answer.status});
            return headers;
        });
}
}
