#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Morvo
{
/// An absolute address in its normal form: scheme and host in lower case, no default port, at least "/" as path.
struct Uri
{
    std::string scheme;
    std::string host;
    /// None for the scheme's default.
    std::optional<int> port;
    /// As it is sent, with its escapes.
    std::string absolutePath = "/";
    /// With its "?", or empty.
    std::string query;

    Uri() = default;
    /// Throws FormatException.
    explicit Uri(const std::string& text);
    static std::optional<Uri> TryParse(const std::string& text);

    /// Where a link in this address's document leads.
    std::optional<Uri> Resolve(const std::string& reference) const;

    /// "host", or "host:8080" for a port that isn't the default.
    std::string Authority() const;
    std::string Origin() const { return scheme + "://" + Authority(); }
    std::string AbsoluteUri() const { return Origin() + absolutePath + query; }

    bool operator==(const Uri&) const = default;
};

/// Whether the host is one of the storage service, whose paths are signed as they are.
bool IsStorageUri(const Uri& uri);

/// The service that the first label of an address's host names.
std::string DetermineService(std::string_view url);
}
