/*
 * Finds the level's repaired food truck, lists its recipes, pays its rewards and then runs the
 * celebration with window, camera and timeline. The lists must be filled before the window is
 * created, as it takes its contents from this object. The timeline's end is passed on to the
 * window's view through TimelineAnimationCompleted.
 */
#include "kitchen/workers/trucks/TruckUnlockSequence.h"

#include "engine/audio/Speaker.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Timeline.h"
#include "frame/AppInterface.h"
#include "items/kinds/Repairable.h"
#include "items/model/BaseItemScript.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "kitchen/recipes/RecipeViewModel.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "ui/SoundManager.h"
#include "ui/menus/DefaultMenu.h"
#include "ui/menus/UIManager.h"
#include "world/CameraManager.h"
#include "world/FirstPlaced.h"
#include "world/GameLevel.h"

REGISTER_TYPE(TruckUnlockSequence)
REGISTER_TYPE(TruckUnlockSequenceView)

/// The truck that this level has to give, once it is repaired.
static ApplianceScript* FindRepairedTruck()
{
    // The first repairable whose final result is a food truck decides. If that truck does not
    // stand here yet, the result is null and no other is tried.
    for (const Repairable* broken : GameLevel::Current->defaultItemsParent->FindAllBelow<Repairable>())
        if (const BaseItemScript* kind = broken->FinalRepairedItem())
            if (const auto* appliance = kind->Find<ApplianceScript>(); appliance && appliance->isFoodTruck)
                return FirstPlaced<ApplianceScript>(*kind, true);
    return nullptr;
}

void TruckUnlockSequence::Play()
{
    const ApplianceScript* truck = FindRepairedTruck();
    if (!truck)
        return;
    Truck = truck->BaseItem();
    ListRecipes(*truck);
    // Paid before the celebration starts, so closing the window early costs the player nothing.
    PayRewards(*truck);
    Run(Celebrate());
}

void TruckUnlockSequence::ListRecipes(const ApplianceScript& truck)
{
    // Cleared first, or a second Play would list each recipe twice.
    UnlockedRecipes.clear();
    LaterRecipes.clear();
    for (const PryxParameters::RecipeInfo& recipe : truck.RecipeInfos())
        (AppInterface::RecipeUnlockManager->MeetsUnlockRequirements(recipe, &truck) ? UnlockedRecipes : LaterRecipes)
            .push_back(std::make_shared<RecipeViewModel>(recipe));
}

void TruckUnlockSequence::PayRewards(const ApplianceScript& truck)
{
    Rewards = {{.expAmount = truck.expReward},
               {.energyAmount = truck.energyReward},
               {.goldAmount = truck.goldReward},
               {.gemsAmount = truck.gemReward}};
    // This shortens only the list on show. With 50 experience, 100 gold and no energy or gems, the
    // window gets two entries, while all four amounts still go to their managers.
    std::erase_if(Rewards, [](const Purchasing::Reward& reward) { return reward.Quantity() <= 0; });
    AppInterface::PlayerLevelManager->GainExp(truck.expReward);
    AppInterface::EnergyManager->AddEnergy(truck.energyReward);
    AppInterface::CurrencyManager->CollectEarnedGold(truck.goldReward);
    AppInterface::CurrencyManager->CollectEarnedGems(truck.gemReward);
}

namespace
{
/// Camera and speaker outlive the level: they must come back however the celebration ends.
struct CelebrationView
{
    explicit CelebrationView(CameraView& view)
    {
        CameraManager::instance->SwapViewToCamera(view);
        if (AppInterface::SoundManager && AppInterface::SoundManager->IsMuted())
            Speaker::SetMasterVolume(0);
    }
    ~CelebrationView()
    {
        Speaker::SetMasterVolume(1);
        // The camera manager may be gone by the time this runs, so it is looked up again, not kept
        // from the constructor.
        if (CameraManager* camera = CameraManager::instance; camera && camera->movableCamera)
            camera->SwapViewToCamera(*camera->movableCamera);
    }
};
}

Routine TruckUnlockSequence::Celebrate()
{
    const Ref<DefaultMenu> window = AppInterface::UIManager->CreateAndAddMenu(*menu);
    _view = window->Find<TruckUnlockSequenceView>();
    _view->SetManualTarget(this);
    // Moved before the camera switches, so that the view below this object is already at the
    // truck.
    Object().SetPosition(Truck->GetPosition());
    // Lives as long as the routine's frame, so camera and volume are restored when the loop below
    // ends.
    const CelebrationView view(*vcam);
    timeline->Play();
    // Ends when the window is destroyed or no longer belongs to a menu manager.
    while (window && window->MenuManager())
        co_await NextFrame();
}

void TruckUnlockSequence::TimelineAnimationCompleted()
{
    // The timeline can finish after the window has closed; then there is nobody to tell.
    if (_view)
        _view->onAnimationComplete.Raise();
}
