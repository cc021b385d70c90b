#include "app/KeptTown.h"
#include "items/storage/ItemTransportManager.h"
#include "world/travel/LevelUnlockManager.h"
#include "world/travel/TravelWindows.h"

struct LeftBehind : KeptTown
{
};

TEST_F(LeftBehind, AHullOnTheBeachIsPackedAtTheNextVisit)
{
    Found();
    AppInterface::LevelUnlockManager->UnlockLevel("Expedition1");
    ShowExpeditionMenu();
    game->Play("wait 0.5\ntap Sea/CrabCove\nwait 6");
    GroundManager& beach = *GameLevel::Current->Ground;
    const BaseItemScript& hull = Kind("KeyItemHull");
    beach.AddItem(hull.uniqueId,
                  *beach.GetFreePositionForItemNearPosition({21, 19}, hull.gridSize, hull.placeableGroundTypes));
    game->Wait(1);
    ASSERT_EQ(OnBoard("KeyItemHull"), 1);
    Open();
    EXPECT_EQ(OnBoard("KeyItemHull"), 0);
    EXPECT_EQ(AppInterface::ItemTransportManager->StoredItems().size(), 1u);
}
