/*
 * Checks how the builder, the cooks and the food trucks behave when they are tapped, dragged or
 * interrupted while time runs. A test places things, hires a worker, moves the clock with Pass()
 * or Wait() and then compares the board, the pantry, the log or the windows. Foreman and Gorm are
 * also reached through Instance(), so one must have been hired before, for example, Target() is
 * asked. Return() takes the level through a journey and back, and what is left on the board is
 * then counted afresh.
 */
#include "engine/content/Content.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "frame/levels/SceneManifest.h"
#include "hud/overlays/UIScript.h"
#include "items/kinds/Consumable.h"
#include "items/kinds/Repairable.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/Kitchen.h"
#include "kitchen/appliances/ApplianceRecipe.h"
#include "kitchen/workers/Gorm.h"
#include "kitchen/workers/builder/Foreman.h"
#include "kitchen/workers/builder/ForemanViewModel.h"
#include "kitchen/workers/trucks/FoodTruckLineup.h"
#include "kitchen/workers/trucks/FoodTruck_Index.h"
#include "progression/compendium/CompendiumManager.h"
#include "ui/binding/GenericView.h"
#include "ui/menus/UIManager.h"
#include "ui/windows/QuestionWindow.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

namespace
{
class Workers : public Kitchen
{
protected:
    // The prefab has to carry a T, as the result of Find() is used unchecked. The tenth of a
    // second lets the worker start up before a test speaks to it.
    template<class T>
    T& Hire(const std::string& name, glm::ivec2 cell)
    {
        T& worker = *Place(name, cell).Find<T>();
        Pass(0.1f);
        return worker;
    }
    static std::string Target()
    {
        const Repairable* next = Foreman::Instance()->NextItemToRepair();
        return next ? next->Name() : "none";
    }
    static std::string Offer(const SousGorm& cook)
    {
        return !cook.ReadyItem() ? "none" : (cook.ReadyItemIsCooked() ? "serve " : "cook ") + cook.ReadyItem()->Name();
    }
    // An offer must be ready, so that the tap leads to a question. The pause lets its window open
    // before the yes button is looked up.
    void Give(SousGorm& cook)
    {
        cook.DidTapItemUi();
        Pass(0.1f);
        AppInterface::UIManager->GetMenuOfType<QuestionWindow>()->yesButton->Click();
    }
    static void StartClearing(BaseItemScript& obstacle)
    {
        obstacle.Find<Consumable>()->DidTapItemUi(); // shows the price
        obstacle.Find<Consumable>()->DidTapItemUi();
    }
};
}

// ---- The builder

TEST_F(Workers, TheBuilderWaitsForATaskThatThePlayerHasNotComeAcross)
{
    Place("BrokenOven", {5, 5});
    Foreman& marn = Hire<Foreman>("Foreman", {0, 0});
    EXPECT_EQ(Target(), "none");
    // Hiring alone finds no target, since the oven isn't known yet. With true as the second
    // argument the builder takes it on all the same, and he moves from (0, 0) to two cells beside
    // it.
    marn.UpdateNextRepairable(false, true);
    EXPECT_EQ(Target(), "BrokenOven");
    EXPECT_EQ(marn.BaseItem()->GetGridPoint(), glm::ivec2(7, 5));

    // BrokenStall is now known but none stands on the board, so it is passed over and the target
    // stays.
    AppInterface::CompendiumManager->GainedItem(Kind("BrokenStall").uniqueId);
    marn.UpdateNextRepairable(false, false);
    EXPECT_EQ(Target(), "BrokenOven") << "what is known and gone has been repaired";
}

