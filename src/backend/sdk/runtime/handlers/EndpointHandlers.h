#pragma once

#include "backend/sdk/runtime/RuntimePipeline.h"
#include "backend/sdk/util/caches/LruCache.h"

namespace Morvo
{
/// Gives a request that has no endpoint that of its configuration.
class EndpointResolver : public PipelineHandler
{
public:
    void InvokeSync(ExecutionContext& context) override;
};

/// For operations that ask the service where to go. Its answer is kept until it expires or proves wrong.
class EndpointDiscoveryHandler : public PipelineHandler
{
public:
    explicit EndpointDiscoveryHandler(int cacheLimit) : _cache(std::max(cacheLimit, 1)) {}

    void InvokeSync(ExecutionContext& context) override;

private:
    /// The access key, the operation and its identifiers.
    using Key = std::tuple<std::string, std::string, std::map<std::string, std::string>>;
    struct Discovered
    {
        Uri endpoint;
        Instant expiry;
    };

    std::optional<Uri> Discover(const ExecutionContext& context, const Key& key, const EndpointDiscoveryData& data);

    LruCache<Key, Discovered> _cache;
};
}
