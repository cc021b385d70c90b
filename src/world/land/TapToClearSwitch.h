#pragma once

#include "backend/services/state/QSPersistedObject.h"
#include "world/land/LevelCloudManager.h"

/// Two clouds over the same land: one stands until its requirements are met, then the other takes its place for good.
class TapToClearSwitch : public QSPersistedObject<CloudSwitchState>
{
public:
    Ref<TapToClear> preUnlock, postUnlock;

    bool ShowingPostUnlock() const { return InternalState().showingPostUnlock; }
    TapToClear& Shown() const { return ShowingPostUnlock() ? *postUnlock : *preUnlock; }
    void ShowPostUnlockCloud();
    void Setup();

    DESCRIBE(TapToClearSwitch, (ObservableComponent), (preUnlock, postUnlock))

private:
    void OnFrame() override;
    std::shared_ptr<const CloudSwitchState> GetLatestState() const override;

    bool _isSetup = false;
};
