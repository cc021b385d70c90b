#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Morvo
{
class ParameterCollection;
struct Uri;

/// What stands for the labels of a path: "{Key}" -> "a b". A label that ends in "+}" may bring several segments.
using PathResources = std::map<std::string, std::string>;

/// By RFC 3986. With `path`, the characters /:'()!*[]$ stay as well.
std::string UrlEncode(std::string_view data, bool path);
/// RFC 1738 escapes the tilde too; every other number means 3986.
std::string UrlEncode(int rfcNumber, std::string_view data, bool path);
std::string UrlEncodeSlash(std::string_view data);
/// A "%2F" in the text isn't encoded again.
std::string ProtectEncodedSlashUrlEncode(std::string_view data, bool path);

std::vector<std::string> SplitResourcePathIntoSegments(std::string_view resourcePath,
                                                       const PathResources& pathResources);
std::string JoinResourcePathSegments(const std::vector<std::string>& segments, bool path);
std::string ResolveResourcePath(std::string_view resourcePath, const PathResources& pathResources);

/// The path as a signature covers it. With `detectPreEncode` it is encoded twice, except for the storage service.
std::string CanonicalizeResourcePath(const std::optional<Uri>& endpoint, std::string_view resourcePath,
                                     bool detectPreEncode = false, const PathResources& pathResources = {},
                                     int marshallerVersion = 1);

/// "a=1&b=x%20y", sorted by name.
std::string GetParametersAsString(const ParameterCollection& parameters);
std::string CalculateStringToSignV2(const ParameterCollection& parameters, const std::string& serviceUrl);

/// Nothing is decoded; a name without "=" has no value.
std::map<std::string, std::optional<std::string>> ParseQueryParameters(std::string_view url);
}
