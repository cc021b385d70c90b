/*
 * Takes a service call through its whole life: Invoke builds the request once, and SendWithRetries
 * sends it as often as the retry policy allows. Each attempt signs anew, sends, follows redirects,
 * and then either refuses the answer or reads it into the call. A failed attempt travels as an
 * exception, which the retry loop sees first and Invoke last. What belongs to one call lives on
 * the stack or in its ServiceCall, while config and _retryPolicy are shared by calls that run side
 * by side.
 */
#include "backend/sdk/RuntimePipeline.h"

#include "backend/sdk/Brotli.h"
#include "backend/sdk/ErrorAnswer.h"
#include "backend/sdk/SdkLog.h"
#include "backend/sdk/WireHeaders.h"

#include <boost/algorithm/string/predicate.hpp>
#include <charconv>
#include <zlib.h>

namespace
{
constexpr int mostRedirects = 10;

// Drops one closing slash, so that "host/v1/" and "/items" give "host/v1/items". The path must
// bring its own slash: "host" and "items" would run together as "hostitems".
std::string ComposeUrl(std::string endpoint, std::string_view path)
{
    if (endpoint.ends_with('/'))
        endpoint.pop_back();
    return endpoint.append(path);
}

void Decode(HttpResponse& answer)
{
    if (boost::iequals(answer.headers.Get(WireHeaders::contentEncoding), "br"))
        answer.body = DecodeBrotli(answer.body);
}

// Compares only when the announced number can be read, Content-Length equals the bytes received
// and no encoding is named; otherwise it returns without a verdict. For the body "123456789" with
// a length of 9, the announced number must be 3421780262, in decimal.
void CheckCrc(const HttpHeaders& headers, const std::string& received)
{
    const std::string announced = headers.Get(WireHeaders::crc32);
    std::uint32_t crc = 0;
    if (std::from_chars(announced.data(), announced.data() + announced.size(), crc).ec != std::errc() ||
        headers.Get(WireHeaders::contentLength) != std::to_string(received.size()) ||
        !headers.Get(WireHeaders::contentEncoding).empty())
        return;
    if (crc != ::crc32(0, reinterpret_cast<const Bytef*>(received.data()), uInt(received.size())))
        throw std::runtime_error(
            "CRC value returned with response does not match the computed CRC value for the returned response body.");
}
}

void RuntimePipeline::Invoke(ServiceCall& call)
{
    RequestMetrics metrics(config.logMetrics);
    metrics.Add("MethodName", call.operation);
    metrics.Add("AsyncCall", call.isAsync);
    // Kept rather than thrown on at once, so that the metrics are logged before the failure
    // leaves.
    std::exception_ptr failure;
    try
    {
        metrics.Measure("ClientExecuteTime",
                        [&]
                        {
                            HttpRequest request = Marshal(call);
                            // The hook runs once per call, ahead of the retry loop. Its changes
                            // last for all attempts, except for headers that Sign sets again.
                            if (config.beforeRequest)
                                config.beforeRequest(request);
                            SendWithRetries(call, request, metrics);
                        });
    }
    catch (const std::exception& thrown)
    {
        metrics.Add("Exception", FailureName(thrown));
        // A hook that returns false swallows the failure: Invoke then returns normally, and
        // call.response may still hold its defaults.
        if (!config.onException || config.onException(thrown))
            failure = std::current_exception();
    }
    if (metrics.isEnabled)
        SdkLog::Info("Request metrics: {}", metrics.text);
    if (failure)
        std::rethrow_exception(failure);
}

HttpRequest RuntimePipeline::Marshal(const ServiceCall& call) const
{
    HttpRequest request;
    request.url = ComposeUrl(config.DetermineServiceURL(), call.path);
    request.headers.Set(WireHeaders::contentType, "application/json");
    request.headers.Set(WireHeaders::apiVersion, config.serviceVersion);
    request.headers.Set(WireHeaders::userAgent, config.userAgent + (call.isAsync ? " ClientAsync" : " ClientSync"));
    request.headers.Set(WireHeaders::acceptEncoding, "br");
    request.body = call.body;
    request.timeout = config.Timeout();
    request.proxy = config.proxy;
    return request;
}

void RuntimePipeline::SendWithRetries(ServiceCall& call, HttpRequest& request, RequestMetrics& metrics)
{
    RetryState state;
    while (true)
    {
        // Stands outside the try block, so a failure to get a token ends the call without a retry.
        _retryPolicy.ObtainSendToken(state, call.stop);
        try
        {
            Attempt(call, request, state, metrics);
            _retryPolicy.NotifySuccess(state);
            // After two failures and a success, retries is 2 and the count is 3.
            metrics.Add("AttemptCount", state.retries + 1);
            return;
        }
        catch (const std::exception& failure)
        {
            if (!_retryPolicy.Retry(state, failure))
            {
                SdkLog::Error("{} making request {} to {}. Attempt {}.", FailureName(failure), call.operation,
                              request.url, state.retries + 1);
                throw;
            }
            // Counted before the log and the pause, so both see 1 for the first retry.
            ++state.retries;
            SdkLog::Info("{} making request {} to {}. Attempting retry {} of {}.", FailureName(failure), call.operation,
                         request.url, state.retries, _retryPolicy.maxRetries);
        }
        metrics.Measure("RetryPauseTime", [&] { config.wait(_retryPolicy.Delay(state.retries), call.stop); });
    }
}

