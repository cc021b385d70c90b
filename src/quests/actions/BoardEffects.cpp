// What a step of the story does to the things on the board.

#include "items/kinds/Consumable.h"
#include "items/kinds/Harvestable.h"
#include "progression/chests/RewardChestManager.h"
#include "quests/LevelItems.h"
#include "quests/actions/SpawnedEffect.h"
#include "world/GroundManager.h"

namespace
{
// Removes the items of one id from the level, up to a limit, at the moment its own object goes.
class DestroyItems : public SpawnedEffect
{
public:
    int itemIDToDestroy = -1;
    int numToDestroy = -1; // all
    bool isPermanent = true;
    bool playEffects = false;

    DESCRIBE(DestroyItems, (Component), (itemIDToDestroy, numToDestroy, isPermanent, playEffects))

private:
    void TakeEffect() override
    {
        // The count moves only when a limit is set, since -1 settles the test before destroyed++
        // is reached. With numToDestroy 2, the first two matches see 0 and 1 and go, while the
        // third sees 2 and stays. A limit of 0 destroys none.
        int destroyed = 0;
        for (BaseItemScript* item : LevelItems::All())
            if (item->uniqueId == itemIDToDestroy && (numToDestroy == -1 || destroyed++ < numToDestroy))
                item->DestroySelf(isPermanent, playEffects);
    }
};
REGISTER_TYPE(DestroyItems)

/// Hurries the nearest producer of a kind that is still in the shade, so that it is ready when the player gets there.
class AccelerateProductionOfItem : public SpawnedEffect
{
public:
    int itemIdToAccelerate = -1;
    float secondsToAccelerate = 0;

    DESCRIBE(AccelerateProductionOfItem, (Component), (itemIdToAccelerate, secondsToAccelerate))

private:
    void TakeEffect() override
    {
        LevelItems::Items items = LevelItems::WithId(itemIdToAccelerate, false);
        // Only shaded producers stay in the list, so one that already stands in the open is never
        // hurried.
        std::erase_if(items, [](auto* item) { return !LevelItems::Ground()->IsAreaShaded(item->GetGridPoint()); });
        const BaseItemScript* nearest = LevelItems::Nearest(items, LevelItems::CameraPosition());
        // With no candidate, or one without a Harvestable, nothing happens. Otherwise the due time
        // moves earlier: 12:10 with 300 seconds becomes 12:05.
        if (auto* producer = nearest ? nearest->Find<Harvestable>() : nullptr)
            producer->SetNextCollectionTime(producer->NextCollectionTimeUTC() -
                                            TimeSpan::FromSeconds(secondsToAccelerate));
    }
};
REGISTER_TYPE(AccelerateProductionOfItem)

class UnlockAllChests : public SpawnedEffect
{
public:
    Ref<SceneObject> unlockVFX;

    DESCRIBE(UnlockAllChests, (Component), (unlockVFX))

private:
    void TakeEffect() override
    {
        for (BaseItemScript* chest : AppInterface::RewardChestManager->GetChests())
            if (auto* lock = chest->Find<Consumable>())
            {
                // Zero replaces whatever wait was left. A chest without a Consumable is passed
                // over and gets no effect either.
                lock->SetCountdown(0);
                if (unlockVFX)
                    Instantiate(*unlockVFX, &chest->Object()).SetPosition(chest->GetPosition());
            }
    }
};
REGISTER_TYPE(UnlockAllChests)
}