TEST_F(Workers, TheBuilderRepairsInOrderForAMealAndPaysForIt)
{
    Place("BrokenStall", {0, 5});
    Repairable& oven = *Place("BrokenOven", {5, 5}).Find<Repairable>();
    Place("BrokenTruck", {5, 1});
    Foreman& marn = Hire<Foreman>("Foreman", {0, 0});
    Store("Pancakes", 2);
    // The stall comes first, so a tap on the oven takes none of the Pancakes.
    oven.DidTapItemUi();
    EXPECT_EQ(Stored("Pancakes"), 2);

    const int gold = AppInterface::CurrencyManager->goldAmount();
    Store("TomatoSoup", 2);
    // The builder and the stall are both tapped, yet the repair may take only one soup: 2 becomes
    // 1.
    marn.DidTapItemUi();
    At({0, 5})->Find<Repairable>()->DidTapItemUi();
    Pass(8);
    EXPECT_EQ(Stored("TomatoSoup"), 1);
    EXPECT_EQ(Count("Stall"), 1);
    EXPECT_THAT(AppInterface::CurrencyManager->goldAmount() - gold, testing::AllOf(testing::Ge(24), testing::Le(36)));
    EXPECT_FALSE(AppInterface::UIManager->AnyNonOverlayWindowOpen());
    EXPECT_EQ(Target(), "BrokenOven");

    // The oven has a timer, which ends long after the builder's scene.
    marn.DidTapItemUi();
    Pass(8);
    Wait(60);
    // The tap before started the repair; this one comes after the timer has run out, and only then
    // is the Oven counted.
    marn.DidTapItemUi();
    EXPECT_EQ(Count("Oven"), 1);
    EXPECT_EQ(Target(), "BrokenTruck");
    EXPECT_EQ(logged.Text(), "");
}

TEST_F(Workers, AViewCanTellHowFarTheBuilderIsAndWhereHisMealIsCooked)
{
    Install("Skillet", {7, 7});
    Place("BrokenStall", {0, 5});
    Hire<Foreman>("Foreman", {0, 0});
    SceneObject& view = Author(R"({ "components": [{ "GenericView": { "property": "manual ForemanViewModel" } }],
        "children": {
          "Task": { "components": [{ "GenericView": { "property": "parent ForemanViewModel.CurrentGroupProgress" } }],
            "children": { "Text": { "components": ["Label",
              { "TextView": { "properties": ["parent Progress.position"] } }] } } },
          "Place": { "components": [{ "GenericView": { "property": "parent ForemanViewModel.CurrentOrderStatusInfo" } }],
            "children": { "Text": { "components": ["Label",
              { "TextView": { "properties": ["parent OrderStatusInfo.applianceLevel"] } }] } } } } })");
    view.Find<GenericView>()->SetManualTarget(ObjectRef(Foreman::ViewModel()));
    Pass(0.1f);
    EXPECT_EQ(view.FindChild("Task")->FindBelow<Label>()->text, "1");
    // applianceLevel is the name of the level where the stove stands, not its rank.
    EXPECT_EQ(view.FindChild("Place")->FindBelow<Label>()->text, "Home");
}

TEST_F(Workers, TheBuildersWindowFindsAFreeStoveWhileMoreIsNeeded)
{
    ApplianceScript& first = Install("Skillet", {7, 7});
    ApplianceScript& second = Install("Skillet", {7, 5});
    Place("BrokenOven", {5, 2}); // for two stacks of pancakes
    Hire<Foreman>("Foreman", {0, 0}).UpdateNextRepairable(false, true);
    const auto shown = []
    {
        Foreman::ViewModel()->Refresh();
        return Foreman::ViewModel()->CurrentRecipe->Appliance.Get();
    };
    // One stack on the first stove leaves one of two to be made, so the free second stove is
    // shown. With one more stored, 1 + 1 covers the need and the window turns to the stove that is
    // cooking.
    Cook(first, "Pancakes");
    EXPECT_EQ(shown(), &second);
    Store("Pancakes");
    EXPECT_EQ(shown(), &first) << "that one makes it two";
}

TEST_F(Workers, ARepairThatAJourneyCutsShortStaysPaidAndLocksNothing)
{
    Place("BrokenStall", {0, 5});
    Foreman& marn = Hire<Foreman>("Foreman", {0, 0});
    Store("TomatoSoup");
    marn.DidTapItemUi();
    // One second falls within the scene, for which the test of repairs in order allows eight. The
    // journey must complete the repair, not drop it.
    Pass(1);
    Return();
    Pass(2);
    EXPECT_FALSE(AppInterface::UIManager->AnyNonOverlayWindowOpen());
    EXPECT_EQ(Count("Stall"), 1);
}

