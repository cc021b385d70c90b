/*
 * Drives the developers' menus as a user would and checks what they show and do: the trail of
 * pages, the item picker, the stacked test menus and the tree. Play taps by the texts on the
 * screen, while Press, Pick and Search go straight to the objects. The picker keeps the command
 * that opened it, so the same Pick has another effect after another Press. Sorting and layout are
 * checked without a game, and the truck in a scene of its own.
 */
#include "DeveloperTown.h"
#include "devtools/pages/DebugPages.h"
#include "devtools/pages/NumericOrder.h"
#include "devtools/picker/DebugMenuItemList.h"
#include "devtools/testmenu/TestMenu.h"
#include "devtools/tree/DebugMenuButton.h"
#include "devtools/tree/DebugMenuItem.h"
#include "engine/scene/SceneSearch.h"
#include "engine/ui/TextField.h"
#include "items/info/CraftingItemView.h"
#include "items/rewards/MergeBonusManager.h"
#include "kitchen/customers/NPCTrader.h"
#include "kitchen/workers/trucks/FoodTruck_Index.h"
#include "progression/pets/PetManager.h"
#include "world/travel/LevelUnlockManager.h"

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

namespace
{
class DeveloperMenus : public DeveloperTown
{
protected:
    static Names Cells()
    {
        Names kinds;
        for (const CraftingItemView* cell : Menu().itemList->Object().FindAllBelow<CraftingItemView>(false))
            kinds.push_back(cell->item->Name());
        return kinds;
    }
    static void Pick(const std::string& kind)
    {
        // The cell is found by its name, such as "BoltPick", so the kind has to be in the list at
        // this moment. The click goes to the cell directly and doesn't depend on where it is
        // scrolled to.
        Menu().itemList->itemViewParent->FindChild(kind + "Pick")->Find<CraftingItemView>()->ButtonClicked();
    }
    void Search(const std::string& text)
    {
        Menu().itemList->inputField->SetText(text);
        // Brings the list up to date at once, so that Cells can be read without waiting for a
        // frame.
        Menu().itemList->UpdateUI();
    }
};
}

TEST_F(DeveloperMenus, TheTrailLeadsBack)
{
    // The toggle acts without opening a page, so it leaves no entry in the trail. A tap on an
    // entry drops what comes after it: five names become three.
    game->Play("key f1\ntap Progress\ntap \"Toggle Fast Mode\"\ntap \"Creative Cooking\"\ntap Points");
    EXPECT_THAT(Trail(), ElementsAre("DEV", "DEBUG", "Progress", "Creative Cooking", "Points"));
    game->Play("tap Progress");
    EXPECT_THAT(Trail(), ElementsAre("DEV", "DEBUG", "Progress"));
    // Found by its place, the ninth on the Progress page. A button added before it moves the
    // index.
    const PageButton& toggle = *Buttons()[8];
    EXPECT_EQ(toggle.buttonImage->color, toggle.buttonToggledOnColor);

    game->Play("tap DEBUG\ntap Gimme\ntap Items");
    EXPECT_TRUE(Menu().itemList->Object().IsActive());
    game->Play("tap DEV");
    EXPECT_THAT(Trail(), ElementsAre("DEV"));
    EXPECT_THAT(Page(), testing::IsEmpty());
    EXPECT_FALSE(Menu().itemList->Object().IsActive());
}

TEST_F(DeveloperMenus, LongListsComeInPagesOfSixty)
{
    // A last page with a single entry is titled "121", not "121-121", and an empty list has no
    // page at all.
    const std::pair<std::size_t, Names> cases[] = {
        {0, {}}, {60, {"1-60"}}, {121, {"1-60", "61-120", "121"}}, {125, {"1-60", "61-120", "121-125"}}};
    for (const auto& [count, titles] : cases)
    {
        Menu().debugMenu->ShowDebugMenuPage({"Quests", DebugPages(Menu()).InPages(DebugPages::Entries(count))});
        EXPECT_EQ(Page(), titles);
    }
}

