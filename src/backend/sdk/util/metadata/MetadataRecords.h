#pragma once

#include "backend/sdk/util/Time.h"

namespace Morvo
{
// The JSON answers of the metadata services. Parse throws FormatException.

struct SecurityBase
{
    std::string code = {};
    std::string message = {};
    Instant lastUpdated = earliestInstant;
};

struct RoleInstanceProfileMetadata : SecurityBase
{
    std::string instanceProfileArn = {};
    std::string instanceProfileId = {};

    static RoleInstanceProfileMetadata Parse(std::string_view json);
};

struct RoleSecurityCredentialMetadata : SecurityBase
{
    std::string type = {};
    std::string accessKeyId = {};
    std::string secretAccessKey = {};
    std::string token = {};
    Instant expiration = earliestInstant;
    std::string roleArn = {};

    static RoleSecurityCredentialMetadata Parse(std::string_view json);
};
}
