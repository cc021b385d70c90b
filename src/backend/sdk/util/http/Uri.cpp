#include "backend/sdk/util/http/Uri.h"

#include "backend/sdk/util/Failure.h"
#include "backend/sdk/util/text/Text.h"

#include <curl/curl.h>
#include <memory>

namespace Morvo
{
namespace
{
/// Each text may be relative to the one before it.
std::optional<Uri> ParseAddresses(std::initializer_list<const std::string*> texts)
{
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), &curl_url_cleanup);
    for (const std::string* text : texts)
        if (curl_url_set(url.get(), CURLUPART_URL, text->c_str(), 0) != CURLUE_OK)
            return {};
    const auto part = [&](CURLUPart which, unsigned flags = 0)
    {
        char* text = nullptr;
        curl_url_get(url.get(), which, &text, flags);
        const std::string copy = text ? text : "";
        curl_free(text);
        return copy;
    };

    Uri uri;
    uri.scheme = ToLower(part(CURLUPART_SCHEME));
    uri.host = ToLower(part(CURLUPART_HOST));
    uri.port = TryParseNumber<int>(part(CURLUPART_PORT, CURLU_NO_DEFAULT_PORT));
    uri.absolutePath = part(CURLUPART_PATH);
    if (const std::string query = part(CURLUPART_QUERY); !query.empty())
        uri.query = "?" + query;
    return uri;
}
}

Uri::Uri(const std::string& text)
{
    const auto parsed = TryParse(text);
    if (!parsed)
        throw FormatException("'" + text + "' is no absolute address");
    *this = *parsed;
}

std::optional<Uri> Uri::TryParse(const std::string& text)
{
    return ParseAddresses({&text});
}

std::optional<Uri> Uri::Resolve(const std::string& reference) const
{
    const std::string base = AbsoluteUri();
    return ParseAddresses({&base, &reference});
}

std::string Uri::Authority() const
{
    return port ? host + ":" + std::to_string(*port) : host;
}

bool IsStorageUri(const Uri& uri)
{
    const std::string host = "." + uri.host;
    if (host.find(".storage-control.") != host.npos)
        return false;
    constexpr std::string_view label = ".storage";
    for (std::size_t at = host.find(label); at != host.npos; at = host.find(label, at + 1))
    {
        const std::string_view rest = std::string_view(host).substr(at + label.size());
        const std::size_t end = rest.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789-", 1);
        if (end != rest.npos && end > 1 && rest[end] == '.' && (rest[0] == '.' || rest[0] == '-'))
            return true;
    }
    return false;
}

std::string DetermineService(std::string_view url)
{
    if (const std::size_t start = url.find("//"); start != url.npos)
        url.remove_prefix(start + 2);
    url.remove_prefix(std::min(url.find_first_not_of('.'), url.size()));
    const std::string_view service = url.substr(0, url.find_first_of(".-"));
    return service == "queue" ? "sqs" : std::string(service);
}
}
