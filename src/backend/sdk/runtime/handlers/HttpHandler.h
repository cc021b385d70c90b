#pragma once

#include "backend/sdk/runtime/HttpClientCache.h"
#include "backend/sdk/runtime/RuntimePipeline.h"

namespace Morvo
{
/// The innermost handler: sends the request. An answer that is no success is an HttpErrorResponseException.
class HttpHandler : public PipelineHandler
{
public:
    explicit HttpHandler(const ClientConfig& config) : _clients(HttpClientCache::For(config)) {}

    void InvokeSync(ExecutionContext& context) override;

private:
    HttpRequest CreateWebRequest(ExecutionContext& context) const;

    /// None: each request has a client of its own.
    const std::shared_ptr<HttpClientCache> _clients;
};
}
