/*
 * Plays the opening of the game in one long run of scripted taps and drags: merging, opening a
 * chest, clearing weeds, harvesting and reaching the second level. Each step is checked by
 * counting items on the board before and after it. At the end the town is written down as text,
 * the scene is loaded again and the text must be the same. The steps build on each other's
 * results, so their order matters.
 */
#include "Gallery.h"
#include "Logged.h"
#include "app/DrivenGame.h"
#include "engine/draw/Renderer.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

namespace
{
/// Somebody plays for the first time, with nothing but a pointer.
class FirstPlay : public testing::Test
{
protected:
    FirstPlay() { Renderer::Close(); } // nobody looks, and that is quicker

    // Looks the kind up by its prefab and counts by ID. The name must exist, since the result of
    // the lookup is used unchecked.
    static int Count(const std::string& kind)
    {
        return GameLevel::Current->Ground->GetCountOfItem(ItemFactory::GetPrefabBaseItemByName(kind)->uniqueId, true);
    }

    /// Drags one after the other to the second, until three have met.
    void Merge(const std::string& kind)
    {
        const int before = Count(kind);
        // Number 2 is the target and is left out. Once the count has changed, the remaining drags
        // are skipped, so no second merge begins. The first round for "Tomato" plays "drag
        // Tomato#1 Tomato#2".
        for (int number : {1, 3, 4, 5})
            if (Count(kind) == before)
                game.Play(fmt::format("drag {0}#{1} {0}#2\nwait 1", kind, number));
        EXPECT_EQ(Count(kind), before - 3) << kind;
    }

    /// The first tap shows the price.
    void ClearWeeds()
    {
        const int before = Count("Weeds");
        // The second tap does the clearing, and the longer wait lets it finish before the weeds
        // are counted again.
        game.Play("tap Weeds\nwait 0.2\ntap Weeds\nwait 2.5");
        EXPECT_EQ(Count("Weeds"), before - 1);
    }

    /// All that must be there again.
    static std::string Town()
    {
        // Text, not separate values, so a mismatch shows the whole town. Item IDs are part of it,
        // so an item that came back under another ID would count as a difference.
        std::string town =
            fmt::format("level {}, {} gold, {} energy, {} cells\n", AppInterface::PlayerLevelManager->CurrentLevel(),
                        AppInterface::CurrencyManager->goldAmount(), AppInterface::EnergyManager->CurrentEnergy(),
                        GameLevel::Current->Ground->ReachableNodes().size());
        for (const auto& [id, item] : GameLevel::Current->Ground->ItemInstances())
            town +=
                fmt::format("{} {} at {} {}\n", id, item->displayName, item->GetGridPoint().x, item->GetGridPoint().y);
        return town;
    }

    DrivenGame game;
    const Logged logged;
};
}

TEST_F(FirstPlay, MergesClearsOpensHarvestsAndFindsItAllAgain)
{
    Gallery::EnterTown(game);

    Merge("TomatoSprout");
    Merge("Tomato");
    EXPECT_EQ(Count("TomatoBasket"), 1);

    const int chests = Count("WoodenChest");
    game.Play("tap WoodenChest\nwait 2");
    EXPECT_EQ(Count("WoodenChest"), chests - 1);
    EXPECT_GE(Count("Spoon"), 2);

    ClearWeeds();
    ClearWeeds();
    Merge("TomatoSprout");

    game.Play("tap TomatoPatch\nwait 1\ntap Buttons/Pay\nwait 2");
    const int tomatoes = Count("Tomato");
    game.Play("tap Greenhouse\nwait 1");
    EXPECT_GT(Count("Tomato"), tomatoes);

    AppInterface::PlayerLevelManager->GainExp(4); // what the first soup would have earned
    // Ends with the second level or when no weeds are in reach. The expectation after the loop
    // tells the two apart.
    while (Count("Weeds") > 0 && AppInterface::PlayerLevelManager->CurrentLevel() == 1)
    {
        game.Play("look Weeds\nwait 1"); // the view has gone to the new land
        ClearWeeds();
    }
    EXPECT_EQ(AppInterface::PlayerLevelManager->CurrentLevel(), 2);
    game.Play("wait 2\ntap Hooray!\nwait 3");

    const std::string town = Town();
    // Loading this scene makes the game build the town anew, and what it builds must match the
    // text taken before.
    game.Play("scene PersistentScene\nwait 3");
    EXPECT_EQ(Town(), town);
    EXPECT_EQ(logged.Count(), 0) << logged.Text();
}
