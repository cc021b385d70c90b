/*
 * Plays two chests through and checks which lost piece each gives, and when their ordinary
 * contents begin. For each chest the level is told its pieces, then chests are opened and parts
 * set on the board in turn. Open expects a tapped chest to be used up, and Clear empties the
 * ground so that every count starts from nothing.
 */
#include "items/Board.h"
#include "items/kinds/Consumable.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

namespace
{
class LostPieces : public Board
{
protected:
    void Open(const std::string& chest)
    {
        Place(chest, {0, 0}).Find<Consumable>()->DidTapItemUi();
        Pass(1);
        EXPECT_EQ(Count(chest), 0);
    }
    void Clear()
    {
        for (BaseItemScript* item : Ground().GetAllItems())
            Ground().RemoveItem(*item);
    }
};
}

TEST_F(LostPieces, ComeOneAfterTheOtherAndWhatHeldThemOpensAfterTheLastToo)
{
    const struct
    {
        std::string chest, whole;
        std::vector<std::pair<std::string, std::string>> parts;
    } journeys[] = {
        {"Flotsam",
         "EbbsBoat",
         {{"KeyItemRib", "KeyItemHull"}, {"KeyItemRope", "KeyItemRigging"}, {"KeyItemLink", "KeyItemAnchor"}}},
        {"Snowman", "FogBell", {{"KeyItemBronze", "KeyItemBell"}, {"KeyItemThread", "KeyItemBellRope"}}},
    };
    for (const auto& [chest, whole, parts] : journeys)
    {
        SCOPED_TRACE(chest);
        level->keyItems.clear();
        for (const auto& [piece, part] : parts)
            level->keyItems.emplace_back(&Kind(piece));
        for (const auto& [piece, part] : parts)
        {
            // The same piece comes three times over, because what has been dropped doesn't move
            // the chest on. Only when the part, such as KeyItemHull for KeyItemRib, has stood on
            // the board does the next piece follow.
            for (int i = 0; i < 3; ++i)
                Open(chest);
            EXPECT_EQ(Count(piece), 3);
            Clear();
            Place(part, {0, 0});
            Clear();
        }
        // All parts have been on the board, but not yet the whole, and that still holds back
        // CoinBag and Bolt.
        Open(chest);
        EXPECT_EQ(Count("CoinBag") + Count("Bolt"), 0);
        Clear();
        Place(whole, {0, 0});
        Clear();
        Open(chest);
        EXPECT_EQ(Count("CoinBag") + Count("Bolt"), 1);
        Clear();
    }
}
