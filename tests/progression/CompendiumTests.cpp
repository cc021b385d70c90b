/*
 * Checks what the compendium remembers about items: which are discovered, which still hold a
 * reward and which were ever owned. Items arrive by being placed on the board, reported directly
 * or stored in the pantry, and the tests look at the events, the manager's answers and the version
 * number of the saved model.
 */
#include "items/Board.h"

#include "items/storage/StoredItemManager.h"
#include "progression/compendium/CompendiumManager.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace
{
class CompendiumTest : public Board
{
protected:
    static int IdOf(const char* name) { return Kind(name).uniqueId; }

    // Bound when the fixture is built, which works because the Board base is constructed first.
    CompendiumManager& compendium = *AppInterface::CompendiumManager;
};
}

TEST_F(CompendiumTest, DiscoveriesOfAChainHoldAReward)
{
    EXPECT_TRUE(compendium.IsItemUnlocked(9003)) << "every player knows the first item";
    std::vector<int> discovered;
    compendium.ItemDiscovered.Add(&compendium, [&](int itemID) { discovered.push_back(itemID); });

    const int tomato = IdOf("Tomato"), soup = IdOf("TomatoSoup");
    Place("Tomato", {0, 0});
    Place("Tomato", {1, 0});
    compendium.GainedItem(soup);
    compendium.GainedItem(123456);
    // The second tomato is no news and the unknown number is ignored, so two events remain, in the
    // order of discovery.
    EXPECT_THAT(discovered, ElementsAre(tomato, soup));
    EXPECT_TRUE(compendium.IsItemRewardClaimable(tomato));
    EXPECT_FALSE(compendium.IsItemRewardClaimable(soup)) << "it stands in no chain";

    compendium.ClaimUnlockReward(tomato);
    // Claiming uses up the reward only; the item stays discovered.
    EXPECT_FALSE(compendium.IsItemRewardClaimable(tomato));
    EXPECT_TRUE(compendium.IsItemUnlocked(tomato));
}

TEST_F(CompendiumTest, ManyDiscoveriesAreOneChange)
{
    const int egg = IdOf("Egg"), milk = IdOf("Milk");
    const int version = Model("Compendium")["ver"].ToValue<int>();
    compendium.BulkGainedItems({egg, milk, egg, 9003});
    EXPECT_TRUE(compendium.IsItemUnlocked(egg));
    EXPECT_TRUE(compendium.IsItemRewardClaimable(milk));
    // The repeated egg and the item known from the start add nothing. The version rises by two for
    // the whole batch, and a batch without news leaves it alone.
    EXPECT_EQ(Model("Compendium")["ver"].ToValue<int>(), version + 2);
    compendium.BulkGainedItems({egg, milk});
    EXPECT_EQ(Model("Compendium")["ver"].ToValue<int>(), version + 2);
}

TEST_F(CompendiumTest, ThePantryIsRemembered)
{
    const int egg = IdOf("Egg");
    EXPECT_FALSE(compendium.HasCollectedItem(egg));
    AppInterface::StoredItemManager->AddItemID(egg, 1);
    // Taking the egg out again shows that the answer comes from history and not from the present
    // stock.
    AppInterface::StoredItemManager->RemoveItemID(egg, 1);
    EXPECT_TRUE(compendium.HasCollectedItem(egg));
}