TEST(QuestOrder, NumbersFirstThenTheAlphabet)
{
    std::vector<std::string> names{"Zest", "10_Pie", "--5", "apple", "9_Soup", "9.5", "-1b", "1e3", ""};
    std::ranges::stable_sort(names, [](auto& a, auto& b) { return CompareNumerically(a, b) < 0; });
    // Only the leading whole number counts: "1e3" is 1 and comes before 9. "9_Soup" and "9.5"
    // stand as they did in the input. Names without a number follow, the empty one first, and
    // capitals don't matter, or "Zest" would precede "apple".
    EXPECT_THAT(names, ElementsAre("-1b", "1e3", "9_Soup", "9.5", "10_Pie", "", "--5", "apple", "Zest"));
}

TEST_F(DeveloperMenus, ThePickerFiltersByCategoryAndSearch)
{
    Press("Gimme/Items");
    EXPECT_THAT(Cells(), testing::IsEmpty());
    // Several of the outsiders are close relatives, such as Tomato for TomatoSoup or BrokenStall
    // and Stall, so that a category drawn too wide is noticed.
    const char* const cases[][3] = {// category, in it, not in it
                                    {"Ingredients", "Bread", "Skillet"},      {"Harvestables", "Tomato", "Bread"},
                                    {"Food", "TomatoSoup", "Tomato"},         {"Trucks", "Skillet", "Tomato"},
                                    {"Ribbons", "Ribbon", "Fountain"},        {"Decorations", "Fountain", "Ribbon"},
                                    {"NPCs", "CustomerGranny", "Gorm"},       {"Repairables", "BrokenStall", "Stall"},
                                    {"Clearables", "Boulder", "WoodenChest"}, {"Others", "Gorm", "Boulder"}};
    for (const auto& [category, inside, outside] : cases)
    {
        // None clears the choice of the round before, so that each category is judged alone.
        game->Play(fmt::format("tap None\ntap Categories/{}", category));
        EXPECT_THAT(Cells(), testing::AllOf(Contains(inside), Not(Contains(outside)))) << category;
    }

    game->Play("tap All");
    EXPECT_EQ(Cells().size(), ItemFactory::AllItemPrefabs().size());
    // The text doesn't occur in "CustomerBeard", so the search has to look at more than the name
    // of the kind.
    Search("OLOF");
    EXPECT_THAT(Cells(), ElementsAre("CustomerBeard"));
    Search(std::to_string(Kind("Bolt").uniqueId));
    EXPECT_THAT(Cells(), ElementsAre("Bolt"));
    Search("-1");
    EXPECT_THAT(Cells(), testing::IsEmpty());
}

TEST_F(DeveloperMenus, APickedItemBecomesWhatTheCommandSaid)
{
    const int bolts = OnBoard("Bolt");
    Press("Gimme/Items");
    // One command, two outcomes: the bolt lands on the board, while the cat joins the pets and
    // must not appear on the board.
    Pick("Bolt");
    Pick("Cat");
    EXPECT_EQ(OnBoard("Bolt"), bolts + 1);
    EXPECT_EQ(OnBoard("Cat"), 0);
    EXPECT_EQ(AppInterface::PetManager->Pets().size(), 1u);
    EXPECT_TRUE(Kind("Cat").IsDiscovered());

    Press("Gimme/Customer That Wants Item");
    Pick("Pizza");
    game->Wait(2);
    EXPECT_TRUE(NPCTrader::IsWanted(Kind("Pizza")));

    Press("Gimme/Merge Bonus +1");
    // A pick may leave the list of bonuses empty, so the kinds are tried in turn until one is
    // accepted. After that nothing more is picked, hence exactly one bonus.
    for (const auto& [id, kind] : ItemFactory::AllItemPrefabs())
        if (GameLevel::Current->MergeBonusManager->MergeBonusItems().empty())
            Pick(kind->Name());
    EXPECT_EQ(GameLevel::Current->MergeBonusManager->MergeBonusItems().size(), 1u);
}

