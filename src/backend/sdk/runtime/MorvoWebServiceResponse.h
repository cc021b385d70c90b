#pragma once

#include "backend/sdk/runtime/HttpStatus.h"

#include <cstdint>
#include <map>

namespace Morvo
{
struct ResponseMetadata
{
    std::string requestId;
    std::map<std::string, std::string> metadata;
};

/// What every answer of a service has.
class MorvoWebServiceResponse
{
public:
    virtual ~MorvoWebServiceResponse() = default;

    ResponseMetadata responseMetadata;
    /// As it was sent, before any decoding; 0 when the answer didn't tell.
    std::int64_t contentLength = 0;
    /// 0 when the call ended without an answer, because a subscriber swallowed its failure.
    int httpStatusCode = 0;

    bool Is2xxStatus() const { return Is2xx(httpStatusCode); }
    bool Is4xxStatus() const { return Is4xx(httpStatusCode); }
    bool Is5xxStatus() const { return Is5xx(httpStatusCode); }
};
}
