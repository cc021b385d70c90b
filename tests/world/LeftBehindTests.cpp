/*
 * Plays a journey to two shores, leaves a key piece on each and checks that it is packed into the
 * truck when the game is opened again. TravelTo steers the real menus by script, the piece is put
 * straight onto the shore, and Open then has to move it from the board into storage and tell the
 * player once.
 */
#include "app/KeptTown.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Label.h"
#include "items/storage/ItemTransportManager.h"
#include "items/storage/windows/BoatStorageMenu.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/ScrollingLabelPanel.h"
#include "world/travel/LevelUnlockManager.h"
#include "world/travel/TravelWindows.h"

struct LeftBehind : KeptTown
{
    void TravelTo(const char* level, const char* button)
    {
        AppInterface::LevelUnlockManager->UnlockLevel(level);
        ShowExpeditionMenu();
        game->Play(fmt::format("wait 0.5\ntap Sea/{}\nwait 1", button));
        // The storage menu does not come up on each journey, so the tap is made only if it is
        // there.
        if (AppInterface::UIManager->GetMenuOfType<BoatStorageMenu>()) // what else could come along
            game->Play("tap \"Leave all here\"");
        game->Wait(6);
    }
};

TEST_F(LeftBehind, WhoLivesOnAShorePacksWhatWasLeftThere)
{
    Found();
    struct
    {
        const char *level, *button, *piece, *name;
    } const cases[] = {{"Expedition1", "CrabCove", "KeyItemHull", "Hull"},
                       {"Expedition2", "FrostHollow", "KeyItemBell", "Bell"}};
    std::size_t packed = 0;
    for (const auto& [level, button, piece, name] : cases)
    {
        SCOPED_TRACE(piece);
        TravelTo(level, button);
        GroundManager& shore = *GameLevel::Current->Ground;
        const BaseItemScript& kind = Kind(piece);
        // The free position is dereferenced unchecked, so the shore needs room near (21, 19).
        shore.AddItem(kind.uniqueId,
                      *shore.GetFreePositionForItemNearPosition({21, 19}, kind.gridSize, kind.placeableGroundTypes));
        game->Wait(1);
        ASSERT_EQ(OnBoard(piece), 1);
        Open();
        EXPECT_EQ(OnBoard(piece), 0);
        // The count runs on over both shores, 1 and then 2, so the first piece must still be
        // stored when the second arrives.
        EXPECT_EQ(AppInterface::ItemTransportManager->StoredItems().size(), ++packed);
        game->Wait(2);
        const auto alerts = Scene::FindAll<ScrollingLabelPanel>();
        ASSERT_EQ(alerts.size(), 1u);
        EXPECT_EQ(alerts.front()->FindBelow<Label>()->text, std::string("In your truck: ") + name);
    }
}
