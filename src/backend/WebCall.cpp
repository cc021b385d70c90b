/*
 * Makes single HTTP requests away from the calling thread. Form encodes the fields, Send hands a
 * copy of the call to a call thread, and Perform runs it there and turns a std::exception into an
 * answer with status 0, so a network failure completes the task like any other answer. Send
 * doesn't consult IsNetworkReachable; that is left to the caller.
 */
#include "backend/WebCall.h"

#include "backend/sdk/runtime/HttpMessage.h"
#include "engine/core/CallThreads.h"
#include "engine/core/UrlText.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <nlohmann/json.hpp>

namespace
{
WebCall::Answer Perform(const WebCall& call, std::stop_token stop)
{
    try
    {
        Morvo::HttpRequest request;
        request.method = call.method;
        request.url = call.url;
        request.timeout = std::chrono::seconds(call.timeoutSeconds);
        request.body = call.form;
        if (!call.form.empty())
            request.headers.Set("Content-Type", "application/x-www-form-urlencoded");
        const Morvo::HttpResponse response = Morvo::SendOverNetwork(request, stop);
        return {response.status, response.body};
    }
    catch (const std::exception& failure)
    {
        return {0, failure.what()};
    }
}
}

WebCall WebCall::Form(std::string url, const Json& fields)
{
    WebCall call{.method = "POST", .url = std::move(url)};
    // The fields {"a": "1", "b": null} become "a=1&b=". A value that is neither text nor null
    // makes get<std::string>() throw.
    for (const auto& [name, value] : fields.items())
        call.form += fmt::format("{}{}={}", call.form.empty() ? "" : "&", PercentEncoded(name),
                                 value.is_null() ? "" : PercentEncoded(value.get<std::string>()));
    return call;
}

std::string WebCall::Address(const std::string& host, std::string_view path)
{
    return fmt::format("{}{}{}", host.find("://") == std::string::npos ? "https://" : "", host, path);
}

bool WebCall::IsNetworkReachable() const
{
    ifaddrs* interfaces = nullptr;
    // A loopback address needs no network, so it counts as reachable at once. So does a failure to
    // list the interfaces: the call may then go ahead and find out.
    if (url.find("://127.") != std::string::npos || getifaddrs(&interfaces) != 0)
        return true;
    bool isConnected = false;
    // One running interface other than loopback is enough.
    for (const ifaddrs* interface = interfaces; interface; interface = interface->ifa_next)
        isConnected |= (interface->ifa_flags & IFF_RUNNING) && !(interface->ifa_flags & IFF_LOOPBACK);
    freeifaddrs(interfaces);
    return isConnected;
}

Task<WebCall::Answer> WebCall::Send() const
{
    const Task<Answer> answer;
    // The lambda holds its own copy of the call, so the caller's may be gone before the request
    // ends.
    CallThreads::Run({}, [call = *this, answer](std::stop_token stop) { answer.Complete(Perform(call, stop)); });
    return answer;
}
