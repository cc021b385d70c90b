#pragma once

#include "backend/sdk/runtime/DefaultRequest.h"
#include "backend/sdk/runtime/MorvoWebServiceResponse.h"

namespace Morvo
{
// What a client's events tell. It is valid while the subscriber runs; headers, parameters, service name and endpoint
// are those of `wire`.

struct PreRequestEventArgs
{
    const MorvoWebServiceRequest& request;
};

struct WebServiceRequestEventArgs
{
    const MorvoWebServiceRequest& request;
    /// Not signed yet, so it may be changed.
    DefaultRequest& wire;
};

struct WebServiceResponseEventArgs
{
    const MorvoWebServiceRequest& request;
    const DefaultRequest& wire;
    const HttpHeaders& responseHeaders;
    /// None for a redirect that wasn't followed.
    const MorvoWebServiceResponse* response;
};

struct WebServiceExceptionEventArgs
{
    const MorvoWebServiceRequest& request;
    /// None when the failure came before there was one.
    const DefaultRequest* wire;
    const std::exception& exception;
    /// False swallows the failure: the call ends without it and, as a rule, without a response.
    bool shouldRethrow = true;
};
}
