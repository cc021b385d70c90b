#pragma once

#include "backend/sdk/runtime/MorvoServiceClient.h"
#include "backend/sdk/transform/JsonMarshallerContext.h"
#include "backend/services/SdkNames.h"
#include "backend/services/WireRecords.h"
#include "engine/core/CallThreads.h"
#include "engine/core/Task.h"

#include <span>

/// An error code of a service and the failure that stands for it.
struct FailureKind
{
    std::string_view code;
    std::exception_ptr (*make)(const Morvo::ErrorResponse& error);

    template<class Failure>
    static constexpr FailureKind Of(std::string_view code = {})
    {
        return {code, [](const Morvo::ErrorResponse& error) { return std::make_exception_ptr(Failure(error)); }};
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

/// The base of the game's clients: the SDK's client with the game's records, tasks and threads. It may go while its
/// calls still run.
class BackendClient : public Morvo::MorvoServiceClient
{
protected:
    /// Throws when the configuration can't work. `otherFailure` stands for the codes that an operation doesn't know.
    BackendClient(const std::type_info& type, const ClientConfig& config, std::string_view serviceName,
                  FailureKind otherFailure);
    static ClientConfig WithServer(ClientConfig config, std::string serverVersion, std::string appId);

    /// Waits for the answer. Throws the service's failure, HttpRequestException or TaskCancelled.
    template<class Request, class Response>
    Response Invoke(const Operation<Request, Response>& operation, const Request& request, std::stop_token stop) const
    {
        return Ask(operation, request, stop, false);
    }

    /// The same without waiting. `client` is `*this`, whole, for who hears of the call.
    template<class Client, class Request, class Response>
    static Task<Response> InvokeAsync(const Client& client, const Operation<Request, Response>& operation,
                                      Request request, std::stop_token stop)
    {
        Task<Response> task;
        CallThreads::Run(stop, [=](std::stop_token either)
                         { task.Run([&] { return client.Ask(operation, request, either, true); }); });
        return task;
    }

private:
    using Answer = std::shared_ptr<MorvoWebServiceResponse>;

    /// One call, whatever its types are.
    struct Call
    {
        std::string_view name;
        std::string_view path;
        std::span<const FailureKind> failures;
        std::function<void(const Morvo::JsonMarshallerContext&)> write;
        Answer (*read)(Morvo::JsonUnmarshallerContext&);
    };
    class CallRequest;
    class CallReader;

    template<class Request, class Response>
    Response Ask(const Operation<Request, Response>& operation, const Request& request, std::stop_token stop,
                 bool isAsync) const
    {
        Call call{operation.name, operation.path, operation.failures, nullptr, &Read<Response>};
        if constexpr (!std::is_same_v<Request, Nothing>)
            call.write = [&](const auto& context) { WireRecords::Write(context.writer, request); };
        const Answer answer = Send(call, stop, isAsync);
        return answer ? std::move(dynamic_cast<Response&>(*answer)) : Response();
    }

    template<class Response>
    static Answer Read(Morvo::JsonUnmarshallerContext& context)
    {
        if constexpr (DescribedClass<Response>)
            return std::make_shared<Response>(WireRecords::Unmarshaller<Response>::Unmarshall(context));
        else
            return std::make_shared<Response>();
    }

    Answer Send(const Call& call, std::stop_token stop, bool isAsync) const;

    std::string_view _serviceName;
    FailureKind _otherFailure;
};
