/*
 * Settles which endpoint a request goes to. EndpointResolver fills in an endpoint that is missing,
 * and EndpointDiscoveryHandler may then swap it for one that the service itself names. Discovery
 * reads the endpoint already set, so the resolver has to come first in the chain.
 */
#include "backend/sdk/runtime/handlers/EndpointHandlers.h"

#include "backend/sdk/runtime/Failures.h"

namespace Morvo
{
namespace
{
/// A prefix comes from a request's values: it must not be able to name another host.
void InjectHostPrefix(Uri& endpoint, const std::string& prefix)
{
    // "Acct1." before the host "service" gives "acct1.service"; a prefix with a slash, colon or @
    // throws before the endpoint is touched.
    const std::string labels = ToLower(prefix);
    if (labels.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789-.") != labels.npos)
        throw MorvoClientException(fmt::format("The host prefix {} is no part of a host name", prefix));
    endpoint.host.insert(0, labels);
}
}

void EndpointResolver::InvokeSync(ExecutionContext& context)
{
    DefaultRequest& request = *context.request;
    const ClientConfig& config = context.clientConfig;
    // An endpoint that is already there stays untouched, so a repeated pass doesn't put the prefix
    // in front twice.
    if (!request.endpoint)
    {
        request.endpoint =
            Uri(request.alternateEndpoint ? config.GetUrl(*request.alternateEndpoint) : config.DetermineServiceURL());
        if (!config.disableHostPrefixInjection)
            InjectHostPrefix(*request.endpoint, request.hostPrefix);
    }
    InvokeInner(context);
}

void EndpointDiscoveryHandler::InvokeSync(ExecutionContext& context)
{
    if (!context.options.endpointDiscoveryMarshaller || !context.options.endpointOperation)
        return InvokeInner(context);
    const EndpointDiscoveryData data = context.options.endpointDiscoveryMarshaller(context.originalRequest);
    if (!data.required && !context.clientConfig.EndpointDiscoveryEnabled())
        return InvokeInner(context);

    DefaultRequest& request = *context.request;
    // Kept from the first pass only: on a later one request.endpoint may already be a discovered
    // address, which is no fallback.
    if (!context.regularEndpoint)
        context.regularEndpoint = request.endpoint;
    const Key key{context.immutableCredentials ? context.immutableCredentials->AccessKey() : "", request.requestName,
                  data.identifiers};
    const Uri endpoint = Discover(context, key, data).value_or(*context.regularEndpoint);
    if (endpoint != request.endpoint)
    {
        // The signature was made for the old host, so the request has to be signed again. A Host
        // header that names something else than the old endpoint is left alone.
        context.isSigned = false;
        if (request.headers.Get("Host") == request.endpoint->Authority()) // from the signature that no longer holds
            request.headers.Remove("Host");
    }
    request.endpoint = endpoint;
    try
    {
        InvokeInner(context);
    }
    catch (const MorvoServiceException& failure)
    {
        // The failure still goes outward; evicting the key only makes the next pass ask the
        // service again.
        if (failure.statusCode == invalidEndpointStatus)
            _cache.Evict(key);
        throw;
    }
}

std::optional<Uri> EndpointDiscoveryHandler::Discover(const ExecutionContext& context, const Key& key,
                                                      const EndpointDiscoveryData& data)
{
    // An entry with a period of one minute, stored at 12:00:00, serves until just before 12:01:00.
    // From then on the service is asked, and its answer overwrites the entry.
    if (const auto kept = _cache.TryGetValue(key); kept && CorrectedUtcNow() < kept->expiry)
        return kept->endpoint;
    try
    {
        const auto endpoints = context.options.endpointOperation(data);
        if (endpoints.empty())
            throw MorvoClientException("The service names no endpoint for " + context.request->requestName);
        const auto& [address, cachePeriod] = endpoints.front();
        const Uri endpoint(address.find("://") == address.npos ? context.regularEndpoint->scheme + "://" + address
                                                               : address);
        _cache.AddOrUpdate(key, {endpoint, CorrectedUtcNow() + cachePeriod});
        return endpoint;
    }
    catch (const std::exception& failure)
    {
        if (data.required)
            throw;
        logger.Error(failure, "No endpoint was discovered for {}; the regular one is used.",
                     context.request->requestName);
        // Nothing is cached for a failure, so the next call tries discovery again.
        return {};
    }
}
}
