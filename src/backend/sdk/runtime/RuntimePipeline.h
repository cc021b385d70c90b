#pragma once

#include "backend/sdk/runtime/ExecutionContext.h"

#include <typeinfo>

namespace Morvo
{
/// One step on the road of a request. It does its part, calls InvokeInner, and does its part of the way back.
/// It serves many calls at once.
class PipelineHandler
{
public:
    virtual ~PipelineHandler() = default;

    /// On the caller's thread, or for an asynchronous call on that call's own.
    virtual void InvokeSync(ExecutionContext& context) = 0;

    PipelineHandler* InnerHandler() const { return _innerHandler.get(); }

protected:
    void InvokeInner(ExecutionContext& context);

    /// The client's.
    Logger logger = Logger::EmptyLogger();

private:
    friend class RuntimePipeline;

    std::unique_ptr<PipelineHandler> _innerHandler;
};

/// The chain of a client's handlers. It is put together before the first call and stays as it is from then on.
class RuntimePipeline
{
public:
    explicit RuntimePipeline(Logger logger) : _logger(std::move(logger)) {}

    /// It becomes the outermost.
    void AddHandler(std::unique_ptr<PipelineHandler> handler) { Insert(_outermost, std::move(handler)); }

    /// Directly outside the outermost handler that is exactly of this type.
    template<class Handler>
    void AddHandlerBefore(std::unique_ptr<PipelineHandler> handler)
    {
        Insert(PlaceOf(typeid(Handler)), std::move(handler));
    }

    PipelineHandler* Handler() const { return _outermost.get(); }
    void InvokeSync(ExecutionContext& context) const;

private:
    std::unique_ptr<PipelineHandler>& PlaceOf(const std::type_info& type);
    void Insert(std::unique_ptr<PipelineHandler>& place, std::unique_ptr<PipelineHandler> handler);

    const Logger _logger;
    std::unique_ptr<PipelineHandler> _outermost;
};

/// Changes to the pipeline of every client that is made from now on, in the order in which they were registered.
struct RuntimePipelineCustomizerRegistry
{
    using Customizer = std::function<void(const MorvoServiceClient&, RuntimePipeline&)>;

    /// A name that is there already keeps its customizer.
    static void Register(const std::string& uniqueName, Customizer customizer);
    static void Deregister(const std::string& uniqueName);
    static void ApplyCustomizations(const MorvoServiceClient& client, RuntimePipeline& pipeline);
};
}
