/*
 * Holds the two user ids behind a lock and translates texts between them; the other settings are
 * options that refuse changes while the lock count is above zero. Readers take a copy of both ids
 * at once, so a check and the replacement after it see the same pair.
 */
#include "backend/services/state/QSConfigs.h"

#include <boost/algorithm/string/replace.hpp>
#include <mutex>

namespace
{
struct Ids
{
    QSConfigs::Text temporary, actual;

    bool CanConvert() const
    {
        return !temporary.value_or("").empty() && !actual.value_or("").empty() && temporary != actual;
    }
};
std::mutex settingsLock;
Ids ids;

Ids CurrentIds()
{
    std::scoped_lock guard(settingsLock);
    return ids;
}

void LogRejection(const std::string& message)
{
    Log::Error("Remote action rejected due to {}", message);
}
}

std::function<void(const std::string& message)> QSConfigs::OnRemoteActionRejected = LogRejection;

void QSLockableOption::AssertUnlocked()
{
    if (Locked())
        throw std::logic_error("Config must be set before it's used");
}

void QSConfigs::Initialize()
{
    // Each `Reset` throws while a client lives, so in that case the first one ends the call before
    // anything has changed.
    AppId.Reset();
    Version.Reset();
    ModuleRoot.Reset();
    DBFilePath.Reset();
    DebugPort.Reset();
    WaitDebugger.Reset();
    OnRemoteActionRejected = LogRejection;
    HoldsActions = false;
    SetTemporaryUserId({});
    SetActualUserId({});
}

std::string QSConfigs::UserId()
{
    const Ids current = CurrentIds();
    // The actual id wins as soon as it is set, even to an empty text; `CanConvert`, in contrast,
    // treats an empty id like a missing one.
    if (const Text& id = current.actual ? current.actual : current.temporary)
        return *id;
    throw std::logic_error("ID required");
}

bool QSConfigs::HasActualUserId()
{
    return CurrentIds().actual.has_value();
}

void QSConfigs::SetTemporaryUserId(Text id)
{
    std::scoped_lock guard(settingsLock);
    ids.temporary = std::move(id);
}

void QSConfigs::SetActualUserId(Text id)
{
    {
        std::scoped_lock guard(settingsLock);
        // Setting the same id again raises no event.
        if (ids.actual == id)
            return;
        ids.actual = id;
    }
    // Raised after the lock is released, since a handler that asks for `UserId` takes the same
    // lock. Listeners get an empty text when the id was removed.
    OnActualUserIdChanged.Raise(id.value_or(""));
}

bool QSConfigs::CanConvertId()
{
    return CurrentIds().CanConvert();
}

std::string QSConfigs::ConvertToActualUserId(const std::string& text)
{
    const Ids current = CurrentIds();
    // Replaces the id wherever it occurs: with "tmp1" and "u9", "a/tmp1/tmp1" becomes "a/u9/u9".
    // Without a usable pair the text comes back unchanged.
    return current.CanConvert() ? boost::replace_all_copy(text, *current.temporary, *current.actual) : text;
}

std::string QSConfigs::ConvertToFallbackUserId(const std::string& text)
{
    const Ids current = CurrentIds();
    return current.CanConvert() ? boost::replace_all_copy(text, *current.actual, *current.temporary) : text;
}
