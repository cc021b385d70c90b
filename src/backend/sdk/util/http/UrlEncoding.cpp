#include "backend/sdk/util/http/UrlEncoding.h"

#include "backend/sdk/runtime/ParameterCollection.h"
#include "backend/sdk/util/Failure.h"
#include "backend/sdk/util/http/Uri.h"
#include "backend/sdk/util/log/Logger.h"
#include "backend/sdk/util/text/Text.h"

namespace Morvo
{
namespace
{
constexpr std::string_view validPathCharacters = "/:'()!*[]$";
constexpr std::string_view encodedSlash = "%2F";

bool IsUnreserved(char c, int rfcNumber)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' || c == '_' ||
           c == '.' || (c == '~' && rfcNumber != 1738);
}

std::string JoinParameters(const ParameterCollection& parameters, bool encodesNames)
{
    std::vector<std::string> pairs;
    for (const auto& [name, value] : parameters.GetSortedParametersList())
        if (value)
            pairs.push_back((encodesNames ? UrlEncode(name, false) : name) + "=" + UrlEncode(*value, false));
    return Join(pairs, "&");
}

/// As DefaultRequest::ComposeUrl puts a path behind the endpoint's: one slash between them is enough, but none that is
/// there is taken away.
void PutBefore(std::vector<std::string>& segments, std::vector<std::string> first)
{
    if (first.back().empty())
        first.pop_back();
    else if (segments.size() > 1 && segments.front().empty())
        segments.erase(segments.begin());
    segments.insert(segments.begin(), first.begin(), first.end());
}
}

std::string UrlEncode(std::string_view data, bool path)
{
    return UrlEncode(3986, data, path);
}

std::string UrlEncode(int rfcNumber, std::string_view data, bool path)
{
    std::string encoded;
    for (const char c : data)
        if (IsUnreserved(c, rfcNumber) || (path && validPathCharacters.find(c) != std::string_view::npos))
            encoded += c;
        else
            encoded += fmt::format("%{:02X}", static_cast<unsigned char>(c));
    return encoded;
}

std::string UrlEncodeSlash(std::string_view data)
{
    return Join(Split(data, '/'), encodedSlash);
}

std::string ProtectEncodedSlashUrlEncode(std::string_view data, bool path)
{
    const std::string upper = ToUpper(data);
    std::string encoded;
    std::size_t from = 0;
    for (std::size_t at; (at = upper.find(encodedSlash, from)) != upper.npos; from = at + encodedSlash.size())
        encoded.append(UrlEncode(data.substr(from, at - from), path)).append(encodedSlash);
    return encoded + UrlEncode(data.substr(from), path);
}

std::vector<std::string> SplitResourcePathIntoSegments(std::string_view resourcePath,
                                                       const PathResources& pathResources)
{
    std::vector<std::string> segments;
    for (const std::string& segment : Split(resourcePath, '/'))
    {
        const auto resource = pathResources.find(segment);
        if (resource == pathResources.end())
            segments.push_back(segment);
        else if (!segment.ends_with("+}"))
            segments.push_back(resource->second);
        else
            for (std::string& piece : Split(resource->second, '/'))
                segments.push_back(std::move(piece));
    }
    return segments;
}

std::string JoinResourcePathSegments(const std::vector<std::string>& segments, bool path)
{
    std::vector<std::string> encoded;
    for (const std::string& segment : segments)
        encoded.push_back(UrlEncodeSlash(UrlEncode(segment, path)));
    return Join(encoded, "/");
}

std::string ResolveResourcePath(std::string_view resourcePath, const PathResources& pathResources)
{
    return JoinResourcePathSegments(SplitResourcePathIntoSegments(resourcePath, pathResources), true);
}

std::string CanonicalizeResourcePath(const std::optional<Uri>& endpoint, std::string_view resourcePath,
                                     bool detectPreEncode, const PathResources& pathResources, int marshallerVersion)
{
    if (resourcePath.empty() && !endpoint)
        return "/";
    if (detectPreEncode && !endpoint)
        throw ArgumentNullException("endpoint",
                                    "A non-null endpoint is necessary to decide whether or not to pre URL encode.");

    const bool hasLabels = marshallerVersion >= 2;
    const std::string_view path = resourcePath.substr(endpoint && resourcePath.starts_with('/'));
    auto segments = hasLabels ? SplitResourcePathIntoSegments(path, pathResources) : Split(path, '/');
    const bool encodesTwice = detectPreEncode && !IsStorageUri(*endpoint);
    if (encodesTwice)
        for (std::string& segment : segments)
            segment =
                hasLabels ? UrlEncodeSlash(UrlEncode(segment, true)) : ProtectEncodedSlashUrlEncode(segment, true);

    if (endpoint)
        PutBefore(segments, Split(endpoint->absolutePath, '/'));

    std::string canonical = JoinResourcePathSegments(segments, false);
    Logger::OfUtilities().DebugFormat("{0} encoded {1}{2} for canonicalization: {3}",
                                      encodesTwice ? "Double" : "Single", path,
                                      endpoint ? " with endpoint " + endpoint->AbsoluteUri() : "", canonical);
    return canonical;
}

std::string GetParametersAsString(const ParameterCollection& parameters)
{
    return JoinParameters(parameters, false);
}

std::string CalculateStringToSignV2(const ParameterCollection& parameters, const std::string& serviceUrl)
{
    const Uri url(serviceUrl);
    return fmt::format("POST\n{}\n{}\n{}", url.host, UrlEncode(url.absolutePath, true),
                       JoinParameters(parameters, true));
}

std::map<std::string, std::optional<std::string>> ParseQueryParameters(std::string_view url)
{
    std::map<std::string, std::optional<std::string>> parameters;
    const std::size_t start = url.find('?');
    if (start == url.npos)
        return parameters;
    for (const std::string& piece : Split(url.substr(start + 1), '&'))
        if (const std::size_t equals = piece.find('='); !piece.empty())
            parameters[piece.substr(0, equals)] =
                equals == piece.npos ? std::nullopt : std::optional(piece.substr(equals + 1));
    return parameters;
}
}