TEST(TestMenuLayout, FitsAnyNumberOfEntries)
{
    // Two columns of 11 hold 22 entries, enough for the 20. No entries give no columns, and on a
    // tiny screen even 500 entries get just three.
    EXPECT_EQ(TestMenu::LayoutFor({800, 1200}, 20), (TestMenu::Layout{.columns = 2, .perColumn = 11, .fontSize = 16}));
    EXPECT_EQ(TestMenu::LayoutFor({800, 1200}, 1).columns, 1);
    EXPECT_EQ(TestMenu::LayoutFor({800, 1200}, 0).columns, 0);
    EXPECT_EQ(TestMenu::LayoutFor({48, 48}, 500).columns, 3);
}

TEST_F(DeveloperMenus, TestMenusStackAndFollowWhatTheyTell)
{
    const Logged errors(LogLevel::Error);
    Press("Test Menu");
    EXPECT_TRUE(Reads("Is Production: False"));
    EXPECT_TRUE(Reads("QS Offline"));
    game->Play("wait 0.5\ntap Localization\nwait 0.5\ntap Deutsch\nwait 0.1");
    EXPECT_TRUE(Reads("Current Locale: Deutsch"));
    EXPECT_TRUE(Reads("Hallo Welt!"));
    // Escape closes the menu on top, here the one with the greeting, and the next tap goes to the
    // menu beneath it.
    game->Play("key escape\nwait 0.5\ntap Parameters\nwait 0.5");
    EXPECT_FALSE(Reads("Hallo Welt!"));
    EXPECT_TRUE(Reads("Pet Cat"));
    EXPECT_EQ(errors.Text(), "");

    game->Play("key escape\nwait 0.5\ntap \"Crash Reporting\"\nwait 0.5\ntap InvokeThrowException");
    // The exception has to end up as one entry in the log and must not break off the game. The
    // check before it made sure that the count was still zero.
    EXPECT_EQ(errors.Count(), 1) << errors.Text();
}

TEST_F(DeveloperMenus, TheTreeUnfoldsActsAndFolds)
{
    const auto cells = [] { return Menu().Object().FindAllBelow<DebugMenuButton>().size(); };
    const SceneObject& quality = *Menu().Object().FindChild("Tree/Quality");
    const int gold = Gold();
    // The second tap on Button_Cheats folds it again, which is why the count below is back at the
    // five cells of the top line.
    game->Play("tap TreeTab\nwait 0.1\ntap Button_Cheats\ntap \"1000 Gold\"\ntap \"1000 Gold\"\ntap Button_Cheats");
    EXPECT_EQ(Gold(), gold + 2000);
    EXPECT_EQ(cells(), 5u);
    game->Play("tap Button_Device");
    // Lines are five cells wide: 5 at the top, 1 child and 4 fillers make 10.
    EXPECT_EQ(cells(), 10u) << "one child, and fillers to the end of its line";
    EXPECT_TRUE(quality.IsActive());

    // Folding at the root has to reach down to Quality, which the tap on Button_Device had
    // unfolded.
    DebugMenuItem& root = *Menu().Object().FindChild("Tree/Nodes")->Find<DebugMenuItem>();
    root.SetActive(true);
    root.SetActive(false);
    EXPECT_FALSE(quality.IsActive());

    game->Play("tap Button_Levels\ntap \"Frost Hollow\"\nwait 3");
    EXPECT_EQ(GameLevel::Current->LevelIdentifier(), "Expedition2");
    // The menu travels to the level without unlocking it, so the player's progress stays as it
    // was.
    EXPECT_FALSE(AppInterface::LevelUnlockManager->IsLevelUnlocked("Expedition2"));
}

TEST(TruckTest, NeedsNoGameAroundIt)
{
    const Logged errors(LogLevel::Error);
    DrivenGame game("TruckTest");
    // The taps follow one trip in its order, from cooking to unpacking. No town is entered, so an
    // error in the log would mean that the truck leans on something from it.
    game.Play("wait 0.2\ntap \"Start Cooking\"\ntap \"Finish Cooking\"\ntap Drive\ntap Arrive\ntap Unpack\ntap C");
    EXPECT_EQ(Scene::FindFirst<FoodTruck_Index>()->GetTruckLevel(), 2);
    EXPECT_EQ(errors.Text(), "");
}
