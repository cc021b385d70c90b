/*
 * Plays the whole game through simulated taps and key presses and checks pets, the daily chest,
 * trophies, the collection window and the reputation bar. The fixture enters the town once per
 * test, and each test then alternates between an action and a wait, because windows, movement and
 * animations only advance while game time passes. Results are read from the ground, the open
 * windows and the managers in AppInterface, which are shared state. Some tests load the scene
 * again to prove that a change was kept.
 */
#include "Gallery.h"
#include "app/DrivenGame.h"
#include "engine/draw/Artist.h"
#include "engine/platform/Screen.h"
#include "engine/scene/SceneSearch.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frame/AppInterface.h"
#include "frame/save/PersistenceManager.h"
#include "frame/util/Utilities.h"
#include "hud/GameOverlayHudMenu.h"
#include "items/kinds/Consumable.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/storage/StoredItemManager.h"
#include "progression/ProgressionWindows.h"
#include "progression/chests/DailyLogInManager.h"
#include "progression/chests/DailyLogInWorldViewScript.h"
#include "progression/compendium/CompendiumMenu.h"
#include "progression/pets/PetInstance.h"
#include "progression/pets/PetManager.h"
#include "progression/pets/PetParams.h"
#include "progression/pets/PetViewModel.h"
#include "progression/reputation/Reputation.h"
#include "progression/reputation/ReputationManager.h"
#include "progression/reputation/ReputationProgressView.h"
#include "progression/reputation/ReputationProgressViewModel.h"
#include "progression/stats/MutableValueStat.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/TabbedView.h"
#include "world/CameraManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/land/TapToClear.h"

#include <gtest/gtest.h>

namespace
{
/// The shipped town, played with taps.
class CollectionTown : public testing::Test
{
protected:
    CollectionTown() { Gallery::EnterTown(game); }

    // The helpers dereference what they look up, so they may be used only with item names that
    // exist and while a level is loaded.
    static BaseItemScript& Kind(const std::string& name) { return *ItemFactory::GetPrefabBaseItemByName(name); }
    static GroundManager& Ground() { return *GameLevel::Current->Ground; }
    static int Count(const std::string& name) { return Ground().GetCountOfItem(Kind(name).uniqueId); }
    static bool IsOpen(const char* window) { return AppInterface::UIManager->GetMenuWithName(window); }

    // Brings the object into view, waits for the camera and taps a point slightly above its
    // origin. The screen position counts y from the opposite edge to Tap, hence the subtraction:
    // on a screen 1000 high, 300 becomes 700. The final wait gives the game time to react.
    void TapOn(const SceneObject& object)
    {
        CameraManager::instance->MoveCameraToLocation(object.Position());
        game.Wait(0.1f);
        const glm::vec2 pixel = TV::Utilities::GetScreenPosition(object.Position() + glm::vec3(0, 0.4f, 0));
        game.Tap({pixel.x, Screen::Size().y - pixel.y});
        game.Wait(0.5f);
    }

    DrivenGame game;
};
}

TEST_F(CollectionTown, APetGivesItsGiftIsFedAndGrows)
{
    AppInterface::PetManager->AddPet(*Kind("Cat").Find<PetParams>(), glm::vec3(22, 0, 25));
    // Two portions, one for each tap on Give below, are enough to bring the cat to level 2.
    AppInterface::StoredItemManager->AddItemID(Kind("Shrimp").uniqueId, 2);
    game.Wait(0.1f);
    PetInstance& cat = *GameLevel::Current->FindBelow<PetInstance>();

    // The same tap means three things in turn: it fetches the waiting gift, then selects the pet,
    // then opens the feeding window. The order of the checks follows from that.
    TapOn(cat.Object());
    EXPECT_EQ(Count("PetGift"), 1);
    TapOn(cat.Object());
    EXPECT_EQ(GameLevel::Current->SelectedPet.Get(), &cat);
    TapOn(cat.Object());
    ASSERT_TRUE(IsOpen("PetFeedWindow"));
    for (int i = 0; i < 2; ++i)
        game.Play("tap Give\nwait 0.3");

    EXPECT_EQ(cat.ViewModel()->Level(), 2);
    EXPECT_FALSE(IsOpen("PetFeedWindow"));
    EXPECT_TRUE(IsOpen("PetLevelUpWindow"));
    EXPECT_FALSE(cat.ViewModel()->IsSelected());

    // Loading the scene builds its objects anew, so the pet is searched for again instead of using
    // the old reference. The second model and the spent gift show that level and gift were saved.
    game.Play("scene PersistentScene\nwait 3");
    const PetInstance* again = GameLevel::Current->FindBelow<PetInstance>();
    ASSERT_TRUE(again);
    EXPECT_TRUE(again->models[1]->IsActive());
    EXPECT_FALSE(again->ViewModel()->HasDropsAvailable());
}

