/*
 * Sends each log entry to stderr and to the listeners, on the thread that wrote it. The calls that
 * write differ in the stack they add: the current one, that of the last throw, or none where the
 * message itself names the place. The list of listeners is shared by all threads and guarded by a
 * lock.
 */
#include "engine/core/Log.h"

#include "engine/core/JsonReader.h"
#include "engine/core/StackTrace.h"

#include <algorithm>
#include <cstdio>
#include <mutex>
#include <vector>

namespace
{
std::recursive_mutex listenersLock;
std::vector<std::weak_ptr<Log::Listener>> listeners;

void Publish(const LogEntry& entry)
{
    if (Log::printFrom && entry.level >= *Log::printFrom)
        std::fputs(entry.ToText().c_str(), stderr);

    // Listeners are called from this copy after the lock is released, so a slow one doesn't hold
    // up other threads. The copy also keeps them alive during the call.
    std::vector<std::shared_ptr<Log::Listener>> current;
    {
        std::scoped_lock guard(listenersLock);
        std::erase_if(listeners, [](auto& listener) { return listener.expired(); });
        for (auto& listener : listeners)
            current.push_back(listener.lock());
    }
    for (auto& listener : current)
        if (listener)
            (*listener)(entry);
}
}

std::string LogEntry::ToText() const
{
    static constexpr const char* names[] = {"info", "warning", "error", "exception"};
    return fmt::format("[{}] {}\n{}", names[int(level)], message, stackTrace);
}

void Log::Write(LogLevel level, std::string message)
{
    Publish({level, std::move(message), level >= LogLevel::Error ? CurrentStack() : std::string()});
}

void Log::WriteMistake(std::string message)
{
    Publish({LogLevel::Error, std::move(message), {}});
}

void Log::CurrentException(const std::string& where)
{
    std::string what = "unknown failure";
    try
    {
        // Throws the handled exception again to sort it by type; with none being handled, this
        // ends the process.
        throw;
    }
    catch (const JsonError& mistake) // it names its file and place; the calls that read it help nobody
    {
        return Publish({LogLevel::Exception, where + ": " + mistake.what(), {}});
    }
    catch (const std::exception& failure)
    {
        what = failure.what();
    }
    catch (...)
    {
    }
    Publish({LogLevel::Exception, where + ": " + what, StackOfLastThrow()});
}

std::shared_ptr<void> Log::Listen(Listener listener)
{
    // The list holds it weakly, so the returned handle alone keeps it listening.
    auto shared = std::make_shared<Listener>(std::move(listener));
    std::scoped_lock guard(listenersLock);
    listeners.push_back(shared);
    return shared;
}
