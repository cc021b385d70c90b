// What the player watches the builder do.
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "hud/CinematicMode.h"
#include "items/kinds/Repairable.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/workers/SousGorm.h"
#include "kitchen/workers/builder/Foreman.h"
#include "ui/SoundManager.h"
#include "world/CameraManager.h"
#include "world/FirstPlaced.h"
#include "world/PlayersView.h"

// ---- A repair

Routine Foreman::CRT_RepairAnimation(Ref<Repairable> repairable, float delay)
{
    // From here until the flag is cleared, UpdateNextRepairable returns at once, so fog lifting in
    // the meantime cannot send him elsewhere.
    _isWorking = true;
    SetNextItemToRepair(nullptr);
    const std::string name = repairable->Name(); // it may be gone once it is repaired
    // Created before the camera first moves, since it is the player's own zoom that is given back
    // at the end.
    const PlayersZoom zoom;
    {
        // Lives as long as this block, so cinematic mode is over before the camera zooms out
        // again.
        const CinematicScope cinematic;
        co_await CameraManager::ZoomCameraOnItem(BaseItem(), cinematicZoomInLevel);
        SoundManager::Play(&SoundManager::ForemanFeed);
        // The meal is still on its way; he powers up once it has arrived. With the default times
        // the scene then takes 0.5 + 1 + 0.5 = 2 seconds, plus 1 for a grand opening and the
        // camera moves.
        co_await Seconds(delay);

        Fire("Power Up");
        SoundManager::Play(&SoundManager::ForemanEating);
        co_await Seconds(powerUpTime);
        // The item may be gone after the waits. Then the work is left out, but he still powers
        // down and the flag is cleared.
        if (repairable)
            co_await WorkOn(repairable);
        Fire("Power Down");
        co_await Seconds(powerDownTime);

        const auto task = ForemanTasks::Find(name);
        // Empty both when no task has that name and when the task opens nothing; either way there
        // is no grand opening.
        const std::string opened = task ? task->GrandOpeningVisualsParent() : "";
        if (!opened.empty())
            co_await CRT_AnimateGrandOpening(name, opened);
    }
    co_await CameraManager::ZoomCameraOnItem(BaseItem(), cinematicZoomOutLevel);
    zoom.GiveBack(*BaseItem());
    // Must come before LookForWork, which would otherwise find him at work and return without
    // searching.
    _isWorking = false;
    LookForWork();
}

Routine Foreman::WorkOn(Ref<Repairable> repairable)
{
    Face(*repairable->BaseItem());
    StartAction();
    const SceneObject* effect = GetRepairableVfxTemplate(*repairable);
    // The effect is attached to the repairable, so both may be gone after the wait; Refs make that
    // visible. Without an effect for this size it stays null.
    const Ref<SceneObject> dust = effect ? &Instantiate(*effect, &repairable->Object()) : nullptr;
    SoundManager::Play(&SoundManager::ForemanRepair);
    co_await Seconds(workTime);

    StopAction();
    // The repair begins only after the work animation. One with a timer goes on after this scene
    // has ended.
    if (repairable)
        repairable->BeginRepair();
    Destroy(dust.Get());
}

SceneObject* Foreman::GetRepairableVfxTemplate(const Repairable& repairable) const
{
    // There is no default case, so a value outside the enum falls through to the error and gets
    // the large effect.
    switch (repairable.vfxSize)
    {
    case Repairable::RepairVfxSize::None:
        return nullptr;
    case Repairable::RepairVfxSize::Small:
        return smallRepairVfx;
    case Repairable::RepairVfxSize::Medium:
        return mediumRepairVfx;
    case Repairable::RepairVfxSize::Large:
        return largeRepairVfx;
    }
    Log::Error("Unsupported repairable size: {0}", int(repairable.vfxSize));
    return largeRepairVfx;
}

Routine Foreman::CRT_AnimateGrandOpening(std::string repairedName, std::string parentName)
{
    const BaseItemScript* kind = ItemFactory::GetPrefabBaseItemByName(parentName);
    const BaseItemScript* parent = kind ? FirstPlaced<BaseItemScript>(*kind, true) : nullptr;
    // Either no item has that name or none of its kind is placed. The opening is skipped, and the
    // repair scene goes on after it.
    if (!parent)
        co_return Log::Error("Cannot find {} for repairable {} grand opening", parentName, repairedName);
    if (!grandOpeningVfx)
        co_return Log::Error("Foreman has no grand opening VFX set");

    const Ref<SceneObject> confetti = &Instantiate(*grandOpeningVfx, &parent->Object());
    SoundManager::Play(&SoundManager::TruckAreaUnlock);
    co_await Seconds(grandOpeningTime);
    Destroy(confetti.Get());
}

// ---- A signature dish

void Foreman::AnimateServeSignatureDish(SousGorm& fromGorm, BaseItemScript& servingItemTemplate)
{
    // TakeSignatureDish reads the cook's truck in its first line without a check, so it must not
    // start without one.
    if (fromGorm.TruckInstance())
        Run(TakeSignatureDish(&fromGorm, &servingItemTemplate));
}

Routine Foreman::TakeSignatureDish(Ref<SousGorm> cook, Ref<BaseItemScript> dish)
{
    // Fetched before the first wait, so the walk to the truck doesn't depend on the cook still
    // being there.
    const Ref<BaseItemScript> truck = cook->TruckInstance()->BaseItem();
    SetNextItemToRepair(nullptr);
    co_await WalkUpTo(cook->BaseItem());
    co_await Seconds(standBySousGormTime);
    Fire("Power Up");
    co_await Seconds(powerUpTime);

    co_await WalkUpTo(truck);
    StartAction();
    co_await Seconds(workTime);
    StopAction();
    // The dish leaves the pantry only now, after the work at the truck. With the default times
    // that is 2 + 0.5 + 1 = 3.5 seconds after the start, plus up to 0.5 for each of the two walks.
    ApplyServedItemEffect(*dish);
    Fire("Power Down");
    co_await Seconds(powerDownTime);
    // The repair was cleared at the start of the scene, so a new search is needed to send him back
    // to it.
    LookForWork();
}

Routine Foreman::WalkUpTo(Ref<BaseItemScript> item)
{
    // Without an item, or when he already stands on the right cell, the time is 0 and nothing is
    // awaited. The item is checked again afterwards, as it may have gone during the walk.
    if (const float time = item ? MoveCloseToPoint(item->GetGridPoint(), true) : 0; time > 0)
        co_await Seconds(time);
    if (item)
        Face(*item);
}

void Foreman::ApplyServedItemEffect(const BaseItemScript& itemTemplate)
{
    AppInterface::StoredItemManager->RemoveItemID(itemTemplate.uniqueId, 1);
}
