/*
 * Presses the commands of the developer menu in a running game and checks that they do what they
 * say. A command is named by its path of pages, such as "Gimme/Money/+ 1000"; the tests press it,
 * let the game run on where the effect takes time, and then read the managers, the board or the
 * save files. Since the commands work on one shared game, the order within a test matters. Several
 * tests also collect the log and expect it to stay free of errors.
 */
#include "DeveloperTown.h"
#include "devtools/BoardCheats.h"
#include "devtools/FrameRateOverlay.h"
#include "devtools/MemoryWarningTest.h"
#include "engine/Engine.h"
#include "engine/core/Preferences.h"
#include "engine/scene/ObjectUniqueName.h"
#include "engine/ui/TextField.h"
#include "frame/save/ManualSaveAsset.h"
#include "frame/save/PersistedHideable.h"
#include "frame/save/PersistenceManager.h"
#include "frame/time/VirtualTimeManager.h"
#include "items/model/BaseItemTappableUI.h"
#include "kitchen/customers/NPCTrader.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "progression/competition/CreativeCookingManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "progression/events/TimedEventManager.h"
#include "progression/reputation/Reputation.h"
#include "progression/reputation/ReputationManager.h"
#include "quests/QuestManager.h"
#include "reports/notifications/LocalNotificationsManager.h"
#include "store/market/MarketManager.h"
#include "store/packs/ValuePackManager.h"
#include "world/CameraManager.h"
#include "world/land/TapToClear.h"
#include "world/travel/LevelUnlockManager.h"

namespace
{
class Commands : public DeveloperTown
{
protected:
    /// Of every button on a page and on the pages below it that does something.
    Names CommandsOf(const std::string& page)
    {
        // Opens the page, notes its buttons and then descends into those that lead to further
        // pages. The entries are copied first because pressing a page below replaces the buttons
        // that the loop would be reading. An empty path is the first page, whose entries get no
        // slash in front.
        Press(page);
        std::vector<std::pair<std::string, bool>> entries;
        for (const PageButton* button : Buttons())
            entries.emplace_back((page.empty() ? "" : page + "/") + button->Data().ButtonText,
                                 button->Data().IsNewPage);
        Names commands;
        for (const auto& [path, isPage] : entries)
            std::ranges::copy(isPage ? CommandsOf(path) : Names{path}, std::back_inserter(commands));
        return commands;
    }

    // Goes through the text field and the Save button like a developer would, so whatever the menu
    // does with a typed name is tested too.
    void SaveAs(const std::string& name)
    {
        Press("Game State/Manual Save");
        Menu().inputField->SetText(name);
        game->Play("tap SaveName/Save");
    }
};
}

TEST_F(Commands, EachCanBePressedAndResetGameComesLast)
{
    BoardCheats::_CreateItem(Kind("Cat"));
    const Logged errors(LogLevel::Error);
    Names commands = CommandsOf("");
    // A lower bound, so that a walk that finds few or no buttons doesn't pass for a success.
    EXPECT_GT(commands.size(), 140u);
    // These don't belong in the loop: loading would swap the town under the commands that follow,
    // Reset Game ends the game, and the last one logs an error. The latter two are pressed on
    // their own below.
    std::erase_if(commands, [](const std::string& path) { return path.starts_with("Game State/Manual Load/"); });
    std::erase(commands, "Game State/Reset Game");
    std::erase(commands, "Misc/Practice Ads/Get Ad Placement Suffix");

    for (const std::string& path : commands)
    {
        Press(path);
        if (path.starts_with("Levels/")) // and home again, where the rest has something to work on
        {
            game->Wait(3);
            Press("Levels/Fenwoble");
            game->Wait(3);
        }
        // A window left open by one command would stand in the way of the next.
        if (AppInterface::UIManager->AnyNonOverlayWindowOpen())
            Gallery::CloseWindows(*game);
        // The log keeps growing, so after a first error each later command would be blamed too;
        // that is why this stops the test at once.
        ASSERT_EQ(errors.Text(), "") << path;
    }
    // This command is meant to log one error, and the count must still be 1 after the reset.
    Press("Misc/Practice Ads/Get Ad Placement Suffix");
    EXPECT_EQ(errors.Count(), 1) << errors.Text();

    // Asked now, because the manager is gone once the game is. The file must exist at this point,
    // or its absence later would prove nothing.
    const Files::Path save = AppInterface::PersistenceManager->GameDataFilePath();
    ASSERT_TRUE(std::filesystem::exists(save));
    Press("Game State/Reset Game");
    EXPECT_TRUE(Engine::IsQuitRequested());
    // Taking the game down is part of the test: it must not write the save again on its way out.
    game.reset();
    EXPECT_FALSE(std::filesystem::exists(save));
    EXPECT_EQ(errors.Count(), 1) << errors.Text();
    Found();
    EXPECT_EQ(AppInterface::PlayerLevelManager->CurrentLevel(), 1);
    EXPECT_EQ(AppInterface::VirtualTimeManager->SkippedTime(), TimeSpan());
}

