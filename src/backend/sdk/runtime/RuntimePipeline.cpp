/*
 * Links a client's handlers into a chain in which each owns the next inner one, and sends a
 * context in at the outermost. The registry beside it keeps named customizers for the whole
 * program and runs them on a pipeline while it is being built. The chain itself has no lock, so
 * changes must be over before calls begin.
 */
#include "backend/sdk/runtime/RuntimePipeline.h"

#include <algorithm>
#include <mutex>

namespace Morvo
{
namespace
{
std::mutex customizersLock;
std::vector<std::pair<std::string, RuntimePipelineCustomizerRegistry::Customizer>> customizers;
}

void PipelineHandler::InvokeInner(ExecutionContext& context)
{
    if (!_innerHandler)
        throw InvalidOperationException("The innermost handler has none to pass the request to");
    _innerHandler->InvokeSync(context);
}

void RuntimePipeline::InvokeSync(ExecutionContext& context) const
{
    if (!_outermost)
        throw ArgumentNullException("handlers");
    _outermost->InvokeSync(context);
}

// Returns the owning pointer itself, not the handler, so that Insert can put something in front of
// it. The type must match exactly: a derived handler isn't found under its base.
std::unique_ptr<PipelineHandler>& RuntimePipeline::PlaceOf(const std::type_info& type)
{
    for (auto* place = &_outermost; PipelineHandler* handler = place->get(); place = &handler->_innerHandler)
        if (typeid(*handler) == type)
            return *place;
    throw InvalidOperationException(fmt::format("Cannot find a handler of type {0}", TypeName(type)));
}

void RuntimePipeline::Insert(std::unique_ptr<PipelineHandler>& place, std::unique_ptr<PipelineHandler> handler)
{
    if (!handler)
        throw ArgumentNullException("handler");
    handler->logger = _logger;
    // The rest of the chain must move into the new handler first; assigning to the place before
    // that would destroy it. With A, B and the place of B, inserting X gives A, X, B.
    handler->_innerHandler = std::move(place);
    place = std::move(handler);
}

void RuntimePipelineCustomizerRegistry::Register(const std::string& uniqueName, Customizer customizer)
{
    std::scoped_lock guard(customizersLock);
    if (std::none_of(customizers.begin(), customizers.end(),
                     [&](const auto& known) { return known.first == uniqueName; }))
        customizers.emplace_back(uniqueName, std::move(customizer));
}

void RuntimePipelineCustomizerRegistry::Deregister(const std::string& uniqueName)
{
    std::scoped_lock guard(customizersLock);
    std::erase_if(customizers, [&](const auto& known) { return known.first == uniqueName; });
}

void RuntimePipelineCustomizerRegistry::ApplyCustomizations(const MorvoServiceClient& client, RuntimePipeline& pipeline)
{
    // Customizers run on a copy with the lock released, because one that registers or deregisters
    // another would otherwise wait for itself. One removed meanwhile by another thread may still
    // run this time.
    std::unique_lock guard(customizersLock);
    const auto registered = customizers;
    guard.unlock();
    for (const auto& [name, customize] : registered)
    {
        Logger::GetLogger<RuntimePipelineCustomizerRegistry>().InfoFormat("Applying runtime pipeline customization {0}",
                                                                          name);
        customize(client, pipeline);
    }
}
}
