#include "backend/sdk/runtime/MorvoServiceClient.h"

#include "backend/sdk/auth/MorvoSigner.h"
#include "backend/sdk/credentials/regions/RegionFinder.h"
#include "backend/sdk/runtime/handlers/CallbackHandlers.h"
#include "backend/sdk/runtime/handlers/EndpointHandlers.h"
#include "backend/sdk/runtime/handlers/HttpHandler.h"
#include "backend/sdk/runtime/handlers/MonitoringHandlers.h"
#include "backend/sdk/runtime/handlers/RequestHandlers.h"
#include "backend/sdk/runtime/handlers/ResponseHandlers.h"
#include "backend/sdk/runtime/handlers/RetryHandler.h"

#include <mutex>

namespace Morvo
{
namespace
{
void ProcessPreRequestHandlers(ExecutionContext& context)
{
    PreRequestEventArgs args{context.originalRequest};
    context.client.BeforeMarshallingEvent().Raise(context.client, args);
}

void ProcessRequestHandlers(ExecutionContext& context)
{
    WebServiceRequestEventArgs args{context.originalRequest, *context.request};
    context.originalRequest.beforeRequestEvent.Raise(context.client, args);
    context.client.BeforeRequestEvent().Raise(context.client, args);
}

void ProcessResponseHandlers(ExecutionContext& context)
{
    const HttpHeaders none; // a handler may have answered by itself
    WebServiceResponseEventArgs args{context.originalRequest, *context.request,
                                     context.httpResponse ? context.httpResponse->headers : none,
                                     context.response.get()};
    context.client.AfterResponseEvent().Raise(context.client, args);
}

bool ProcessExceptionHandlers(ExecutionContext& context, const std::exception& failure)
{
    WebServiceExceptionEventArgs args{context.originalRequest, context.request ? &*context.request : nullptr, failure};
    MorvoConfigs::ExceptionEventHandler().Raise(context.client, args);
    context.client.ExceptionEvent().Raise(context.client, args);
    return args.shouldRethrow;
}
}

struct MorvoServiceClient::Shared
{
    Shared(const ClientConfig& config, ServiceSetup setup) : config(config), setup(std::move(setup)) {}

    const ClientConfig config;
    const ServiceSetup setup;
    const bool isMonitored = !setup.metadata.serviceId.empty() && IsMonitoringEnabled();

    ClientEvent<PreRequestEventArgs> beforeMarshalling;
    ClientEvent<WebServiceRequestEventArgs> beforeRequest;
    ClientEvent<WebServiceResponseEventArgs> afterResponse;
    ClientEvent<WebServiceExceptionEventArgs> exception;