TEST_F(Commands, ChangeWhatTheySay)
{
    using Reading = std::function<int()>;
    // Readings are functions, as the same value is wanted before and after a command. They give an
    // int, so a truth value is compared as 0 or 1.
    const Reading skipped = [] { return int(AppInterface::VirtualTimeManager->SkippedTimeSeconds()); };
    const Reading points = [] { return AppInterface::TimedEventManager->CurrentEventPoints(); };
    const Reading dishPoints = [] { return AppInterface::CreativeCookingManager->DishHighScore(0); };
    const Reading standing = [] { return AppInterface::ReputationManager->reputations[0]->MutableValue(); };
    const Reading device = [] { return Preferences::GetInt("TV/Settings/ShowDeviceInfo"); };
    const auto reads = [](const char* text) { return [text] { return Reads(text); }; };
    // Hides the place while the table of cases is being built, so that the command has something
    // to unlock, and hands back a reading that looks at the same object later. The name must
    // belong to an existing object.
    const auto isShown = [](const char* name)
    {
        PersistedHideable* place = ObjectUniqueName::GetObject(name)->Find<PersistedHideable>();
        place->Hide();
        return [place] { return place->objectToHide->IsActive(); };
    };
    // Something to clear from the storage, and below it a customer for the command that removes
    // customers.
    AppInterface::StoredItemManager->AddItemID(Kind("Tomato").uniqueId, 2);
    BoardCheats::CreateCustomer(Kind("CustomerGhost"), Kind("Pizza"));
    // Taken before the table, which reckons its expected values from them.
    const int gold = Gold(), gems = Gems(), energy = Energy();
    // The cases run from top to bottom on one game and build on each other: the standing goes to
    // 100 and then to 90, the skipped time to 10 and then to 86400 + 10 = 86410 seconds. A new
    // case must therefore fit the state that the ones above leave.
    const struct
    {
        const char* path;
        Reading reading;
        int then;
    } cases[] = {
        {"Gimme/Money/+ 1000", Gold, gold + 1000},
        {"Gimme/Money/- 1000", Gold, gold},
        {"Gimme/Gems/+10000", Gems, gems + 10000},
        {"Gimme/Gems/Zero Out", Gems, 0},
        {"Gimme/Energy/- 10", Energy, energy - 10},
        {"Gimme/Energy/Zero Out", Energy, 0},
        {"Gimme/Energy/+ 1000", Energy, 1000},
        {"Gimme/Clear Storage", [] { return InPantry("Tomato"); }, 0},
        {"Gimme/Reputation/FriendOfTheCove + 100", standing, 100},
        {"Gimme/Reputation/FriendOfTheCove - 10", standing, 90},
        {"Gimme/Recipes/Toggle Rare Reward Guarantee", reads("Rare reward is guaranteed"), true},
        {"Gimme/Recipes/Toggle Rare Reward Guarantee", reads("Rare reward is not guaranteed"), true},
        {"UI/Unlock/Storage", isShown("StorageButton"), true},
        {"UI/Unlock/Compendium", isShown("CompendiumButton"), true},
        {"UI/Unlock/Design", isShown("DesignButton"), true},
        {"UI/Unlock/Orders", isShown("OrdersButton"), true},
        {"UI/Unlock/Store", MarketManager::IsOpen, true},
        {"UI/Unlock/Speed Boost", [] { return bool(AppInterface::UIManager->GetMenuWithName("SpeedBoost")); }, true},
        {"UI/Local Notif/Test 10s", [] { return AppInterface::LocalNotificationsManager->PendingNotifications.size(); },
         1},
        {"UI/Local Notif/Reset Ask", LocalNotificationsManager::HitNotificationsTrigger, false},
        {"UI/Local Notif/Status",
         reads("Hit trigger? False. Asked in-game? False. User said yes in-game? False. User was not asked. O.S. "
               "allows? "),
         true},
        {"UI/Local Notif/Fake Click", reads("Please start cooking first."), true},
        {"UI/Local Notif/48 Hr => 60s", [] { return AppInterface::LocalNotificationsManager->Reminder2Seconds; }, 60},
        {"Progress/Events/Unlock", [] { return AppInterface::TimedEventManager->Unlocked(); }, true},
        {"Progress/Events/+100 Points", points, 100},
        {"Progress/Events/-10 Points", points, 90},
        {"Progress/Events/Reset Current", points, 0},
        {"Progress/Events/Enable VIP", [] { return AppInterface::TimedEventManager->HasPurchasedVIP(); }, true},
        {"Progress/Creative Cooking/Open UI", [] { return AppInterface::CreativeCookingManager->IsUnlocked(); }, true},
        {"Progress/Creative Cooking/Points/+100 Points", dishPoints, 100},
        {"Progress/Creative Cooking/Points/Set to 0", dishPoints, 0},
        {"Progress/Kill Customers", [] { return OnBoard("CustomerGhost"); }, 0},
        {"Progress/EXP/Gain 50 Exp", [] { return AppInterface::PlayerLevelManager->CurrentLevel() > 1; }, true},
        {"Time/Cheat 10 Seconds", skipped, 10},
        {"Time/Cheat 1 Day", skipped, 86410},
        {"Misc/Toggle Device Info", device, 1},
        {"Misc/Toggle Device Info", device, 0},
        {"Misc/Practice Ads/Ads available?", reads("Ads available: True"), true},
        {"Misc/Practice Ads/Ad reward: Energy", reads("Energy RECEIVED!"), true},
        {"Misc/Perf/Frame Rate Overlay", [] { return Menu().FindBelow<FrameRateOverlay>()->isFull; }, true},
        {"Misc/Perf/Device Quality Calc", reads("Final Score: "), true},
        {"UI/Trigger Rate Our App", reads("Are you enjoying Fenwoble?"), true},
        {"Misc/Disable Saving", [] { return AppInterface::PersistenceManager->disableSaving; }, true},
    };
    for (const auto& [path, reading, then] : cases)
    {
        // The expected value mustn't be there already, or the command could do nothing and still
        // pass. After "+ 1000", for instance, the gold differs from the start, so "- 1000" has
        // something to bring back.
        EXPECT_NE(reading(), then) << path << " has nothing to do";
        Press(path);
        EXPECT_EQ(reading(), then) << path;
        Gallery::CloseWindows(*game);
    }
}

