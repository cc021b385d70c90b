#pragma once

#include "backend/sdk/runtime/ClientConfig.h"
#include "backend/sdk/runtime/EventArgs.h"
#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/runtime/InvokeOptions.h"
#include "backend/sdk/util/threads/SpareThreads.h"

namespace Morvo
{
class MorvoCredentials;
class RuntimePipeline;
struct ExecutionContext;

struct ServiceMetadata
{
    /// Without one, calls aren't monitored.
    std::string serviceId;
    /// For monitoring: operations that are reported under another name.
    std::map<std::string, std::string> operationNameMapping = {};
};

/// What makes a client that of one service.
struct ServiceSetup
{
    /// Its log goes by this class's name, which a base under construction can't find out. None: the base's.
    const std::type_info* clientType = nullptr;
    ServiceMetadata metadata = {};
    /// None: the backend's three identity headers.
    std::shared_ptr<const AbstractMorvoSigner> signer = nullptr;
    /// None: a placeholder, which is all that those headers need.
    std::shared_ptr<MorvoCredentials> credentials = nullptr;
    std::function<void(RuntimePipeline&)> customizeRuntimePipeline = {};
    bool supportResponseLogging = true;
};

/// The base of the clients of all services. Any thread may use it. Copies are the same client, and it lasts until its
/// last call has ended.
class MorvoServiceClient
{
public:
    /// Throws when the configuration can't work.
    explicit MorvoServiceClient(const ClientConfig& config, ServiceSetup setup = {});
    virtual ~MorvoServiceClient() = default;

    const ClientConfig& Config() const;
    const ServiceMetadata& Metadata() const;
    const AbstractMorvoSigner& Signer() const;
    const std::shared_ptr<MorvoCredentials>& GetCredentials() const;

    // Heard on the thread that makes the call.
    template<class Args>
    using ClientEvent = EventSource<const MorvoServiceClient&, Args&>;
    ClientEvent<PreRequestEventArgs>& BeforeMarshallingEvent() const;
    ClientEvent<WebServiceRequestEventArgs>& BeforeRequestEvent() const;
    ClientEvent<WebServiceResponseEventArgs>& AfterResponseEvent() const;
    ClientEvent<WebServiceExceptionEventArgs>& ExceptionEvent() const;

    /// Gives the configuration of another service's client this one's region, scheme and proxy.
    void CloneConfig(ClientConfig& newConfig) const;

    /// Calls that are under way go on; later ones fail.
    void Dispose();

protected:
    /// Waits for the answer. Throws the service's failure, HttpRequestException or OperationCanceledException.
    /// None when a subscriber swallowed the failure, or for a redirect that the configuration doesn't follow.
    template<class Response>
    std::shared_ptr<Response> Invoke(const MorvoWebServiceRequest& request, const InvokeOptions& options,
                                     std::stop_token stop = {}) const
    {
        return As<Response>(Run(request, options, std::move(stop), false));
    }

    /// The same without waiting. `client` is `*this`: the call keeps a copy, which its events name.
    template<class Response, class Client, class Request>
    static std::future<std::shared_ptr<Response>> InvokeAsync(Client client, Request request, InvokeOptions options,
                                                              std::stop_token stop = {})
    {
        auto pipeline = client.Pipeline();
        return SpareThreads::Run([client = std::move(client), pipeline = std::move(pipeline),
                                  request = std::move(request), options = std::move(options), stop]
                                 { return As<Response>(client.RunThrough(*pipeline, request, options, stop, true)); });
    }

    /// What both come to; also for a client that brings threads of its own.
    std::shared_ptr<MorvoWebServiceResponse> Run(const MorvoWebServiceRequest& request, const InvokeOptions& options,
                                                 std::stop_token stop, bool isAsync) const
    {
        return RunThrough(*Pipeline(), request, options, std::move(stop), isAsync);
    }

private:
    struct Shared;

    template<class Response>
    static std::shared_ptr<Response> As(const std::shared_ptr<MorvoWebServiceResponse>& response)
    {
        auto typed = std::dynamic_pointer_cast<Response>(response);
        if (response && !typed)
            throw InvalidCastException("The response is no " + TypeName(typeid(Response)));
        return typed;
    }

    std::shared_ptr<RuntimePipeline> BuildRuntimePipeline() const;
    /// Throws once the client is disposed.
    std::shared_ptr<const RuntimePipeline> Pipeline() const;
    std::shared_ptr<MorvoWebServiceResponse> RunThrough(const RuntimePipeline& pipeline,
                                                        const MorvoWebServiceRequest& request,
                                                        const InvokeOptions& options, std::stop_token stop,
                                                        bool isAsync) const;

    std::shared_ptr<Shared> _shared;
};
}
