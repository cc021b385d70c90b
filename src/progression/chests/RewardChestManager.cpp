/*
 * Keeps the list of chests that have registered themselves and derives from it which size the
 * player may still get. The debug methods shift the timestamps of those chests.
 */
#include "progression/chests/RewardChestManager.h"

#include "engine/core/Types.h"
#include "items/kinds/Consumable.h"
#include "items/model/BaseItemScript.h"

REGISTER_TYPE(RewardChestManager)

void RewardChestManager::RegisterChest(RewardChestProperties& chest)
{
    ownedChests.push_back(&chest);
}

void RewardChestManager::DeRegisterChest(const RewardChestProperties& chest)
{
    // References that have become null are swept out along with the chest that leaves.
    std::erase_if(ownedChests, [&](const RewardChestProperties* owned) { return !owned || owned == &chest; });
}

std::vector<BaseItemScript*> RewardChestManager::GetChests() const
{
    std::vector<BaseItemScript*> items;
    for (const auto& chest : ownedChests)
        if (chest->baseItem)
            items.push_back(chest->baseItem);
    return items;
}

int RewardChestManager::CountOf(RewardChestSize size) const
{
    return int(std::count_if(ownedChests.begin(), ownedChests.end(), [&](auto& chest) { return chest->size == size; }));
}

RewardChestSize RewardChestManager::GetAvailableChestSize() const
{
    // With limits of 1 large and 3 medium: no large chest gives LARGE, one large and two medium
    // give MEDIUM, one large and three medium give SMALL. Small chests have no limit.
    if (CountOf(RewardChestSize::LARGE) < maxLargeChests)
        return RewardChestSize::LARGE;
    return CountOf(RewardChestSize::MEDIUM) < maxMediumChests ? RewardChestSize::MEDIUM : RewardChestSize::SMALL;
}

void RewardChestManager::DEBUG_AdvanceChestsOneHour()
{
    // Moving the timestamp 3600 back makes an hour seem to have passed. Chests without a
    // Consumable are passed over.
    for (const BaseItemScript* chest : GetChests())
        if (auto* lid = chest->Find<Consumable>())
            lid->consumableTimestamp -= 3600;
}

void RewardChestManager::DEBUG_UnlockAllChests()
{
    for (const BaseItemScript* chest : GetChests())
        if (auto* lid = chest->Find<Consumable>())
            lid->consumableTimestamp = 1;
}
