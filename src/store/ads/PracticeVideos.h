#pragma once

#include "engine/core/DateTime.h"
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
    void Start(const std::string&) override { _isStarted = true; }
    void SetPaused(bool paused) override { _isPaused = paused; }
    bool IsVideoLoaded() const override { return _isStarted && !_showing.IsRunning(); }
    bool IsPlacementCapped(const std::string& placement) const override;
    void Show(const std::string& placement) override;

    DESCRIBE(PracticeVideos, (Component), (window, rewardsPerHour))

private:
    Routine Play(std::string placement);

    bool _isStarted = false;
    bool _isPaused = false;
    RoutineHandle _showing;
    std::map<std::string, std::vector<DateTime>> _rewards; // when each placement has paid
};
