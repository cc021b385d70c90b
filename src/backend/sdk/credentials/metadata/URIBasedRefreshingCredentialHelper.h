#pragma once

#include "backend/sdk/credentials/RefreshingMorvoCredentials.h"
#include "backend/sdk/runtime/HttpMessage.h"
#include "backend/sdk/util/metadata/MetadataRecords.h"

namespace Morvo
{
/// Throws MorvoServiceException when the instance-metadata service is switched off.
void CheckIsIMDSEnabled();

/// The base of keys that a local service hands out.
class URIBasedRefreshingCredentialHelper : public RefreshingMorvoCredentials
{
public:
    using SecurityInfo = RoleInstanceProfileMetadata;
    using SecurityCredentials = RoleSecurityCredentialMetadata;

    /// Throws MorvoServiceException unless the answer's code is "Success".
    static void ValidateResponse(const SecurityBase& response);

protected:
    /// Throws MorvoServiceException, with the request's failure inside.
    static std::string GetContents(const std::string& uri, const ProxyConfig& proxy, const HttpHeaders& headers = {});

    static CredentialsRefreshState StateOf(const SecurityCredentials& answer);
};
}