TEST_F(Commands, ListsComeFromTheContent)
{
    // Takes whatever stands last on the page, so the test names no pack or quest and survives
    // changes to the content. The page must have at least one entry.
    const auto pressLastOf = [&](const std::string& page)
    {
        Press(page);
        Press(page + "/" + Page().back());
    };
    pressLastOf("Gimme/Value Pack");
    EXPECT_EQ(AppInterface::ValuePackManager->ActivePacks().size(), 1u);

    const std::size_t quests = AppInterface::QuestManager->CurrentQuests().size();
    Press("Progress/Give Quest");
    // The quests lie one page deeper: the first group is opened and its last quest is given.
    pressLastOf("Progress/Give Quest/" + Page().front());
    EXPECT_EQ(AppInterface::QuestManager->CurrentQuests().size(), quests + 1);

    Gallery::CloseWindows(*game);
    // Must be locked beforehand, so that the jump itself is what unlocks it. The menu shows the
    // level's name, while the manager goes by its identifier.
    ASSERT_FALSE(AppInterface::LevelUnlockManager->IsLevelUnlocked("Expedition2"));
    Press("Levels/Frost Hollow");
    game->Wait(3);
    EXPECT_TRUE(AppInterface::LevelUnlockManager->IsLevelUnlocked("Expedition2"));
    EXPECT_EQ(GameLevel::Current->LevelIdentifier(), "Expedition2");
}

