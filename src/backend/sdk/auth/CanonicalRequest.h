#pragma once

#include "backend/sdk/runtime/DefaultRequest.h"

namespace Morvo
{
// The one spelling of a request on which client and service agree, so that both sign the same text.

using SignedHeaderMap = std::map<std::string, std::string, LessIgnoringCase>;
using QueryParameters = std::vector<ParameterCollection::Parameter>;

/// Without those that may change on the way.
SignedHeaderMap SortAndPruneHeaders(const HttpHeaders& headers);
std::string CanonicalizeHeaders(const SignedHeaderMap& headers);
std::string CanonicalizeHeaderNames(const SignedHeaderMap& headers);

/// The sub-resources, and the parameters when they go into the address.
QueryParameters GetParametersToCanonicalize(const DefaultRequest& request);
/// Parameters of one name keep their order.
std::string CanonicalizeQueryParameters(QueryParameters parameters, bool uriEncodeParameters = true);
/// Of a query's text, which may follow a "?". Throws ArgumentException for a name that comes twice.
std::string CanonicalizeQueryParameters(std::string_view queryString, bool uriEncodeParameters = true);

/// Without a hash of the body, the one in the headers counts.
std::string CanonicalizeRequest(const DefaultRequest& request, const SignedHeaderMap& headers,
                                std::string_view canonicalQuery, const std::optional<std::string>& bodyHash,
                                std::string_view service = {});
}
