/*
 * Wraps the inner handlers so that each call is reported however it ends, by return or by a
 * standard exception. Both handlers go through RunThen, which runs the inner part first, then the
 * reporting step, and then lets the failure travel on. One handler logs what the context's metrics
 * have gathered, the other builds a JSON object from the context, the start time and the failure,
 * and sends it over UDP. Both only read what the inner handlers left in the context, so reporting
 * has to come last.
 */
#include "backend/sdk/runtime/handlers/MonitoringHandlers.h"

#include "backend/sdk/runtime/MorvoServiceClient.h"
#include "backend/sdk/transform/JsonWriter.h"

#include <netdb.h>
#include <sys/socket.h>
#include <unistd.h>

namespace Morvo
{
namespace
{
/// Runs `work`, then `after` with the failure that is on its way out, if there is one.
void RunThen(const std::function<void()>& work, const std::function<void(const std::exception*)>& after)
{
    try
    {
        work();
    }
    catch (const std::exception& failure)
    {
        // The pointer is good only during this call, as the exception object belongs to the catch
        // block. If `after` itself threw, its exception would take the place of the first one.
        after(&failure);
        throw;
    }
    // Outside the try block, so that a failure of `after` can't make it run a second time.
    after(nullptr);
}

void SendDatagram(const CSMConfig& collector, std::string_view text)
{
    addrinfo wanted{}, *address = nullptr;
    wanted.ai_socktype = SOCK_DGRAM;
    if (getaddrinfo(collector.csmHost.c_str(), std::to_string(collector.csmPort).c_str(), &wanted, &address) != 0)
        return;
    if (const int line = socket(address->ai_family, SOCK_DGRAM | SOCK_CLOEXEC, 0); line >= 0)
    {
        // MSG_DONTWAIT drops the datagram when the socket's buffer is full, rather than hold up
        // the call. The result is ignored for the same reason.
        sendto(line, text.data(), text.size(), MSG_DONTWAIT, address->ai_addr, address->ai_addrlen);
        close(line);
    }
    freeaddrinfo(address);
}
}

void MetricsHandler::InvokeSync(ExecutionContext& context)
{
    context.metrics.AddProperty(Metric::AsyncCall, context.isAsync ? "True" : "False");
    RunThen(
        [&]
        {
            // `timing` is destroyed when this lambda ends, by return or by exception, and so
            // before LogMetrics writes the metrics out.
            const auto timing = context.metrics.StartEvent(Metric::ClientExecuteTime);
            InvokeInner(context);
        },
        [&](const std::exception*) { LogMetrics(context.metrics); });
}

void MetricsHandler::LogMetrics(const RequestMetrics& metrics) const
{
    if (!metrics.isEnabled)
        return;
    logger.InfoFormat("Request metrics: {0}", metrics.ToString());
    if (!metrics.errors.empty())
        logger.InfoFormat("Request metrics errors: {0}", Join(metrics.errors, "; "));
}

void MonitoringHandler::InvokeSync(ExecutionContext& context)
{
    const Instant start = CorrectedUtcNow();
    RunThen([&] { InvokeInner(context); }, [&](const std::exception* failure) { Report(context, start, failure); });
}

void MonitoringHandler::Report(const ExecutionContext& context, Instant start, const std::exception* failure) const
{
    // A copy, because the snapshot is held only until the end of this statement.
    const CSMConfig collector = MorvoConfigs::Snapshot()->csmConfig;
    const ServiceMetadata& service = context.client.Metadata();
    std::string operation = context.originalRequest.RequestName();
    // The collector gets the bare operation name: "ListItemsRequest" has 16 characters, loses 7
    // and becomes "ListItems". The service's mapping is then searched with the short name.
    if (constexpr std::string_view suffix = "Request"; operation.ends_with(suffix))
        operation.resize(operation.size() - suffix.size());
    const auto renamed = service.operationNameMapping.find(operation);

    JsonWriter json;
    const auto add = [&](std::string_view name, const auto& value)
    {
        json.WritePropertyName(name);
        json.Write(value);
    };
    json.WriteObjectStart();
    add("scope", _scope == Scope::Call ? "call" : "attempt");
    add("clientId", collector.csmClientId);
    add("service", service.serviceId);
    add("operation", renamed == service.operationNameMapping.end() ? operation : renamed->second);
    add("start", FormatISO8601(start));
    add("milliseconds", ConvertTimeSpanToMilliseconds(CorrectedUtcNow() - start));
    // `retries` counts only the repeats, so a call that succeeds at once reports 0 + 1 = 1.
    add("attempts", context.retries + 1);
    // Status 0 stands for an attempt that ended without any answer.
    add("status", context.httpResponse ? context.httpResponse->statusCode : 0);
    if (failure)
        add("failure", FailureName(*failure));
    // RetryPolicy::Retry sets this verdict after an attempt has failed, so it is reported with the
    // call and not with the attempt.
    if (failure && _scope == Scope::Call)
        add("retryable", context.isLastExceptionRetryable);
    json.WriteObjectEnd();
    SendDatagram(collector, json.Text());
}

bool IsMonitoringEnabled()
{
    // The variable counts only when the configuration leaves csmEnabled unset: a configured false
    // wins over a variable that says true. A variable that is missing or can't be parsed means
    // false.
    const bool byVariable = TryParseBool(GetEnvironmentVariable("Morvo_CSM_ENABLED").value_or("")).value_or(false);
    return MorvoConfigs::Snapshot()->csmConfig.csmEnabled.value_or(byVariable);
}
}
