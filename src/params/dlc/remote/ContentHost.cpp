/*
 * Sends a GET and follows redirects by hand, so that each new address passes the same check as the
 * first. Get makes one Deadline for the whole file: Ask gives each hop what is left of it and
 * returns the first answer that leads nowhere else, and ReadBody drains that answer's stream under
 * the same Deadline and a limit of bytes. Failures travel as exceptions up to Get, which writes
 * them into the response; Fetch throws them again.
 */
#include "params/dlc/remote/ContentHost.h"

#include "backend/sdk/runtime/HttpMessage.h"
#include "backend/sdk/util/http/Uri.h"

namespace
{
// The first request isn't counted: up to six are sent, and a sixth that redirects again is a
// failure.
constexpr int mostRedirects = 5;

bool IsTrusted(const Morvo::Uri& address)
{
    // Digits and dots only, so that a host name which merely begins with "127." doesn't pass for
    // this machine.
    const bool isNumber = address.host.find_first_not_of("0123456789.") == std::string::npos;
    const bool isThisMachine =
        address.host == "localhost" || address.host == "[::1]" || (isNumber && address.host.starts_with("127."));
    return address.scheme == "https" || (address.scheme == "http" && isThisMachine);
}

/// When a file must be there, however steadily it drips and however often it has moved.
class Deadline
{
public:
    explicit Deadline(std::chrono::milliseconds time) : _time(time) {}

    std::chrono::milliseconds TimeLeft() const
    {
        using namespace std::chrono;
        const milliseconds left = ceil<milliseconds>(_begin + _time - steady_clock::now());
        // At least a millisecond, even when the time is up: with 4000 allowed and 4200 gone this
        // gives 1, not -200.
        return _time.count() > 0 ? std::max(left, milliseconds(1)) : Morvo::HttpRequest::noTimeout;
    }
    void Check() const
    {
        if (_time.count() > 0 && std::chrono::steady_clock::now() > _begin + _time)
            throw std::runtime_error("The server took too long");
    }

private:
    const std::chrono::steady_clock::time_point _begin = std::chrono::steady_clock::now();
    const std::chrono::milliseconds _time;
};

/// No token goes with these requests, so that they may follow to another host.
Morvo::HttpResponse Ask(std::string& url, const Deadline& deadline, const std::stop_token& stop)
{
    for (int redirects = 0; redirects <= mostRedirects; ++redirects)
    {
        const auto address = Morvo::Uri::TryParse(url);
        if (!address || !IsTrusted(*address))
            throw std::runtime_error("Content must come by https: " + url);
        Morvo::HttpRequest request;
        request.method = "GET";
        request.url = url;
        request.streamsAnswer = true;
        // What earlier hops used is gone: after 3 of 4 seconds the next one gets a single second.
        request.timeout = request.readWriteTimeout = deadline.TimeLeft();
        Morvo::HttpResponse answer = Morvo::SendOverNetwork(request, stop);
        const std::string location = answer.headers.Get("Location");
        // A Location may be relative, so it is resolved against the address just asked. A 3xx
        // without one is itself the answer.
        const auto next = answer.status / 100 == 3 && !location.empty() ? address->Resolve(location) : std::nullopt;
        if (!next)
            return answer;
        // This is the caller's FinalURL, which so names the last address tried even when a later
        // step throws.
        url = next->AbsoluteUri();
    }
    throw std::runtime_error("Too many redirects");
}

std::string ReadBody(Morvo::Stream& body, std::size_t limit, const Deadline& deadline,
                     const std::function<void(std::size_t)>& arrived)
{
    std::string text;
    Morvo::CopyStream(body,
                      [&](std::string_view piece)
                      {
                          // Tested before the piece is added, so the text never outgrows the
                          // limit; a file of exactly that size still passes.
                          if (text.size() + piece.size() > limit)
                              throw std::runtime_error("The file is larger than it may be");
                          deadline.Check();
                          text += piece;
                          if (arrived)
                              arrived(piece.size());
                      });
    return text;
}
}

WebResponse ContentHost::Get(const std::string& url, const Limits& limits, std::stop_token stop,
                             const std::function<void(std::size_t)>& arrived)
{
    WebResponse response;
    response.RequestURL = response.FinalURL = url;
    try
    {
        const Deadline deadline(limits.time);
        const Morvo::HttpResponse answer = Ask(response.FinalURL, deadline, stop);
        response.Text = answer.bodyStream ? ReadBody(*answer.bodyStream, limits.bytes, deadline, arrived) : answer.body;
        response.Status = answer.status; // half an answer is none
        if (answer.status >= 400)
            response.Error = fmt::format("The server answered {}", answer.status);
    }
    catch (const std::exception& failure)
    {
        response.Error = failure.what();
    }
    return response;
}

std::string ContentHost::Fetch(const std::string& url, const Limits& limits, std::stop_token stop,
                               const std::function<void(std::size_t)>& arrived)
{
    WebResponse response = Get(url, limits, std::move(stop), arrived);
    // Goes by the status, since a 3xx that led nowhere comes back from Get without an Error.
    if (!Morvo::Is2xx(response.Status))
        throw std::runtime_error(fmt::format("{} didn't come ({}): {}", url, response.Status, response.Error));
    return std::move(response.Text);
}
