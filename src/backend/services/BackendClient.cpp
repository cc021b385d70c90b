#include "backend/services/BackendClient.h"

#include "backend/sdk/runtime/WireHeaders.h"
#include "backend/sdk/transform/ResponseUnmarshaller.h"

class BackendClient::CallRequest : public Morvo::MorvoWebServiceRequest
{
public:
    explicit CallRequest(const Call& call) : _call(call) {}

    std::string RequestName() const override { return fmt::format("{}Request", _call.name); }

    Morvo::DefaultRequest Marshall(const BackendClient& client) const
    {
        Morvo::DefaultRequest wire(*this, std::string(client._serviceName));
        wire.resourcePath = _call.path;
        wire.marshallerVersion = 2;
        wire.headers.Set(Morvo::WireHeaders::contentType, "application/json");
        wire.headers.Set(Morvo::WireHeaders::apiVersion, client.Config().serviceVersion);
        if (_call.write)
        {
            Morvo::JsonWriter writer;
            _call.write({wire, writer});
            wire.content = writer.Text();
        }
        return wire;
    }

private:
    const Call& _call;
};

class BackendClient::CallReader : public Morvo::JsonResponseUnmarshaller
{
public:
    CallReader(const Call& call, FailureKind otherFailure) : _call(call), _otherFailure(otherFailure) {}

private:
    Answer UnmarshallJson(Morvo::JsonUnmarshallerContext& context) const override { return _call.read(context); }

    std::exception_ptr FailureOf(const Morvo::ErrorResponse& error, Morvo::JsonUnmarshallerContext&) const override
    {
        for (const FailureKind& kind : _call.failures)
            if (kind.code == error.code)
                return kind.make(error);
        return _otherFailure.make(error);
    }

    const Call& _call;
    const FailureKind _otherFailure;
};

BackendClient::BackendClient(const std::type_info& type, const ClientConfig& config, std::string_view serviceName,
                             FailureKind otherFailure)
    : MorvoServiceClient(config, {.clientType = &type, .metadata = {config.regionEndpointServiceName}}),
      _serviceName(serviceName), _otherFailure(otherFailure)
{
}

ClientConfig BackendClient::WithServer(ClientConfig config, std::string serverVersion, std::string appId)
{
    config.serverVersion = std::move(serverVersion);
    config.appId = std::move(appId);
    return config;
}

BackendClient::Answer BackendClient::Send(const Call& call, std::stop_token stop, bool isAsync) const
{
    const CallRequest request(call);
    const Morvo::InvokeOptions options{[&](const auto&) { return request.Marshall(*this); },
                                       std::make_shared<CallReader>(call, _otherFailure)};
    try
    {
        return Run(request, options, std::move(stop), isAsync);
    }
    catch (const Morvo::OperationCanceledException&)
    {
        throw TaskCancelled();
    }
}