TEST_F(Workers, SkippingToATaskRepairsWhatComesBeforeItOnce)
{
    Place("BrokenStall", {0, 5});
    Place("BrokenOven", {5, 5});
    // Skipping carries out the tasks before the named one but not that one itself, so BrokenOven
    // stays to be done.
    Hire<Foreman>("Foreman", {0, 0}).DEBUG_SkipToTask(*ForemanTasks::Find("BrokenOven"));
    EXPECT_EQ(Count("Stall"), 1);
    EXPECT_EQ(Target(), "BrokenOven");
}

// ---- The cooks

TEST_F(Workers, TheAssistantOffersWhatIsStoredBeforeWhatCouldBeCooked)
{
    SousGorm& helper = Hire<SousGorm>("PieHelper", {7, 7});
    // Two Crab alone make nothing; Butter completes CrabFeast. Pie and MilkTea then bring up
    // FeastPie although CrabFeast could still be cooked, and a stored CrabFeast goes before both.
    Store("Crab", 2);
    EXPECT_EQ(Offer(helper), "none");
    Store("Butter");
    EXPECT_EQ(Offer(helper), "cook CrabFeast");
    Store("Pie");
    Store("MilkTea");
    EXPECT_EQ(Offer(helper), "cook FeastPie");
    Store("CrabFeast");
    EXPECT_EQ(Offer(helper), "serve CrabFeast");
    EXPECT_FALSE(helper.CanInteract());
    Install("PieTruck");
    EXPECT_TRUE(helper.CanInteract());
}

TEST_F(Workers, ASignatureDishThatTheBuilderEatsRaisesTheTruck)
{
    ApplianceScript& truck = Install("PieTruck");
    const FoodTruck_Index& model = *truck.FindBelow<FoodTruck_Index>();
    EXPECT_EQ(model.Topper->Name(), "Pie");
    Hire<Foreman>("Foreman", {7, 0});
    SousGorm& helper = Hire<SousGorm>("PieHelper", {7, 7});
    AppInterface::CompendiumManager->GainedItem(Kind("CrabFeast").uniqueId);
    Store("CrabFeast", 2);

    Give(helper);
    // A tap while the first dish is being eaten must not spend the second: of 2 stored, 1 is left
    // after seven seconds.
    helper.DidTapItemUi();
    Pass(7);
    EXPECT_EQ(Stored("CrabFeast"), 1);
    EXPECT_TRUE(helper.BaseItem()->UI()->CostUIInstance()) << "the second one is on offer";
    Give(helper);
    Pass(7);
    EXPECT_EQ(truck.ApplianceLevel(), 2);
    EXPECT_EQ(model.Topper->Name(), "Cake");
}

TEST_F(Workers, TheCookFinishesOneThingAtOnceWhenHeIsCalledAwayOrThePlayerLeaves)
{
    Hire<Gorm>("Gorm", {0, 0});
    BaseItemScript &first = Place("Weeds", {7, 7}), &second = Place("Weeds", {0, 7}), &third = Place("Weeds", {7, 0});
    StartClearing(first);
    EXPECT_EQ(Count("Weeds"), 3);
    // Calling him to the second weeds finishes the first before any time passes: 3 becomes 2. The
    // second is then done within a second, and he ends on the cell it freed.
    StartClearing(second);
    EXPECT_EQ(Count("Weeds"), 2);
    Pass(1);
    EXPECT_EQ(Count("Weeds"), 1);
    EXPECT_EQ(Gorm::Instance()->BaseItem()->GetGridPoint(), glm::ivec2(0, 7));

    StartClearing(third);
    Return();
    EXPECT_EQ(Count("Weeds"), 0);
}

