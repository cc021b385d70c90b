#pragma once

#include "engine/ui/Hook.h"
#include "store/Reward.h"
#include "ui/binding/GenericView.h"

class ApplianceScript;
class CameraView;
class DefaultMenu;
class RecipeViewModel;
class Timeline;
class TruckUnlockSequenceView;

/// The celebration of a repaired food truck. Its object, with the camera view and the effects below it, moves to the
/// truck for it.
class TruckUnlockSequence : public ObservableComponent
{
public:
    Ref<Timeline> timeline;
    Ref<CameraView> vcam;
    Ref<DefaultMenu> menu;

    // What the window shows
    Ref<BaseItemScript> Truck;
    std::vector<std::shared_ptr<RecipeViewModel>> UnlockedRecipes, LaterRecipes;
    std::vector<Purchasing::Reward> Rewards;

    /// Pays the truck's rewards too. Nothing happens on a level where no repaired truck stands.
    void Play();
    void TimelineAnimationCompleted();

    DESCRIBE(TruckUnlockSequence, (ObservableComponent),
             (timeline, vcam, menu, Truck, UnlockedRecipes, LaterRecipes, Rewards, Play, TimelineAnimationCompleted))

private:
    void ListRecipes(const ApplianceScript& truck);
    void PayRewards(const ApplianceScript& truck);
    Routine Celebrate();

    Ref<TruckUnlockSequenceView> _view;
};

class TruckUnlockSequenceView : public GenericViewOf<TruckUnlockSequence>
{
public:
    Hook onAnimationComplete;

    DESCRIBE(TruckUnlockSequenceView, (GenericView), (onAnimationComplete))
};
