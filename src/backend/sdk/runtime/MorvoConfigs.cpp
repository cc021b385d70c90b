#include "backend/sdk/runtime/MorvoConfigs.h"

#include "backend/sdk/util/text/Text.h"

#include <algorithm>
#include <map>
#include <mutex>

namespace Morvo
{
namespace
{
struct ProcessSettings
{
    std::mutex changeLock;
    std::mutex lock; // of the next two
    std::shared_ptr<const MorvoConfigs> configs = std::make_shared<MorvoConfigs>();
    std::map<std::string, std::vector<TraceListener>, LessIgnoringCase> traceListeners;

    EventSource<const MorvoServiceClient&, WebServiceExceptionEventArgs&> exceptionEvent;
    EventSource<std::string_view> propertyChanged;
};

ProcessSettings& TheSettings()
{
    static auto& settings = *new ProcessSettings; // never freed: a call may end while the process does
    return settings;
}

/// What this thread is changing just now, if anything.
struct UnderChange
{
    static inline thread_local MorvoConfigs* configs = nullptr;

    explicit UnderChange(MorvoConfigs& changed) { configs = &changed; }
    ~UnderChange() { configs = nullptr; }
    UnderChange(const UnderChange&) = delete;
};

void RequireSource(const std::string& source)
{
    if (source.empty())
        throw ArgumentException("Source cannot be null or empty", "source");
}
}

std::shared_ptr<const MorvoConfigs> MorvoConfigs::Snapshot()
{
    std::scoped_lock guard(TheSettings().lock);
    return TheSettings().configs;
}

void MorvoConfigs::Change(const std::function<void(MorvoConfigs&)>& change)
{
    if (UnderChange::configs)
        return change(*UnderChange::configs);

    std::unique_lock changing(TheSettings().changeLock);
    const auto before = Snapshot();
    const auto after = std::make_shared<MorvoConfigs>(*before);
    {
        const UnderChange mark(*after);
        change(*after);
    }
    {
        std::scoped_lock guard(TheSettings().lock);
        TheSettings().configs = after;
    }
    changing.unlock();
    if (after->loggingConfig.logTo != before->loggingConfig.logTo)
        PropertyChanged().Raise(ConfigKeys::loggingDestinationProperty);
}

EventSource<const MorvoServiceClient&, WebServiceExceptionEventArgs&>& MorvoConfigs::ExceptionEventHandler()
{
    return TheSettings().exceptionEvent;
}

EventSource<std::string_view>& MorvoConfigs::PropertyChanged()
{
    return TheSettings().propertyChanged;
}

void MorvoConfigs::AddTraceListener(const std::string& source, TraceListener listener)
{
    RequireSource(source);
    if (!listener.write)
        throw ArgumentException("Listener cannot be null", "listener");
    std::scoped_lock guard(TheSettings().lock);
    TheSettings().traceListeners[source].push_back(std::move(listener));
}

void MorvoConfigs::RemoveTraceListener(const std::string& source, const std::string& name)
{
    RequireSource(source);
    if (name.empty())
        throw ArgumentException("Name cannot be null or empty", "name");
    std::scoped_lock guard(TheSettings().lock);
    auto& listeners = TheSettings().traceListeners[source];
    const auto found = std::find_if(listeners.begin(), listeners.end(), [&](const auto& l) { return l.name == name; });
    if (found != listeners.end())
        listeners.erase(found);
}

std::vector<TraceListener> MorvoConfigs::TraceListeners(const std::string& source)
{
    std::scoped_lock guard(TheSettings().lock);
    const auto found = TheSettings().traceListeners.find(source);
    return found == TheSettings().traceListeners.end() ? std::vector<TraceListener>() : found->second;
}
}