TEST_F(Commands, PowerMergeGoesOnUntilNothingIsLeftToDo)
{
    for (int i = 0; i < 9; ++i)
        BoardCheats::_CreateItem(Kind("Twig"));
    // Two merges above Twig, so more of these can come about only if the command goes on with what
    // its own first merges made.
    const int planks = OnBoard(Kind("Twig").nextMergeItem->nextMergeItem->Name());
    Press("Progress/Power Merge");
    game->Wait(12);
    // Fewer than three may be left over, too few for another round.
    EXPECT_LT(OnBoard("Twig"), 3);
    // The command also puts things into the pantry, so what was made is counted there as well as
    // on the board.
    const std::string made = Kind("Twig").nextMergeItem->nextMergeItem->Name();
    EXPECT_GT(OnBoard(made) + InPantry(made), planks);
    // Tomatoes are to be stored and not left lying: none on the board, some in the pantry.
    EXPECT_EQ(OnBoard("Tomato"), 0);
    EXPECT_GT(InPantry("Tomato"), 0);
}

TEST_F(Commands, PowerMergeLeavesOutsideWhatAFullPantryHasNoRoomFor)
{
    StoredItemManager& pantry = *AppInterface::StoredItemManager;
    const BaseItemScript& tomato = Kind("Tomato");
    // Ends when the pantry itself says it is full, so the test doesn't depend on its size.
    while (pantry.HasRoomFor(tomato))
        pantry.AddItemID(tomato.uniqueId, 1);
    const int stored = pantry.TotalItemsStored();
    // One tomato more than there is room for. The command must leave the count as it was and open
    // no window about it.
    BoardCheats::_CreateItem(tomato);
    Press("Progress/Power Merge");
    game->Wait(3);
    EXPECT_EQ(pantry.TotalItemsStored(), stored);
    EXPECT_FALSE(AppInterface::UIManager->AnyNonOverlayWindowOpen());
}

TEST_F(Commands, AJumpClosesWhatIsOpenAlsoWhileAPrizeIsShown)
{
    const Logged errors(LogLevel::Error);
    // The pedlar must stand on the board already, as front() needs at least one.
    GameLevel::Current->Ground->GetItemsWithId(Kind("GrocerPedlar").uniqueId, false)
        .front()
        ->Find<BaseItemTappableUI>()
        ->DidTapItemUi();
    game->Play("wait 0.4\ntap Action/Free\nwait 0.3");
    // Makes sure that the jump comes at the awkward moment, while another camera than the usual
    // one is shown. Without it the test could pass with wrong timing and say nothing.
    ASSERT_NE(CameraView::Shown(), CameraManager::instance->movableCamera);
    Press("Levels/Crab Cove");
    game->Wait(5);
    EXPECT_FALSE(AppInterface::UIManager->AnyNonOverlayWindowOpen());
    // The jump must also give the view back to the movable camera, not just close the windows.
    EXPECT_EQ(CameraView::Shown(), CameraManager::instance->movableCamera);
    EXPECT_EQ(errors.Text(), "");
}

TEST_F(Commands, ResetLevelBringsBackItemsAndClouds)
{
    const auto clouds = [] { return GameLevel::Current->Object().FindAllBelow<TapToClear>(false).size(); };
    const auto reach = [] { return GameLevel::Current->Ground->ReachableNodes().size(); };
    // Four numbers that the steps below may change: the clouds, the ground that can be reached,
    // and two kinds of items. Comparing them as one tuple shows them together if they differ.
    const auto before = std::tuple(clouds(), reach(), OnBoard("TomatoSprout"), OnBoard("Bolt"));
    game->Play("tap TomatoPatch\nwait 1\ntap Buttons/Pay\nwait 3");
    BoardCheats::_CreateItem(Kind("Bolt"));
    BoardCheats::_MergeAllItems();
    game->Wait(2);
    // If no cloud had gone, the reset would have nothing to bring back and the comparison below
    // would hold by itself.
    ASSERT_LT(clouds(), std::get<0>(before));

    const Logged errors(LogLevel::Error);
    Press("Game State/Reset Level");
    game->Wait(3);
    EXPECT_EQ(std::tuple(clouds(), reach(), OnBoard("TomatoSprout"), OnBoard("Bolt")), before);
    // The same numbers are asked for once more after opening again, so a reset that holds just for
    // the moment isn't enough.
    Open();
    game->Wait(2);
    EXPECT_EQ(std::tuple(clouds(), reach(), OnBoard("TomatoSprout"), OnBoard("Bolt")), before);
    EXPECT_FALSE(errors.Has("item")) << errors.Text();
}

