/*
 * Checks when the hint for a possible merge appears, what takes it away and what it leaves out.
 * The fixture lays out three sprouts that could merge and a lone tomato that could not, and gives
 * the manager an effect to show. The tests then let time pass or make a move and count the items
 * that carry the effect.
 */
#include "engine/content/Content.h"
#include "hud/HudWindows.h"
#include "items/Board.h"
#include "items/rewards/MergeHelperManager.h"
#include "items/storage/StoredItemManager.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

namespace
{
class MergeHint : public Board
{
protected:
    MergeHint()
    {
        AppInterface::UIManager->EnableUI();
        Fill("TomatoSprout", 3);
        Place("Tomato", {0, 4});
        Open(AppInterface::MergeHelperManager).suggestionVfxTemplate = &Content::Template("Effects/MergeHint");
    }

    // An item counts as hinted when it has a child with the name of the effect object.
    int Hinted() const
    {
        const auto items = Ground().GetAllItems();
        return int(std::count_if(items.begin(), items.end(),
                                 [](const BaseItemScript* item) { return item->Object().FindChild("MergeHint"); }));
    }
};
}

TEST_F(MergeHint, ComesAfterTenIdleSecondsAndGoesWithTheNextMove)
{
    Wait(9);
    EXPECT_EQ(Hinted(), 0);
    Wait(1);
    EXPECT_EQ(Hinted(), 3);

    const std::function<void()> moves[] = {[&] {
                                               Place("Twig", {2, 4});
                                           },
                                           [] { AppInterface::StoredItemManager->AddItemID(Kind("Egg").uniqueId, 1); },
                                           [&] {
                                               Drop(*At({0, 0}), {1, 0});
                                           }};
    // Each round needs the hint to be up at its start, so the wait at the end brings it back after
    // the move. The last move merges the sprouts, which leaves two tomatoes and a twig, nothing to
    // hint at.
    for (const auto& move : moves)
    {
        ASSERT_EQ(Hinted(), 3);
        move();
        EXPECT_EQ(Hinted(), 0);
        Wait(10);
    }
    EXPECT_EQ(Hinted(), 0) << "they are merged";
}

TEST_F(MergeHint, WaitsWhileAWindowIsOpen)
{
    Wait(10);
    DefaultMenu* window = ShowSettingsWidow();
    EXPECT_EQ(Hinted(), 0);
    // Twice the idle time passes behind the window and must not count. Nine seconds after closing
    // are still too few, the tenth brings the hint.
    Wait(20);
    EXPECT_EQ(Hinted(), 0);
    window->CloseMenu();
    Pass(1);
    Wait(9);
    EXPECT_EQ(Hinted(), 0);
    Wait(1);
    EXPECT_EQ(Hinted(), 3);
}

TEST_F(MergeHint, LeavesOutWhatItIgnores)
{
    // The sprouts are the sole group of three on the board, so ignoring them leaves nothing to
    // show.
    AppInterface::MergeHelperManager->ignoredItems = {&Kind("TomatoSprout")};
    Wait(10);
    EXPECT_EQ(Hinted(), 0);
}
