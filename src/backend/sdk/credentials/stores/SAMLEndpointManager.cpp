/*
 * Keeps SAML endpoints as stored objects with two text fields, the address and the authentication
 * type, under their display names. Reading and registering both go through a SAMLEndpoint
 * constructor, so an address that isn't https is refused in either direction. The type is written
 * with NameOf, which is exactly the spelling that the reader demands.
 */
#include "backend/sdk/credentials/stores/SAMLEndpointManager.h"

#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/util/text/Enums.h"

namespace Morvo
{
namespace
{
SAMLAuthenticationType ParseAuthenticationType(const std::string& text)
{
    if (text.empty())
        return SAMLAuthenticationType::Kerberos;
    const auto type = ParseEnum<SAMLAuthenticationType>(text);
    // Whatever spellings ParseEnum accepts, only the enumerator's own passes: "kerberos" is
    // refused even if it parses as Kerberos.
    if (NameOf(type) != text)
        throw ArgumentException(fmt::format("{} is written {}.", text, NameOf(type)), "authenticationType");
    return type;
}
}

SAMLEndpoint::SAMLEndpoint(std::string name, Uri endpointUri, SAMLAuthenticationType authenticationType)
    : name(std::move(name)), endpointUri(std::move(endpointUri)), authenticationType(authenticationType)
{
    // `this->` is needed here: the parameters hide the members of the same names and have been
    // moved from by now.
    if (this->endpointUri.scheme != "https")
        throw ArgumentException("EndpointUri is not Https protocol.", "endpointUri");
    if (this->name.empty())
        throw ArgumentException("Name is null or empty.", "name");
}

SAMLEndpoint::SAMLEndpoint(std::string name, const std::string& endpointUri, const std::string& authenticationType)
    : SAMLEndpoint(std::move(name), Uri(endpointUri), ParseAuthenticationType(authenticationType))
{
}

SAMLEndpoint SAMLEndpointManager::GetEndpoint(const std::string& endpointName) const
{
    const auto object = _endpoints.TryGetObject(endpointName);
    if (!object)
        throw MorvoClientException(fmt::format("There is no SAML endpoint registered with name {0}.", endpointName));
    try
    {
        return {endpointName, object->GetValueOrDefault("Endpoint"), object->GetValueOrDefault("AuthenticationType")};
    }
    catch (const Failure&)
    {
        // Wraps bad stored values in the type that TryGetSAMLEndpoint catches, with the cause
        // attached.
        throw MorvoClientException(fmt::format("Error reading A SAML endpoint with name {0}.", endpointName),
                                   std::current_exception());
    }
}

void SAMLEndpointManager::RegisterEndpoint(const SAMLEndpoint& endpoint)
{
    ObjectSettings object;
    object.Set("Endpoint", endpoint.endpointUri.AbsoluteUri());
    object.Set("AuthenticationType", NameOf(endpoint.authenticationType));
    _endpoints.RegisterObject(endpoint.name, object);
}
}