TEST_F(Workers, TheCookStaysInTheHandThatHoldsHim)
{
    BaseItemScript& gorm = *Hire<Gorm>("Gorm", {0, 0}).BaseItem();
    StartClearing(Place("Weeds", {7, 7}));
    gorm.OnItemDragStart();
    gorm.OnItemDrag({3, 0, 3});
    // The clearing ends while he is held. It must neither take him out of the hand nor put him on
    // (7, 7).
    Pass(1);
    gorm.OnItemDragStop();
    EXPECT_EQ(At({3, 3}), &gorm);
    EXPECT_FALSE(At({7, 7})) << "he still bars the freed cell";
}

TEST_F(Workers, TheCookStepsUpToThePanUnlessHeIsThereAlready)
{
    const BaseItemScript& gorm = *Hire<Gorm>("Gorm", {1, 1}).BaseItem();
    // (1, 1) touches (0, 0) only at a corner, and that is near enough for him to stay.
    Cook(Install("Skillet", {0, 0}), "TomatoSoup");
    EXPECT_EQ(gorm.GetGridPoint(), glm::ivec2(1, 1));
    Cook(Install("Skillet", {7, 7}), "TomatoSoup");
    EXPECT_THAT(gorm.GetGridPoint(), testing::AnyOf(glm::ivec2(6, 6), glm::ivec2(6, 7), glm::ivec2(7, 6)));
}

TEST_F(Workers, NobodyComesToRestWhereSomethingWouldBeHidden)
{
    BaseItemScript& gorm = *Hire<Gorm>("Gorm", {0, 0}).BaseItem();
    const BaseItemScript& skillet = Place("Skillet", {4, 4});
    Place("CustomerGranny", {6, 2});
    // With the twigs, no cell around the skillet will do: (4, 3) would hide the skillet and (3, 3)
    // a twig, (5, 3) to (5, 5) are too near the guest's column, and the twigs fill the other
    // three. He has to stand farther off.
    for (const glm::ivec2 cell : {glm::ivec2(3, 4), {3, 5}, {4, 5}})
        Place("Twig", cell);
    const auto expectToHideNothing = [&](const char* when)
    {
        // The cell with the next higher y lies behind him. The guest is judged by column alone: x
        // = 4 is 2 away and passes, x = 5 is 1 away and fails.
        const glm::ivec2 cell = gorm.GetGridPoint();
        EXPECT_FALSE(At(cell + glm::ivec2(0, 1))) << when;
        EXPECT_GT(std::abs(cell.x - 6), 1) << when << " he stood beside the guest";
    };
    gorm.SetGridPoint(*Gorm::Instance()->CellToWorkOn(skillet), true);
    expectToHideNothing("at work");
    Drop(gorm, {4, 3});
    expectToHideNothing("put down before the pan");
    Drop(Place("Pebble", {0, 7}), gorm.GetGridPoint() + glm::ivec2(0, 1));
    expectToHideNothing("with something put down behind him");
}

TEST_F(Workers, TheCookWalksAtHisPaceButNeverLongerThanASecond)
{
    Gorm& gorm = Hire<Gorm>("Gorm", {0, 0});
    // The path begins with the cell he stands on, so 5 cells are 4 steps in 0.5 seconds, or 8 a
    // second. 20 cells are 19 steps and would take about 2.4 seconds, but are cut to 1.
    for (const auto& [cells, seconds] : {std::pair(1, 0.f), std::pair(5, 0.5f), std::pair(20, 1.f)})
    {
        std::vector<glm::ivec2> path;
        for (int i = 0; i < cells; ++i)
            path.emplace_back(i, 0);
        bool isThere = false;
        gorm.MoveAlongPath(path, [&] { isThere = true; });
        float walked = 0;
        // The limit of 3 seconds ends the loop if the callback never comes. Time is measured in
        // steps of 0.05, and the tolerance allows for two of them.
        for (; !isThere && walked < 3; walked += 0.05f)
            Pass(0.05f);
        EXPECT_NEAR(walked, seconds, 0.11) << cells;
        // The walk leaves his cell on the board as it was, so the next round begins at the same
        // place.
        EXPECT_EQ(gorm.BaseItem()->GetGridPoint(), glm::ivec2(0, 0));
    }
}

