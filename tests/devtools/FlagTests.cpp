/*
 * Checks that the developers' switches bend the rules of the game: fast mode, the guarantee of
 * rare rewards and the test mode for ads. Most tests set up a state in which the usual rule would
 * show, turn the switch through Press or straight at the script, and look at the outcome. One test
 * stands apart and makes sure that players get no such menu.
 */
#include "DeveloperTown.h"
#include "devtools/BoardCheats.h"
#include "devtools/testmenu/TestMenu.h"
#include "items/kinds/Consumable.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "params/IParameterManager.h"
#include "params/records/RecipeInfo.h"
#include "progression/competition/CreativeCookingManager.h"
#include "store/Reward.h"
#include "store/ads/GormRewardedAds.h"
#include "store/ads/PracticeVideos.h"

namespace
{
class Flags : public DeveloperTown
{
protected:
    static PryxParameters::RecipeInfo Soup()
    {
        return *AppInterface::ParameterManager->GetParameter<PryxParameters::RecipeInfo>("TomatoSoup");
    }
    static void Store(const std::string& name, int count)
    {
        AppInterface::StoredItemManager->AddItemID(Kind(name).uniqueId, count);
    }
};
}

// Runs on KeptTown itself, as the constructor of DeveloperTown would start a game for developers.
// Says has to answer false while there is no Instance to ask.
TEST_F(KeptTown, PlayersHaveNoDeveloperMenu)
{
    Found();
    game->Play("key f1");
    EXPECT_FALSE(DebugMenuScript::Instance);
    EXPECT_FALSE(DebugMenuScript::Says(&DebugMenuScript::IsFastMode));
    const DefaultMenu* testMenu = ShowTestMenu();
    game->Wait(0.5f);
    EXPECT_THAT(testMenu->Object().FindChild("Area")->Children(), testing::IsEmpty());
}

TEST_F(Flags, FastModeMergesOnceASecondWhatCanBeTouched)
{
    const int fogged = GameLevel::Current->Ground->GetCountOfItem(Kind("Tree").uniqueId);
    // Fills up to five twigs, counting those already on the board.
    for (int i = OnBoard("Twig"); i < 5; ++i)
        BoardCheats::_CreateItem(Kind("Twig"));
    Press("Progress/Toggle Fast Mode");
    EXPECT_TRUE(Menu().fastModeObject->IsActive());
    // With the 0.1 seconds that Press waits, 0.8 have passed here, too few for a merge. Another
    // 0.4 make 1.2, and one merge has taken three of the five twigs, which leaves 2.
    game->Wait(0.7f);
    EXPECT_EQ(OnBoard("Twig"), 5);
    game->Wait(0.4f);
    EXPECT_EQ(OnBoard("Twig"), 2);
    EXPECT_GE(GameLevel::Current->Ground->GetCountOfItem(Kind("Tree").uniqueId), fogged);

    Press("Progress/Toggle Fast Mode");
    // The third twig makes a merge possible again. That all three are still there after two
    // seconds shows that the mode is off.
    BoardCheats::_CreateItem(Kind("Twig"));
    game->Wait(2);
    EXPECT_EQ(OnBoard("Twig"), 3);
}

TEST_F(Flags, InFastModeNothingTakesTime)
{
    ApplianceScript& skillet = *BoardCheats::_CreateItem(Kind("Skillet"))->Find<ApplianceScript>();
    Consumable& boulder = *BoardCheats::_CreateItem(Kind("Boulder"))->Find<Consumable>();
    for (const char* ingredient : {"Tomato", "Carrot", "Milk"})
        Store(ingredient, 9);
    game->Wait(0.5f);
    Menu().ToggleFastMode();

    // With a single use the boulder would be gone after one tap anyway, and the test would prove
    // nothing.
    ASSERT_GT(boulder.numberOfUses, 1);
    // Taken before the tap, because the boulder itself can't be asked any more once it is gone.
    // The Ref then turns false.
    const Ref<BaseItemScript> rock = boulder.BaseItem();
    boulder.DidTapItemUi();
    skillet.TryToCraft(Soup());
    game->Wait(0.1f);
    EXPECT_FALSE(rock);
    EXPECT_TRUE(skillet.IsCookingReady());

    auto& contest = *AppInterface::CreativeCookingManager;
    contest.SetIsUnlocked(true);
    // The order counts: the categories belong to the selected dish, and an ingredient goes with
    // the category selected just before it. No time passes between CookDish and the check, so the
    // dish has to be ready at once.
    const auto dish = contest.CurrentCompetitionDishes().front();
    contest.SelectDish(dish);
    contest.SelectCategory(contest.SelectedDishIngredientCategories()[0]);
    contest.SelectIngredient(Kind("Carrot"));
    contest.SelectCategory(contest.SelectedDishIngredientCategories()[1]);
    contest.SelectIngredient(Kind("Milk"));
    contest.CookDish(*dish);
    EXPECT_TRUE(dish->ShowReadyButton());
}

TEST_F(Flags, InFastModeAPriceCanBeHadForAClick)
{
    game->Wait(2);
    // Play throws if it can't carry out a tap, which here shows that the button isn't on offer
    // without fast mode.
    EXPECT_THROW(game->Play("tap Wish/Gimme"), std::exception);
    Menu().ToggleFastMode();
    game->Play("wait 0.1\ntap Wish/Gimme");
    EXPECT_EQ(InPantry("TomatoSoup"), 1);
}

TEST_F(Flags, TheGuaranteeMakesEveryRewardRare)
{
    Press("Gimme/Recipes/Toggle Rare Reward Guarantee");
    // One rare reward could be luck, twenty in a row hardly. The flag starts as false each time,
    // so a true must come from the call.
    for (int roll = 0; roll < 20; ++roll)
    {
        bool isRare = false;
        RecipeInfoExt::GenerateRecipeReward(Soup(), isRare, false);
        EXPECT_TRUE(isRare);
    }
}

TEST_F(Flags, InAdTestModeVideosKnowNoLimit)
{
    // With one reward an hour, the first video uses up the limit. The eight seconds let it play to
    // its end but are far from giving a new hour, so only the test mode can open the placement
    // again.
    Scene::FindFirst<PracticeVideos>()->rewardsPerHour = 1;
    GormRewardedAds::ShowRewardedVideo(GormRewardedAds::PlacementEnergy);
    game->Wait(8);
    EXPECT_FALSE(GormRewardedAds::IsRewardedVideoPlacementAvailable(GormRewardedAds::PlacementEnergy));
    Press("Misc/Practice Ads/ENABLE AD TEST MODE");
    EXPECT_TRUE(GormRewardedAds::IsRewardedVideoPlacementAvailable(GormRewardedAds::PlacementEnergy));
}
