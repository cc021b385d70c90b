#pragma once

#include "engine/core/Event.h"
#include "params/dlc/DLCOperation.h"
#include "params/dlc/IDLCConfig.h"

#include <memory>

/// What has been done so far; the values add up.
enum class DLCManagerState
{
    None = 0,
    Configured = 1,
    Initialized = 2,
    UpdatesAvailable = 4,
    UpToDate = 8
};

constexpr DLCManagerState operator|(DLCManagerState one, DLCManagerState other)
{
    return DLCManagerState(int(one) | int(other));
}
constexpr bool Has(DLCManagerState state, DLCManagerState part)
{
    return (int(state) & int(part)) != 0;
}

using DLCStateOperation = std::shared_ptr<DLCOperation<DLCManagerState>>;

/// The game's one entrance to content that is not part of the installed game.
class IDLCManager
{
public:
    virtual ~IDLCManager() = default;

    Event<DLCManagerState> StateChanged;

    /// None until somebody configures it.
    virtual const IDLCConfig* CurrentConfig() const = 0;
    virtual DLCStateOperation Configure(std::shared_ptr<IDLCConfig> config) = 0;
    virtual DLCStateOperation Initialize() = 0;
};
