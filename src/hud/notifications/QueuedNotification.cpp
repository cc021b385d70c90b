/*
 * Decides when a queued message applies and where a tap on it leads. ClickAction tries the target
 * object on the current level first and falls back to the expedition menu for another level.
 * HasClickAction relies on the same two tests, so it is true just when one of these ways is open.
 */
#include "hud/notifications/QueuedNotification.h"

#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "frame/time/GameTime.h"
#include "items/storage/StoredItemManager.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/economy/EnergyManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "world/CameraManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/travel/ExpeditionMenu.h"
#include "world/travel/TravelWindows.h"

REGISTER_TYPE(QueuedNotification)

DateTime QueuedNotification::RequiredTime() const
{
    return requiredTs > 0 ? GameTime::ToDateTime(requiredTs) : DateTime();
}

bool QueuedNotification::RequirementsMet() const
{
    // Each requirement has values that switch it off, tested first so that its manager is asked
    // only when needed: requiredLevel 3 fails at level 2, while 0 or 1 never looks at the level.
    // With all defaults only the time is compared, against a default DateTime.
    return (requiredLevel <= 1 || AppInterface::PlayerLevelManager->CurrentLevel() >= requiredLevel) &&
           (requiredEnergy <= 0 || AppInterface::EnergyManager->CurrentEnergy() >= requiredEnergy) &&
           (requiredItemId < 0 ||
            AppInterface::StoredItemManager->GetCountOfItem(requiredItemId) >= requiredItemCount) &&
           (requiredDiscoveredItemId < 0 ||
            AppInterface::CompendiumManager->IsItemUnlocked(requiredDiscoveredItemId)) &&
           GameTime::Now() >= RequiredTime();
}

const BaseItemScript* QueuedNotification::TargetHere() const
{
    if (targetItemInstance < 0 || !GameLevel::Current)
        return nullptr;
    const auto* target = GameLevel::Current->Ground->ItemInstances().Get(targetItemInstance);
    return target ? target->Get() : nullptr;
}

bool QueuedNotification::LeadsToAnotherLevel() const
{
    // Level 0 is a real target; a negative one means none.
    return GameLevel::Current && targetLevel >= 0 && targetLevel != GameLevel::Current->UnlockIndex();
}

void QueuedNotification::ClickAction() const
{
    if (const BaseItemScript* target = TargetHere())
        CameraManager::instance->MoveCameraToObject(*target, 0.5f);
    else if (LeadsToAnotherLevel())
        if (auto* map = dynamic_cast<ExpeditionMenu*>(ShowExpeditionMenu()))
            map->ShowPointerToLevelIndex(targetLevel);
}
