/*
 * A component that shows its own videos, one at a time, and keeps the times at which placements
 * have paid. Register reports success at once, but no video counts as loaded until Start has been
 * called.
 */
#pragma once

#include "engine/scene/Component.h"
#include "store/ads/IVideoService.h"

#include <map>

class PracticeVideoWindow;

/// Stands in for a video service: Gorm praises a dish.
class PracticeVideos : public Component, public IVideoService
{
public:
    Ref<PracticeVideoWindow> window; // a template
    int rewardsPerHour = 3;          // of each placement

    void Register(const std::string& gameId, bool testMode, bool perPlacementMode, AdsManager& listener) override;
    bool NeedsKey() const override { return false; }
    void Start(const std::string&) override;
    void SetPaused(bool paused) override { _isPaused = paused; }
    bool IsVideoLoaded() const override { return _isStarted && !_showing.IsRunning(); }
    bool IsPlacementCapped(const std::string& placement) const override;
    void Show(const std::string& placement) override;

    DESCRIBE(PracticeVideos, (Component), (window, rewardsPerHour))

private:
    using Rewards = std::map<std::string, std::vector<std::int64_t>>; // when each placement has paid, since 1970

    // Takes the name by value, since the routine goes on after Show has returned and a reference
    // could dangle.
    Routine Play(std::string placement);
    void Remember(const std::string& placement);

    bool _isStarted = false;
    bool _isPaused = false;
    RoutineHandle _showing;
    // The keys are full placement names, suffix included, so the same place with another suffix is
    // counted apart.
    Rewards _rewards;
};