void RuntimePipeline::Attempt(ServiceCall& call, HttpRequest& request, RetryState& state, RequestMetrics& metrics) const
{
    Sign(request);
    HttpResponse answer = metrics.Measure("HttpRequestTime", [&] { return Send(request, call.stop); });
    metrics.Add("StatusCode", answer.status);

    // Stored before anything below can throw, so that the state already holds the date when the
    // retry policy judges a refusal.
    state.answerDate = answer.headers.Get(WireHeaders::date);
    // With redirects switched off, a 3xx answer is a result for the caller and goes on to
    // Unmarshal. With them on, one that is left over after Send counts as a refusal.
    if (!answer.IsSuccess() && (config.allowAutoRedirect || answer.status < 300 || answer.status > 399))
        Refuse(call, std::move(answer));
    Unmarshal(call, answer);
    // Still part of the attempt: a hook that throws may cause a retry, although the answer has
    // been read by then.
    if (config.afterResponse)
        config.afterResponse(request, answer);
}

void RuntimePipeline::Sign(HttpRequest& request) const
{
    request.headers.Set(WireHeaders::application, config.appId.value_or(""));
    request.headers.Set(WireHeaders::userId, config.userId);
    request.headers.Set(WireHeaders::token, config.authToken);
    if (const std::string label = MorvoConfigs::Current().labelConfig; !label.empty())
        request.headers.Set(WireHeaders::label, label);
}

// Takes the request by value, because redirects rewrite its address, method and body while a retry
// must start from the original.
HttpResponse RuntimePipeline::Send(HttpRequest request, std::stop_token stop) const
{
    HttpResponse answer = config.transport(request, stop);
    // Ten redirects mean eleven transports at most; an answer that redirects even then is returned
    // as it is.
    for (int redirects = 0; config.allowAutoRedirect && redirects < mostRedirects; ++redirects)
    {
        const std::string target = RedirectTarget(request.url, answer);
        if (target.empty())
            break;
        request.url = target;
        // 307 and 308 repeat the request unchanged. After another redirect, such as a 302, a POST
        // goes on as a GET without a body.
        if (answer.status != 307 && answer.status != 308)
        {
            request.method = "GET";
            request.body.clear();
        }
        answer = config.transport(request, stop);
    }
    return answer;
}

void RuntimePipeline::Refuse(const ServiceCall& call, HttpResponse answer) const
{
    try
    {
        Decode(answer);
    }
    catch (const std::runtime_error&)
    {
        answer.body.clear(); // the status and the headers tell enough
    }
    if (config.logResponse || MorvoConfigs::Current().responseLogging != ResponseLoggingOption::Never)
        SdkLog::Error("Received error response: [{}]", LoggableBody(answer.body));
    call.fail(ReadErrorAnswer(answer));
    // Reached only if call.fail returns. A [[noreturn]] function must not come back to its caller,
    // so this throw closes that path.
    throw std::logic_error("A refusal must end as a failure");
}

void RuntimePipeline::Unmarshal(ServiceCall& call, HttpResponse& answer) const
{
    const std::string requestId = answer.headers.Get(WireHeaders::requestId);
    try
    {
        // The checksum is compared with the bytes as they came, hence before Decode replaces the
        // body.
        CheckCrc(answer.headers, answer.body);
        Decode(answer);
        if (answer.IsSuccess() && call.read && !answer.body.empty())
        {
            // The false makes a parse error come back as a discarded value instead of an
            // exception.
            const auto json = nlohmann::ordered_json::parse(answer.body, nullptr, false);
            if (json.is_discarded())
                throw std::runtime_error("The body is no whole JSON text.");
            call.read(json);
        }
    }
    catch (const std::exception& failure)
    {
        // The response fields are filled only after this block, so a failed reading leaves them
        // untouched. The exception carries the body as it stands: still encoded if Decode failed,
        // decoded if the JSON did.
        throw MorvoUnmarshallingException(requestId, answer.body, answer.status, failure.what());
    }
    call.response.requestId = requestId;
    // The size after decoding, which for a compressed answer differs from the bytes received.
    call.response.contentLength = answer.body.size();
    call.response.httpStatusCode = answer.status;

    const MorvoConfigs configs = MorvoConfigs::Current();
    if (config.logResponse || configs.responseLogging == ResponseLoggingOption::Always)
        SdkLog::Info("Received response (truncated to {} bytes): [{}]", configs.logResponsesSizeLimit,
                     LoggableBody(answer.body));
}
