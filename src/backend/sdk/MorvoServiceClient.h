#pragma once

#include "backend/sdk/CallThreads.h"
#include "backend/sdk/RuntimePipeline.h"
#include "engine/core/JsonValues.h"
#include "engine/core/Task.h"

#include <span>

/// An error code of a service and the failure that stands for it.
struct FailureKind
{
    std::string_view code;
    void (*fail)(const ErrorResponse& error);

    template<class Failure>
    static constexpr FailureKind Of(std::string_view code = {})
    {
        return {code, [](const ErrorResponse& error) { throw Failure(error); }};
    }
};

/// One thing that a service can be asked. Requests and responses are described records: their members are the wire's.
/// An operation without a request takes Nothing, one without an answer gives a plain MorvoWebServiceResponse.
template<class Request, class Response>
struct Operation
{
    std::string_view name;
    std::string_view path;
    std::span<const FailureKind> failures;
};

/// The base of the clients of the backend's services. It may go while its calls still run.
class MorvoServiceClient
{
public:
    const ClientConfig& Config() const { return _pipeline->config; }

protected:
    /// Throws when the configuration can't work. `otherFailure` stands for the codes that an operation doesn't know.
    MorvoServiceClient(const ClientConfig& config, FailureKind otherFailure);

    /// Waits for the answer. Throws the service's failure, HttpRequestException or TaskCancelled.
    template<class Request, class Response>
    Response Invoke(const Operation<Request, Response>& operation, const Request& request, std::stop_token stop) const
    {
        return Run(*_pipeline, _otherFailure, operation, request, stop, false);
    }

    /// The same without waiting.
    template<class Request, class Response>
    Task<Response> InvokeAsync(const Operation<Request, Response>& operation, Request request,
                               std::stop_token stop) const
    {
        Task<Response> task;
        CallThreads::Run(stop, [=, pipeline = _pipeline, other = _otherFailure](std::stop_token either)
                         { task.Run([&] { return Run(*pipeline, other, operation, request, either, true); }); });
        return task;
    }

private:
    template<class Request, class Response>
    static Response Run(RuntimePipeline& pipeline, FailureKind other, const Operation<Request, Response>& operation,
                        const Request& request, std::stop_token stop, bool isAsync)
    {
        Response response;
        ServiceCall call{.operation = operation.name,
                         .path = operation.path,
                         .isAsync = isAsync,
                         .stop = stop,
                         .response = response,
                         .fail = [&](const ErrorResponse& error) { Fail(operation.failures, other, error); }};
        if constexpr (!std::is_same_v<Request, Nothing>)
            call.body = WriteBody(ToJson(request));
        if constexpr (!std::is_same_v<Response, MorvoWebServiceResponse>)
            call.read = [&](const Json& answer) { response = FromJson<Response>(answer); };
        pipeline.Invoke(call);
        return response;
    }

    static std::string WriteBody(Json request);
    static void Fail(std::span<const FailureKind> known, FailureKind other, const ErrorResponse& error);

    std::shared_ptr<RuntimePipeline> _pipeline;
    FailureKind _otherFailure;
};
