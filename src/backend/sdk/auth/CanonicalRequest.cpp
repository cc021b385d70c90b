/*
 * Turns a request into the exact text that gets hashed for a signature. Headers are sorted and
 * pruned once, and the same map then feeds both the header block and the list of names, so the two
 * can't disagree. Parameters are gathered or parsed, sorted and joined, and CanonicalizeRequest
 * puts the parts together line by line.
 */
#include "backend/sdk/auth/CanonicalRequest.h"

#include "backend/sdk/auth/Morvo4Signer.h"
#include "backend/sdk/auth/SignedText.h"
#include "backend/sdk/runtime/WireHeaders.h"

#include <fmt/format.h>
#include <set>

namespace Morvo
{
SignedHeaderMap SortAndPruneHeaders(const HttpHeaders& headers)
{
    // The map ignores case, so the order doesn't depend on spelling, and the erasures below match
    // any spelling too.
    SignedHeaderMap sorted(headers.begin(), headers.end());
    sorted.erase("x-mrvn-trace-id");
    sorted.erase(WireHeaders::transferEncoding);
    return sorted;
}

std::string CanonicalizeHeaders(const SignedHeaderMap& headers)
{
    std::string block;
    for (const auto& [name, value] : headers)
        block += ToLower(name) + ":" + CompressSpaces(value) + "\n";
    return block;
}

std::string CanonicalizeHeaderNames(const SignedHeaderMap& headers)
{
    std::vector<std::string> names;
    for (const auto& header : headers)
        names.push_back(ToLower(header.first));
    return Join(names, ";");
}

QueryParameters GetParametersToCanonicalize(const DefaultRequest& request)
{
    // Sub-resources come first and stay even without a value; a parameter without one is left out.
    QueryParameters parameters(request.subResources.begin(), request.subResources.end());
    if (request.useQueryString)
        for (const auto& parameter : request.parameters.GetSortedParametersList())
            if (parameter.second)
                parameters.push_back(parameter);
    return parameters;
}

std::string CanonicalizeQueryParameters(QueryParameters parameters, bool uriEncodeParameters)
{
    const auto written = [&](const std::string& text) { return uriEncodeParameters ? UrlEncode(text, false) : text; };
    // Sorts by the names before encoding. Unencoded, b=2, a=9, a=1 becomes "a=9&a=1&b=2": the two
    // values of a aren't reordered.
    std::ranges::stable_sort(parameters, {}, &ParameterCollection::Parameter::first);
    std::vector<std::string> pairs;
    for (const auto& [name, value] : parameters)
        pairs.push_back(written(name) + "=" + written(value.value_or("")));
    return Join(pairs, "&");
}

std::string CanonicalizeQueryParameters(std::string_view query, bool uriEncodeParameters)
{
    if (const std::size_t mark = query.find('?'); mark != query.npos)
        query.remove_prefix(mark + 1);
    QueryParameters parameters;
    std::set<std::string_view, LessIgnoringCase> names;
    while (!query.empty())
    {
        // Unencoded, "a=1&b=x; y&c" yields the pieces "a=1", "b=x; y" and "c", and in the end
        // "a=1&b=x; y&c=".
        std::size_t end = query.find_first_of("&;");
        while (end != query.npos && query.substr(end + 1).starts_with(' ')) // "attachment; filename=a" is one value
            end = query.find_first_of("&;", end + 1);
        const std::string_view piece = query.substr(0, end);
        // Takes the separator along with the piece; the last piece has none, so the count is
        // capped at what is left.
        query.remove_prefix(std::min(piece.size() + 1, query.size()));
        if (piece.empty())
            continue;

        const std::string_view name = piece.substr(0, piece.find('='));
        // Case doesn't count here: "A=1&a=2" throws as well. The set holds views into the caller's
        // text, which remove_prefix doesn't change.
        if (!names.insert(name).second)
            throw ArgumentException(fmt::format("The parameter {} comes twice.", name), "queryString");
        // Cuts at the first "=" only, so "a=b=c" has the value "b=c". Without any "=", the value
        // is empty.
        parameters.emplace_back(name, piece.substr(std::min(name.size() + 1, piece.size())));
    }
    return CanonicalizeQueryParameters(std::move(parameters), uriEncodeParameters);
}

std::string CanonicalizeRequest(const DefaultRequest& request, const SignedHeaderMap& headers,
                                std::string_view canonicalQuery, const std::optional<std::string>& bodyHash,
                                std::string_view service)
{
    const auto inHeader = headers.find(Morvo4Signer::contentHashHeader);
    // The header block already ends with a line break, so the format adds an empty line before the
    // names. The order of these six parts is fixed, since any change gives another hash.
    return fmt::format("{}\n{}\n{}\n{}\n{}\n{}", request.httpMethod,
                       CanonicalizeResourcePath(EndpointToSign(request), request.resourcePath, service != "storage",
                                                request.pathResources, request.marshallerVersion),
                       canonicalQuery, CanonicalizeHeaders(headers), CanonicalizeHeaderNames(headers),
                       bodyHash.value_or(inHeader == headers.end() ? "" : inHeader->second));
}
}