    std::mutex lock;
    std::shared_ptr<RuntimePipeline> pipeline; // none once disposed
};

MorvoServiceClient::MorvoServiceClient(const ClientConfig& config, ServiceSetup setup)
{
    config.Validate();
    if (!setup.signer)
        setup.signer = std::make_shared<MorvoSigner>();
    if (!setup.credentials)
        setup.credentials = std::make_shared<BasicMorvoCredentials>("x", "x");
    _shared = std::make_shared<Shared>(config, std::move(setup));
    _shared->pipeline = BuildRuntimePipeline();
}

std::shared_ptr<RuntimePipeline> MorvoServiceClient::BuildRuntimePipeline() const
{
    using std::make_unique;
    const ClientConfig& config = Config();
    const ServiceSetup& setup = _shared->setup;
    const Logger logger = config.disableLogging
                              ? Logger::EmptyLogger()
                              : Logger::GetLogger(setup.clientType ? *setup.clientType : typeid(MorvoServiceClient));

    // In the order in which a request meets them.
    std::unique_ptr<PipelineHandler> handlers[] = {
        make_unique<MetricsHandler>(),
        make_unique<ErrorCallbackHandler>(ProcessExceptionHandlers),
        make_unique<CallbackHandler>(ProcessPreRequestHandlers, nullptr),
        make_unique<Marshaller>(),
        make_unique<EndpointResolver>(),
        make_unique<CallbackHandler>(ProcessRequestHandlers, nullptr),
        make_unique<RetryHandler>(RetryPolicy::For(config, logger)),
        make_unique<CredentialsRetriever>(setup.credentials),
        make_unique<EndpointDiscoveryHandler>(config.endpointDiscoveryCacheLimit),
        make_unique<Morvo::Signer>(),
        make_unique<LabelConfigHandler>(),
        make_unique<CallbackHandler>(nullptr, ProcessResponseHandlers),
        make_unique<ErrorHandler>(),
        make_unique<Unmarshaller>(setup.supportResponseLogging),
        make_unique<BrotliCompressionHandler>(),
        make_unique<HttpHandler>(config),
    };
    const auto pipeline = std::make_shared<RuntimePipeline>(logger);
    for (auto handler = std::rbegin(handlers); handler != std::rend(handlers); ++handler)
        pipeline->AddHandler(std::move(*handler));

    if (_shared->isMonitored)
    {
        pipeline->AddHandlerBefore<ErrorHandler>(make_unique<MonitoringHandler>(MonitoringHandler::Scope::Attempt));
        pipeline->AddHandlerBefore<MetricsHandler>(make_unique<MonitoringHandler>(MonitoringHandler::Scope::Call));
    }
    if (setup.customizeRuntimePipeline)
        setup.customizeRuntimePipeline(*pipeline);
    RuntimePipelineCustomizerRegistry::ApplyCustomizations(*this, *pipeline);
    return pipeline;
}

std::shared_ptr<const RuntimePipeline> MorvoServiceClient::Pipeline() const
{
    std::scoped_lock guard(_shared->lock);
    if (!_shared->pipeline)
        throw ObjectDisposedException(
            FullTypeName(_shared->setup.clientType ? *_shared->setup.clientType : typeid(*this)));
    return _shared->pipeline;
}

std::shared_ptr<MorvoWebServiceResponse> MorvoServiceClient::RunThrough(const RuntimePipeline& pipeline,
                                                                        const MorvoWebServiceRequest& request,
                                                                        const InvokeOptions& options,
                                                                        std::stop_token stop, bool isAsync) const
{
    if (!options.requestMarshaller || !options.responseUnmarshaller)
        throw ArgumentNullException("options");

    ExecutionContext context{*this,
                             Config(),
                             request,
                             options,
                             std::move(stop),
                             isAsync,
                             _shared->isMonitored,
                             RequestMetrics(Config().logMetrics)};
    pipeline.InvokeSync(context);
    return context.response;
}

void MorvoServiceClient::CloneConfig(ClientConfig& newConfig) const
{
    const ClientConfig& own = Config();
    newConfig.SetRegionEndpoint(own.serviceURL.value_or("").empty() ? own.GetRegionEndpoint()
                                                                    : RegionFinder::FindRegion(*own.serviceURL));
    newConfig.useHttp = own.useHttp;
    newConfig.proxy = own.proxy;
}

void MorvoServiceClient::Dispose()
{
    std::scoped_lock guard(_shared->lock);
    _shared->pipeline = nullptr;
}

const ClientConfig& MorvoServiceClient::Config() const
{
    return _shared->config;
}

const ServiceMetadata& MorvoServiceClient::Metadata() const
{
    return _shared->setup.metadata;
}

const AbstractMorvoSigner& MorvoServiceClient::Signer() const
{
    return *_shared->setup.signer;
}

const std::shared_ptr<MorvoCredentials>& MorvoServiceClient::GetCredentials() const
{
    return _shared->setup.credentials;
}

auto MorvoServiceClient::BeforeMarshallingEvent() const -> ClientEvent<PreRequestEventArgs>&
{
    return _shared->beforeMarshalling;
}

auto MorvoServiceClient::BeforeRequestEvent() const -> ClientEvent<WebServiceRequestEventArgs>&
{
    return _shared->beforeRequest;
}

auto MorvoServiceClient::AfterResponseEvent() const -> ClientEvent<WebServiceResponseEventArgs>&
{
    return _shared->afterResponse;
}

auto MorvoServiceClient::ExceptionEvent() const -> ClientEvent<WebServiceExceptionEventArgs>&
{
    return _shared->exception;
}
}