TEST_F(Workers, TheCookRisesOutOfTheGroundToWhereHeStood)
{
    Gorm& gorm = Hire<Gorm>("Gorm", {0, 0});
    const SceneObject& model = *gorm.BaseItem()->Renderer()->RenderQuadsContainer;
    // The height must be read before the intro, which sinks the model by more than 1 and brings it
    // back to this value.
    const float rest = model.LocalPosition().y;
    gorm.PlayIntroAnimation();
    Pass(0.3f);
    EXPECT_LT(model.LocalPosition().y, rest - 1);
    Pass(2);
    EXPECT_FLOAT_EQ(model.LocalPosition().y, rest);
}

TEST_F(Workers, ACookWhoArrivesFarFromHisTruckComesUpBesideIt)
{
    Install("FoodTruck", {1, 1});
    const auto arrive = [this](glm::ivec2 cell)
    {
        Gorm& gorm = Hire<Gorm>("Gorm", cell);
        gorm.PlayIntroAnimation();
        Pass(0.2f);
        return gorm.BaseItem()->GetGridPoint();
    };
    // (5, 1) is 4 away from the truck and he stays; (7, 7) is about 8.5 away, so he must come up
    // within 4.
    EXPECT_EQ(arrive({5, 1}), glm::ivec2(5, 1)) << "he is seen there";
    EXPECT_LE(glm::distance(glm::vec2(arrive({7, 7})), glm::vec2(1, 1)), 4);
}

// ---- The trucks

TEST_F(Workers, ATruckThatFindsNoRoadIsNamedAndStaysOneTruck)
{
    Install("FoodTruck");
    level->Object().Add<FoodTruckLineup>();
    Return(); // on a meadow
    // The lineup is added again after the return, so NotifyEnter() is called by hand to set it to
    // work. A truck without a road is named in the log once and kept.
    level->Object().Add<FoodTruckLineup>();
    level->NotifyEnter();
    EXPECT_EQ(logged.Count("Not enough room for all food trucks, starting with FoodTruck, in level Home!"), 1);
    EXPECT_EQ(Count("FoodTruck"), 1);
    Return();
    EXPECT_EQ(Count("FoodTruck"), 1);
}

TEST_F(Workers, ATruckThatWasSavedTwiceIsOneAfterTheNextJourney)
{
    Install("FoodTruck");
    Install("FoodTruck");
    // ASSERT stops the test if the setup failed: with a single truck from the start, the last
    // check would prove nothing.
    ASSERT_EQ(Count("FoodTruck"), 2);
    level->Object().Add<FoodTruckLineup>();
    Return();
    level->Object().Add<FoodTruckLineup>();
    level->NotifyEnter();
    EXPECT_EQ(Count("FoodTruck"), 1);
}

TEST_F(Workers, AMissingTruckTellsWhereItIsToBeFound)
{
    SceneObject& entry = Author(R"({ "components": [{ "GenericView": { "property": "manual ApplianceScript" } }],
        "children": { "Find": { "components": [
            { "ShowTruckFindPopupAction": { "applianceProperty": "parent ApplianceScript" } },
            { "Button": { "onClick": ["@. Activate"] } }] } } })");
    ApplianceScript& truck = *Kind("PieTruck").Find<ApplianceScript>();
    entry.Find<GenericView>()->SetManualTarget(&truck);
    // The field is set on the kind itself, not on a truck on the board. It is read at the click,
    // so one entry serves for both answers.
    const auto answer = [&](SceneManifestEntry* place)
    {
        truck.foundInExpedition = place;
        entry.FindBelow<Button>()->Click();
        return LastAlert();
    };
    EXPECT_EQ(answer(&Content::Asset<SceneManifestEntry>("Levels/Expedition1")), "Find in Crab Cove!");
    EXPECT_EQ(answer(nullptr), "Keep exploring to find this truck!");
}