TEST_F(Commands, ATownIsPutAsideAndLoadedAgain)
{
    BoardCheats::_CreateItem(Kind("Bolt"));
    // Counted with the new one included, as this is the state that is saved.
    const int bolts = OnBoard("Bolt");
    SaveAs("mysave");
    // A save that worked leads back to the first page and puts the text field away; one that fails
    // leaves the field open, as another test below checks.
    EXPECT_EQ(Trail(), Names{"DEV"});
    EXPECT_FALSE(Menu().inputField->Object().IsActive());
    Press("Game State/Manual Load");
    EXPECT_THAT(Page(), testing::Contains("mysave"));
    // A save is made of several files, but the page lists it once: its level files and backups
    // must not turn up as saves of their own.
    EXPECT_THAT(Page(),
                testing::Each(testing::Not(testing::AnyOf(testing::HasSubstr("_LVL_"), testing::EndsWith(".bak")))));

    // One more bolt than was saved, so the count can return to the old one only through loading.
    BoardCheats::_CreateItem(Kind("Bolt"));
    // Switched on to see that loading also switches such a mode off again.
    Menu().IsAdSkipMode = true;
    Press("Game State/Manual Load/mysave");
    game->Wait(5);
    EXPECT_EQ(OnBoard("Bolt"), bolts);
    EXPECT_FALSE(DebugMenuScript::Says(&DebugMenuScript::IsAdSkipMode));
}

TEST_F(Commands, ATownThatIsKeptWithTheContentCanBeBegunFrom)
{
    PersistenceManager& save = *AppInterface::PersistenceManager;
    BoardCheats::_CreateItem(Kind("Bolt"));
    const int bolts = OnBoard("Bolt");
    // Writes the files that are read back just below; dereferencing the result needs them to
    // exist.
    save.DoSave();
    ManualSaveAsset town;
    town.mainData = *Files::Read(save.GameDataFilePath());
    // The file of a level is named after the main one, with _LVL_, the level and .dat added.
    town.levelData["Home"] = *Files::Read(save.GameDataFilePath().string() + "_LVL_Home.dat");
    // Put into that naming, the steps in this level's name cancel out the file name before them
    // and lead to GameData/outside.dat. No file may appear there.
    town.levelData["../../outside"] = "nothing";

    // Makes the running town differ from the one kept in the asset.
    BoardCheats::_CreateItem(Kind("Bolt"));
    save.LoadManualSave(town);
    game->Wait(5);
    ASSERT_TRUE(GameLevel::Current);
    EXPECT_EQ(OnBoard("Bolt"), bolts);
    EXPECT_FALSE(std::filesystem::exists(folder / "GameData/outside.dat"));
}

TEST_F(Commands, ATypedNameHarmsNoOtherFile)
{
    const Logged said(LogLevel::Info);
    // An empty name, names with steps to other folders, a word that is refused, and names that
    // would fall together with the files of the running game.
    for (const char* name : {"", "../outside", "..", "reset", "SaveGameNew.dat.bak", "SaveGameNew.dat_LVL_Home"})
        SaveAs(name);
    EXPECT_FALSE(said.Has("Saved file"));
    EXPECT_TRUE(Reads("That is no name for a save"));
    EXPECT_FALSE(std::filesystem::exists(folder / "outside"));
}

TEST_F(Commands, ASaveThatFailsIsNotCalledSaved)
{
    // A folder that isn't empty already has the name, so no file can be written in its place and
    // the save has to fail.
    std::filesystem::create_directories(AppInterface::PersistenceManager->GameDataDirectoryPath() / "taken/inside");
    const Logged said(LogLevel::Info);
    SaveAs("taken");
    EXPECT_FALSE(said.Has("Saved file"));
    // Reporting the failure isn't enough: the field has to stay open.
    EXPECT_TRUE(Menu().inputField->Object().IsActive()) << "for another name";
}

TEST_F(Commands, TheMemoryTestEndsAtItsBudget)
{
    MemoryWarningTest& test = *Menu().Find<MemoryWarningTest>();
    // Set before the command is pressed, and small, so that the test reaches the end of its budget
    // quickly and takes little memory.
    test.budgetMegabytes = 8;
    Press("Misc/Mem Warning");
    // Some memory must be held right after pressing; otherwise the zero after the wait would also
    // fit a test that never began.
    EXPECT_GT(test.BytesHeld(), 0u);
    game->Wait(2);
    EXPECT_EQ(test.BytesHeld(), 0u);
}
