#pragma once

#include "engine/scene/Component.h"

#include <optional>

class ICrashReporter;

struct AbruptTerminationSessionData
{
    std::string SessionStartTime; // by the player's clock
    std::string AppVersion;
    std::string OSVersion;

    DESCRIBE(AbruptTerminationSessionData, (), (SessionStartTime, AppVersion, OSVersion))
};

/// Keeps a marker on the disk while the game is in the foreground. One that is found at the start tells of a game that
/// was killed.
class AbruptTerminationObserver : public Component
{
public:
    /// The last run's marker, unless a crash or an update explains it.
    static std::optional<AbruptTerminationSessionData> PreviousTerminationSessionData(const ICrashReporter& reporter);
    static void DeleteAbruptTerminationData();

    void Initialize(const std::optional<AbruptTerminationSessionData>& previousSessionData);

    DESCRIBE(AbruptTerminationObserver, (Component), ())

private:
    void OnApplicationPaused(bool paused) override { paused ? DeleteAbruptTerminationData() : WriteMarker(); }
    void OnQuit() override { DeleteAbruptTerminationData(); }
    void OnDestroyed() override { DeleteAbruptTerminationData(); }

    static void WriteMarker();
};
