#include "backend/sdk/HttpMessage.h"

#include "backend/sdk/Failures.h"
#include "backend/sdk/WireHeaders.h"

#include <algorithm>
#include <boost/algorithm/string/predicate.hpp>
#include <curl/curl.h>
#include <fmt/format.h>

std::string HttpHeaders::Get(std::string_view name) const
{
    const std::string* value = const_cast<HttpHeaders*>(this)->Find(name);
    return value ? *value : std::string();
}

void HttpHeaders::Set(std::string_view name, std::string value)
{
    if (std::any_of(value.begin(), value.end(), [](unsigned char c) { return c < 0x20 || c == 0x7f; }))
        throw MorvoClientException(fmt::format("The header {} can't hold control characters", name));
    if (std::string* present = Find(name))
        *present = std::move(value);
    else
        _headers.emplace_back(name, std::move(value));
}

void HttpHeaders::Add(std::string_view name, std::string value)
{
    if (!Find(name))
        _headers.emplace_back(name, std::move(value));
}

std::string* HttpHeaders::Find(std::string_view name)
{
    const auto found = std::find_if(_headers.begin(), _headers.end(),
                                    [&](const auto& header) { return boost::iequals(header.first, name); });
    return found == _headers.end() ? nullptr : &found->second;
}

namespace
{
class Url
{
public:
    explicit Url(const std::string& text) : _url(curl_url()) { MoveTo(text); }
    ~Url() { curl_url_cleanup(_url); }
    Url(const Url&) = delete;

    /// Takes an absolute address, or one that is relative to the present one.
    bool MoveTo(const std::string& text) { return curl_url_set(_url, CURLUPART_URL, text.c_str(), 0) == CURLUE_OK; }

    std::string Part(CURLUPart part) const
    {
        char* text = nullptr;
        if (curl_url_get(_url, part, &text, CURLU_DEFAULT_PORT) != CURLUE_OK)
            return {};
        const std::string copy = text;
        curl_free(text);
        return copy;
    }

    std::string Origin() const
    {
        return Part(CURLUPART_SCHEME) + "://" + Part(CURLUPART_HOST) + ":" + Part(CURLUPART_PORT);
    }

private:
    CURLU* _url;
};
}

std::string RedirectTarget(const std::string& url, const HttpResponse& answer)
{
    const std::string location = answer.headers.Get(WireHeaders::location);
    if (answer.status < 300 || answer.status > 399 || location.empty())
        return {};
    Url target(url);
    const std::string origin = target.Origin();
    return target.MoveTo(location) && boost::iequals(target.Origin(), origin) ? target.Part(CURLUPART_URL) : "";
}
