#pragma once

#include "engine/core/Event.h"

#include <atomic>
#include <optional>
#include <string>

/// Settings that stand still while a game-state client lives.
class QSLockableOption
{
public:
    static void Lock() { ++lockCount; }
    static void Unlock() { --lockCount; }
    static bool Locked() { return lockCount > 0; }

protected:
    /// Throws while a client lives.
    static void AssertUnlocked();

private:
    static inline std::atomic<int> lockCount = 0;
};

template<class T>
class QSConfigOption : QSLockableOption
{
public:
    QSConfigOption() = default;
    explicit QSConfigOption(T value) : _default(value), _value(std::move(value)) {}

    QSConfigOption& operator=(T value)
    {
        AssertUnlocked();
        _value = std::move(value);
        return *this;
    }

    /// Throws for an option that was forgotten when the client was made. An empty text is a value.
    T Value() const
    {
        if (!_value)
            AssertUnlocked();
        return _value.value_or(T());
    }

    void Reset()
    {
        AssertUnlocked();
        _value = _default;
    }

private:
    std::optional<T> _default, _value;
};

/// What the game-state client works with. Set it before a `DataManager` is made; only the ids may change later.
class QSConfigs
{
public:
    using Text = std::optional<std::string>;

    static inline QSConfigOption<std::string> AppId;
    /// The version of the scripts. Empty: the game is played offline, and nothing is sent or kept to be sent.
    static inline QSConfigOption<std::string> Version;
    static inline QSConfigOption<std::string> ModuleRoot{"QSScripts"};
    static inline QSConfigOption<std::string> DBFilePath{"GameState.db"};
    static inline QSConfigOption<int> DebugPort{-1};
    static inline QSConfigOption<bool> WaitDebugger{false};

    static inline Event<const std::string&> OnActualUserIdChanged;
    static std::function<void(const std::string& message)> OnRemoteActionRejected;
    /// The service takes this token no more; what was played waits for another one.
    static inline Event<const std::string&> OnTokenRefused;

    /// While it isn't clear whether the account has a newer game elsewhere, ordered actions wait.
    static inline std::atomic<bool> HoldsActions = false;
    /// Something that was played has waited too long, and the service will never hear of it. Raised within the
    /// transaction that gives it up.
    static inline Event<> OnActionsGivenUp;

    /// Sets everything back to how a process starts.
    static void Initialize();

    static bool UseServer() { return !Version.Value().empty(); }

    // The ids may be read on any thread.

    /// The one that the server gave, or the device's own one before the first login.
    static std::string UserId();
    static bool HasActualUserId();
    static void SetTemporaryUserId(Text id);
    static void SetActualUserId(Text id);

    /// True when the player has played under a temporary id before the actual one came.
    static bool CanConvertId();
    static std::string ConvertToActualUserId(const std::string& text);
    static std::string ConvertToFallbackUserId(const std::string& text);
};
