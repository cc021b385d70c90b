#pragma once

#include "engine/core/Event.h"

#include <string>

class AdsManager;

/// Whoever shows the videos for which the player is rewarded. A placement is the place in the game that asks for one.
class IVideoService
{
public:
    virtual ~IVideoService() = default;

    /// One of the two follows each Show, on the main thread, with its placement.
    Event<const std::string&> Rewarded, EndedWithoutReward;

    /// Makes the game known, and tells the listener how that went.
    virtual void Register(const std::string& gameId, bool testMode, bool perPlacementMode, AdsManager& listener) = 0;
    /// True for one whose videos come from outside.
    virtual bool NeedsKey() const = 0;
    /// Begins to load videos.
    virtual void Start(const std::string& appKey) = 0;
    virtual void SetPaused(bool paused) = 0;

    virtual bool IsVideoLoaded() const = 0;
    /// The player has seen enough there for now.
    virtual bool IsPlacementCapped(const std::string& placement) const = 0;
    virtual void Show(const std::string& placement) = 0;
};