TEST_F(CollectionTown, FoodThatThePantryLacksLeadsToWhereItComesFrom)
{
    // No food is put into the pantry here, so Give cannot feed the cat and opens the window for
    // the missing item instead.
    AppInterface::PetManager->AddPet(*Kind("Cat").Find<PetParams>(), glm::vec3(22, 0, 25));
    ShowPetFeedingWindow(ObjectRef(AppInterface::PetManager->Pets().front()));
    game.Play("wait 0.5\ntap Give\nwait 0.5");
    EXPECT_TRUE(IsOpen("MissingItemWindow"));
}

TEST_F(CollectionTown, APetsNameIsTextWhateverThePlayerTypes)
{
    AppInterface::PetManager->AddPet(*Kind("Cat").Find<PetParams>(), glm::vec3(22, 0, 25));
    // If the tag were obeyed, the letters would be drawn at size 999. Taken as plain text it is
    // merely an odd name, and it must be stored unchanged.
    const std::string name = "<size=999>WWW";
    ShowPetFeedingWindow(ObjectRef(AppInterface::PetManager->Pets().front()));
    game.Play("wait 1\ntap Frame/Name\ntype " + name + "\nkey enter\nwait 0.1");
    ASSERT_EQ(AppInterface::PetManager->Pets().front()->Name(), name);

    game.Play("scene PersistentScene\nwait 3");
    GameLevel::Current->SetSelectedPet(GameLevel::Current->FindBelow<PetInstance>());
    ShowPetLevelUpWindow(ObjectRef(AppInterface::PetManager->Pets().front()));
    game.Wait(0.1f);
    int shown = 0;
    for (const Label* label : AppInterface::UIManager->Object().FindAllBelow<Label>(false))
        if (label->text.find("WWW") != std::string::npos)
        {
            // Measures the text as the label holds it, at size 20. A height under 100 shows that
            // the tag typed by the player had no effect.
            EXPECT_LT(Artist::Text(label->text, {.size = 20})->Height(), 100) << label->Object().GetScenePath();
            ++shown;
        }
    // Without this count the loop would also pass if no label showed the name at all.
    EXPECT_EQ(shown, 2);
}

TEST_F(CollectionTown, APetWalksThroughNoFogToTheOtherLawn)
{
    // Clears all the fog except one cloud, so that the pet has room to roam but still one covered
    // area that it must keep out of.
    for (TapToClear* cloud : Scene::FindAll<TapToClear>())
        if (cloud->Name() != "MillPond")
            cloud->DestroySelf();
    game.Wait(3);
    AppInterface::PetManager->AddPet(*Kind("Cat").Find<PetParams>(), {});
    game.Wait(0.1f);
    const SceneObject& cat = GameLevel::Current->FindBelow<PetInstance>()->Object();
    const glm::vec3 start = cat.Position();
    float farthest = 0;
    // 300 steps of 0.2 seconds follow the cat for a minute of game time, and its cell is checked
    // before each step.
    for (int i = 0; i < 300; ++i, game.Wait(0.2f))
    {
        ASSERT_FALSE(Ground().IsAreaCovered(GridUtil::ToGridPoint(cat.Position())));
        farthest = std::max(farthest, glm::distance(cat.Position(), start));
    }
    // A cat that never moved would avoid the fog as well, so it must have gone some way.
    EXPECT_GT(farthest, 1);
}

TEST_F(CollectionTown, TheDailyChestWaitsForRoomAndBeginsAnewAfterTheLastDay)
{
    DailyLogInManager& daily = *AppInterface::DailyLogInManager;
    const SceneObject& chest = GameLevel::Current->FindBelow<DailyLogInWorldViewScript>()->Object();
    // Skips far enough ahead for the next reward to become ready; the short wait lets the game
    // notice it.
    const auto fill = [&]
    {
        game.Skip(TimeSpan::FromHours(20));
        game.Wait(0.2f);
    };
    // Takes the first six rewards directly, so that the next one collected by tapping is that of
    // the last day.
    for (int day = 1; day <= 6; ++day)
        daily.CollectDayReward();
    game.Wait(0.2f);
    // No time has been skipped yet, so the tap only shows the window and hands out nothing.
    TapOn(chest);
    EXPECT_TRUE(IsOpen("DailyLogInWindow"));
    Gallery::CloseWindows(game);

    fill();
    TapOn(chest);
    ASSERT_EQ(Count("DailyChest"), 1);
    EXPECT_FALSE(daily.ReadyToCollect());
    // The town may already hold such chests, so the prize is judged by the difference.
    const int lastDaysBefore = Count("GoldenChest");
    const BaseItemScript& prize = *Ground().GetItemsWithId(Kind("DailyChest").uniqueId).front();
    EXPECT_NE(Ground().GetGroundType(prize.GetGridPoint() - glm::ivec2(0, 1)), GroundType::Restaurant)
        << "the guests would hide it";
    prize.Find<Consumable>()->DropRewards();
    EXPECT_EQ(Count("GoldenChest"), lastDaysBefore + 1);

    // Fills the ground with coins until AddItem finds no more room and returns null, which ends
    // the loop.
    while (Ground().AddItem(Kind("Coin").uniqueId))
        ;
    fill();
    TapOn(chest);
    // With no room for the chest the reward stays collectable instead of being lost. It is already
    // that of day 1, since the last day was taken before.
    EXPECT_TRUE(daily.ReadyToCollect());
    EXPECT_EQ(daily.GetRewardForToday(), daily.GetRewardForDay(1));
}

