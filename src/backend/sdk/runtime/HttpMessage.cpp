#include "backend/sdk/runtime/HttpMessage.h"

#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/runtime/HttpClient.h"
#include "backend/sdk/runtime/WireHeaders.h"
#include "backend/sdk/util/http/Uri.h"
#include "backend/sdk/util/text/Text.h"

#include <algorithm>
#include <fmt/format.h>

namespace Morvo
{
namespace
{
constexpr int mostRedirects = 10;

std::optional<Uri> RedirectTarget(const HttpRequest& request, const HttpResponse& answer)
{
    // The other codes turn a request into a GET without its body, whose success would say nothing about what was asked.
    const bool isRepeatable = request.method == "GET" || request.method == "HEAD" ||
                              ((answer.status == 307 || answer.status == 308) && !request.bodyStream);
    const std::string location = answer.headers.Get(WireHeaders::location);
    if (!Is3xx(answer.status) || !isRepeatable || location.empty())
        return {};
    const auto from = Uri::TryParse(request.url);
    const auto to = from ? from->Resolve(location) : std::nullopt;
    return to && to->Origin() == from->Origin() ? to : std::nullopt;
}
}

bool HttpHeaders::Contains(std::string_view name) const
{
    return IndexOf(name) < _headers.size();
}

std::string HttpHeaders::Get(std::string_view name) const
{
    const std::size_t index = IndexOf(name);
    return index < _headers.size() ? _headers[index].second : std::string();
}

void HttpHeaders::Set(std::string_view name, std::string value)
{
    const auto isControl = [](unsigned char c) { return (c < 0x20 && c != '\t') || c == 0x7f; };
    if (std::any_of(value.begin(), value.end(), isControl) || std::any_of(name.begin(), name.end(), isControl))
        throw MorvoClientException(fmt::format("The header {} can't hold control characters", name));
    if (const std::size_t index = IndexOf(name); index < _headers.size())
        _headers[index].second = std::move(value);
    else
        _headers.emplace_back(name, std::move(value));
}

void HttpHeaders::Add(std::string_view name, std::string value)
{
    (Contains(name) ? _repeated : _headers).emplace_back(name, std::move(value));
}

std::vector<std::string> HttpHeaders::Values(std::string_view name) const
{
    std::vector<std::string> values;
    for (const auto* headers : {&_headers, &_repeated})
        for (const auto& [known, value] : *headers)
            if (EqualsIgnoringCase(known, name))
                values.push_back(value);
    return values;
}

void HttpHeaders::Remove(std::string_view name)
{
    std::erase_if(_repeated, [&](const auto& header) { return EqualsIgnoringCase(header.first, name); });
    if (const std::size_t index = IndexOf(name); index < _headers.size())
        _headers.erase(_headers.begin() + std::ptrdiff_t(index));
}

std::size_t HttpHeaders::IndexOf(std::string_view name) const
{
    std::size_t index = 0;
    while (index < _headers.size() && !EqualsIgnoringCase(_headers[index].first, name))
        ++index;
    return index;
}

HttpResponse SendOverNetwork(const HttpRequest& request, std::stop_token stop)
{
    static const auto& ofProcess = *new auto(std::make_shared<HttpClient>()); // a call may end while the process does
    return (request.client ? request.client : ofProcess)->Send(request, std::move(stop));
}

HttpResponse SendFollowingRedirects(const HttpTransport& transport, HttpRequest request, std::stop_token stop)
{
    using namespace std::chrono;
    const auto begin = steady_clock::now();
    const milliseconds timeout = request.timeout;
    for (int redirects = 0;; ++redirects)
    {
        HttpResponse answer = transport(request, stop);
        const auto target = RedirectTarget(request, answer);
        if (!target || redirects == mostRedirects)
            return answer;
        request.url = target->AbsoluteUri();
        if (timeout > timeout.zero())
            request.timeout = std::max(ceil<milliseconds>(begin + timeout - steady_clock::now()), milliseconds(1));
    }
}
}
