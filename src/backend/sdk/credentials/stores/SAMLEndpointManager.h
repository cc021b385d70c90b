#pragma once

#include "backend/sdk/credentials/stores/NamedSettingsManager.h"
#include "backend/sdk/util/http/Uri.h"

#include <boost/describe/enum.hpp>

namespace Morvo
{
BOOST_DEFINE_ENUM_CLASS(SAMLAuthenticationType, NTLM, Digest, Kerberos, Negotiate)

/// Where a user signs in to get a role. Passwords go there, so it must be "https".
struct SAMLEndpoint
{
    SAMLEndpoint(std::string name, Uri endpointUri,
                 SAMLAuthenticationType authenticationType = SAMLAuthenticationType::Kerberos);
    /// The type's name must be written exactly, or be empty.
    SAMLEndpoint(std::string name, const std::string& endpointUri, const std::string& authenticationType);

    const std::string name;
    const Uri endpointUri;
    const SAMLAuthenticationType authenticationType;
};

class SAMLEndpointManager
{
public:
    /// Throws MorvoClientException.
    SAMLEndpoint GetEndpoint(const std::string& endpointName) const;
    void RegisterEndpoint(const SAMLEndpoint& endpoint);

private:
    NamedSettingsManager _endpoints{"SAMLEndpoints"};
};
}