TEST_F(CollectionTown, EachTrophyIsCelebratedAndLeadsToTheNextUntilNoneIsLeft)
{
    // Puts the trophy on the ground, taps it through its item UI and dismisses the celebration,
    // which must have opened. Dismissing it is what leads on to the window of the next chain.
    const auto win = [&](const char* trophy)
    {
        BaseItemScript& item = *Ground().AddItem(Kind(trophy).uniqueId);
        game.Wait(0.1f);
        item.Find<BaseItemTappableUI>()->DidTapItemUi();
        game.Wait(0.5f);
        EXPECT_TRUE(IsOpen("TrophyUnlock"));
        game.Play("tap Done\nwait 0.5");
    };
    const auto starsOnHud = []
    {
        std::vector<bool> areShown;
        for (const SceneObject* view : ActiveGameOverlayHudMenu()->trophyViews)
            areShown.push_back(view->IsActiveInHierarchy());
        return areShown;
    };
    // "NextRibbon" stands for whatever leads to the next trophy: Ribbon at first, RibbonRosette
    // after the first trophy, and no item once the last is won.
    EXPECT_EQ(ItemFactory::GetRealItem(&Kind("NextRibbon")), &Kind("Ribbon"));
    win("RibbonTrophy");
    EXPECT_THAT(starsOnHud(), testing::ElementsAre(true, false));
    EXPECT_TRUE(IsOpen("TrophyChain"));
    EXPECT_EQ(ItemFactory::GetRealItem(&Kind("NextRibbon")), &Kind("RibbonRosette"));
    Gallery::CloseWindows(game);

    win("RibbonCrown");
    // Only the star of the highest trophy is lit, so the first goes out when the second appears.
    EXPECT_THAT(starsOnHud(), testing::ElementsAre(false, true));
    EXPECT_FALSE(IsOpen("TrophyChain"));
    EXPECT_EQ(ItemFactory::GetRealItem(&Kind("NextRibbon")), nullptr);

    Consumable& chest = *Ground().AddItem(Kind("PetGift").uniqueId)->Find<Consumable>();
    chest.SetItemsToDrop({&Kind("NextRibbon")});
    // The chest holds nothing but a placeholder that no longer resolves, and opening it must still
    // succeed.
    EXPECT_TRUE(chest.DropRewards());
}

TEST_F(CollectionTown, TapsLeadThroughTheCollectionAndBack)
{
    game.Play("tap Collection\nwait 0.5\ntap Tabs/Recipes\nwait 0.2\ntap ApplianceButton\nwait 0.2");
    const CompendiumMenu& window = *AppInterface::UIManager->GetMenuOfType<CompendiumMenu>();
    EXPECT_TRUE(window.recipesList->IsActiveInHierarchy());

    game.Play("tap Tabs/Ribbons\nwait 0.2\ntap TrophyCell\nwait 0.2");
    EXPECT_TRUE(window.itemView->IsActive());
    game.Play("tap Back\nwait 0.2");
    // Back returns to the tab from which the item was opened, not to the first one.
    EXPECT_EQ(window.itemCraftingTabView->CurrentTab(), CompendiumMenu::RibbonsTab);
    // Escape closes the item's page just as Back does.
    game.Play("tap TrophyCell\nwait 0.2\nkey escape\nwait 0.2");
    EXPECT_FALSE(window.itemView->IsActive());
    game.Play("tap NextTrophy\nwait 0.5");
    EXPECT_TRUE(IsOpen("TrophyChain"));
}

TEST_F(CollectionTown, AGoodNameIsShownOnceNoWindowIsInTheWay)
{
    const ReputationProgressView& bar = *Scene::FindFirst<ReputationProgressView>();
    const ReputationProgressViewModel& shown = *AppInterface::ReputationManager->viewModels.front();
    const Reputation& cove = *AppInterface::ReputationManager->reputations.front();
    ShowDailyLogInWindow();
    cove.reputationStat->SetMutableValue(65); // half way from the second title to the third
    game.Wait(1);
    // While a window covers the town the bar must not count the new value as seen, or the player
    // would miss the change.
    EXPECT_EQ(shown.lastSeenStatValue, 0);

    Gallery::CloseWindows(game);
    // Right after closing, the bar still shows the old title. It needs a few seconds to run up to
    // the new one, so the second check comes after a longer wait.
    EXPECT_EQ(bar.fillLabel->text, cove.reputationTitles[0]->data);
    game.Wait(5);
    EXPECT_EQ(bar.fillLabel->text, cove.reputationTitles[1]->data);
    EXPECT_FLOAT_EQ(bar.fillImage->fillAmount, 0.5f);
}
