#pragma once

#include "backend/sdk/runtime/HttpMessage.h"

namespace Morvo
{
// Single requests outside any service client. They block, and go through the transport of MorvoConfigs.

struct OneShotOptions
{
    /// Zero: the default of all requests.
    std::chrono::milliseconds timeout{0};
    /// No other is used: a machine's keys come this way, in the clear.
    ProxyConfig proxy = {};
    HttpHeaders headers = {};
};

/// A GET with the SDK's user agent and connections of its own, to be changed and given to SendOneShot.
HttpRequest CreateOneShot(const std::string& uri, const OneShotOptions& options = {});

/// Follows redirects on the same host; any status is an answer.
HttpResponse SendOneShot(const HttpRequest& request, std::stop_token stop = {});

/// The answer's body. Throws HttpRequestException, with the status when there was an answer but no success.
std::string ExecuteHttpRequest(const std::string& uri, const std::string& method, const std::string& content = {},
                               const OneShotOptions& options = {}, std::stop_token stop = {});

std::string DownloadStringContent(const std::string& uri, const OneShotOptions& options = {});

/// The whole body has been read when this returns.
std::shared_ptr<Stream> OpenStream(const std::string& uri, const ProxyConfig& proxy = {});
}
