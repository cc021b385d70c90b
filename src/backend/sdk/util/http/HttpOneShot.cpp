/*
 * Builds and sends single requests on the calling thread. CreateOneShot fills in a request that
 * the caller may still change, and SendOneShot passes it to the transport of the current settings.
 * ExecuteHttpRequest joins the two and turns an unsuccessful status into an exception; the
 * download functions rest on it and so fail the same way.
 */
#include "backend/sdk/util/http/HttpOneShot.h"

#include "backend/sdk/runtime/HttpClient.h"
#include "backend/sdk/runtime/MorvoConfigs.h"
#include "backend/sdk/runtime/WireHeaders.h"
#include "backend/sdk/util/http/UserAgent.h"

#include <fmt/format.h>

namespace Morvo
{
HttpRequest CreateOneShot(const std::string& uri, const OneShotOptions& options)
{
    HttpRequest request;
    request.method = "GET";
    request.url = uri;
    request.proxy = options.proxy;
    request.usesSystemProxy = false;
    request.client = std::make_shared<HttpClient>();
    // A negative timeout counts as unset, just like zero.
    if (options.timeout > options.timeout.zero())
        request.timeout = options.timeout;
    // Set before the caller's headers, so that a user agent among those takes its place.
    request.headers.Set(WireHeaders::userAgent, InternalSDKUtils::BuildUserAgentString(""));
    for (const auto& [name, value] : options.headers)
        request.headers.Set(name, value);
    return request;
}

HttpResponse SendOneShot(const HttpRequest& request, std::stop_token stop)
{
    return SendFollowingRedirects(MorvoConfigs::Snapshot()->transport, request, std::move(stop));
}

std::string ExecuteHttpRequest(const std::string& uri, const std::string& method, const std::string& content,
                               const OneShotOptions& options, std::stop_token stop)
{
    HttpRequest request = CreateOneShot(uri, options);
    request.method = method;
    request.body = content;
    // A request without content declares no type.
    if (!content.empty())
        request.headers.Add(WireHeaders::contentType, "text/plain; charset=utf-8");
    HttpResponse answer = SendOneShot(request, std::move(stop));
    if (!answer.IsSuccess())
        throw HttpRequestException(
            fmt::format("The server answered {} {}", answer.status, HttpStatusName(answer.status)), answer.status);
    // A member of a local isn't moved on return by itself; without the move the whole body would
    // be copied.
    return std::move(answer.body);
}

std::string DownloadStringContent(const std::string& uri, const OneShotOptions& options)
{
    return ExecuteHttpRequest(uri, "GET", {}, options);
}

std::shared_ptr<Stream> OpenStream(const std::string& uri, const ProxyConfig& proxy)
{
    // A failed download throws here, not later while the stream is read.
    return GenerateMemoryStreamFromString(DownloadStringContent(uri, {.proxy = proxy}));
}
}
