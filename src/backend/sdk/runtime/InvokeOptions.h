#pragma once

#include "backend/sdk/runtime/DefaultRequest.h"
#include "backend/sdk/util/Time.h"

namespace Morvo
{
class ResponseUnmarshaller;

/// What an operation says about finding its endpoint.
struct EndpointDiscoveryData
{
    /// Whether it can't do with the regular one.
    bool required = false;
    /// What the endpoint depends on, such as the name of a table.
    std::map<std::string, std::string> identifiers = {};
};

struct DiscoveryEndpoint
{
    /// A host or a whole address.
    std::string address;
    Duration cachePeriod;
};

/// How one operation goes to the wire and back.
struct InvokeOptions
{
    std::function<DefaultRequest(const MorvoWebServiceRequest&)> requestMarshaller;
    std::shared_ptr<const ResponseUnmarshaller> responseUnmarshaller;

    // With both, the service is asked where to send it.
    std::function<EndpointDiscoveryData(const MorvoWebServiceRequest&)> endpointDiscoveryMarshaller = {};
    std::function<std::vector<DiscoveryEndpoint>(const EndpointDiscoveryData&)> endpointOperation = {};
};
}
