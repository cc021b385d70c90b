#pragma once

#include "engine/core/Event.h"
#include "ui/binding/ObservableComponent.h"

/// The developer menu, and the flags by which it bends the game's rules. The players' game has none.
class DebugMenuScript : public ObservableComponent
{
public:
    static inline Ref<DebugMenuScript> Instance;
    /// Static, because the first level stands before the menu does.
    static inline Event<bool> FastModeUpdated;

    bool IsFastMode = false; // nothing takes time, and the board merges by itself
    bool GuaranteeRareCustomerReward = false;
    bool IsAdSkipMode = false; // every video counts as available

    /// How the game asks for a flag: without a menu none is set.
    static bool Says(bool DebugMenuScript::*flag) { return Instance && Instance.Get()->*flag; }

    Ref<SceneObject> fastModeObject;
    float fastModeMergeInterval = 1;

    void ToggleFastMode();

    DESCRIBE(DebugMenuScript, (ObservableComponent), (fastModeObject, fastModeMergeInterval))

private:
    void OnCreated() override { Instance = this; }
    void OnFrame() override;

    double lastFastModeMerge = 0;
};
