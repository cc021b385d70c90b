#include "app/KeptTown.h"
#include "frame/Victim.h"
#include "frame/save/PersistenceManager.h"
#include "items/kinds/Storable.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"

#include <random>

using KilledTown = KeptTown;

/// The process that is killed: it carries cheese between board and pantry, at a quick player's pace.
TEST_F(KilledTown, DISABLED_CarriesCheeseForEver)
{
    folder = Victim::Folder();
    Open();
    AppInterface::PersistenceManager->DoSave();
    Files::Write(folder / "playing", "");
    GroundManager& ground = *GameLevel::Current->Ground;
    const int cheese = Kind("Cheese").uniqueId;
    while (true)
    {
        if (OnBoard("Cheese") > InPantry("Cheese"))
            ground.GetItemsWithId(cheese, true).front()->Find<Storable>()->DidTapItemUi();
        else if (ground.AddItem(cheese))
            AppInterface::StoredItemManager->RemoveItemID(cheese, 1);
        for (int frame = 0; frame < 15; ++frame)
        {
            game->Wait(1.f / 60);
            std::this_thread::sleep_for(std::chrono::milliseconds(16));
        }
    }
}

/// FENWOBLE_KILLS=200 makes a figure of it.
TEST_F(KilledTown, TheStoresDifferByTheMoveThatWasUnderWayAtMost)
{
    const int kills = std::getenv("FENWOBLE_KILLS") ? std::atoi(std::getenv("FENWOBLE_KILLS")) : 6;
    Found();
    AppInterface::StoredItemManager->AddItemID(Kind("Cheese").uniqueId, 8);
    std::mt19937 chance(7);
    int apart = 0;
    std::set<int> onBoard;
    for (int i = 0; i < kills; ++i)
    {
        if (const int missing = 8 - OnBoard("Cheese") - InPantry("Cheese"); missing > 0)
            AppInterface::StoredItemManager->AddItemID(Kind("Cheese").uniqueId, missing);
        const int before = OnBoard("Cheese") + InPantry("Cheese");
        game.reset();
        {
            const Victim victim("KilledTown.DISABLED_*", folder);
            ASSERT_TRUE(victim.WaitUntil([&] { return std::filesystem::remove(folder / "playing"); }));
            std::this_thread::sleep_for(std::chrono::milliseconds(chance() % 750));
        }
        Open();
        const int difference = std::abs(OnBoard("Cheese") + InPantry("Cheese") - before);
        EXPECT_LE(difference, 1);
        apart += difference;
        onBoard.insert(OnBoard("Cheese"));
    }
    EXPECT_GT(*onBoard.rbegin(), 0) << "The victim has carried nothing";
    fmt::print("{} of {} kills left the stores one move apart\n", apart, kills);
}

/// Game state and board are saved apart. Nobody brings such a gift again.
TEST_F(KilledTown, HasWhatTheStoryGaveBeforeTheStoryGoesOn)
{
    Found();
    Quests::Quest& quest = *AppInterface::QuestManager->SpawnQuest("NothingIsWaste");
    std::vector<std::string> missing;
    const auto expectOnDisk = [&](const char* gift)
    {
        const std::string board = Files::Read(folder / "GameData/SaveGameNew.dat_LVL_Home.dat").value_or("");
        if (board.find(fmt::format("\"templateID\":{},", Kind(gift).uniqueId)) == board.npos)
            missing.emplace_back(gift);
    };
    const Subscription onNextStep = quest.CompletedStep.Add([&](auto&&...) { expectOnDisk("Stockpot"); });
    const Subscription atTheEnd =
        AppInterface::QuestManager->QuestCollected.Add([&](auto&&...) { expectOnDisk("SecondBottle"); });
    for (int line = 0; line < 10 && quest.CurrentStep() == 0; ++line)
        game->Play("wait 2\ntap 640 360");
    EXPECT_EQ(OnBoard("Stockpot"), 1);
    quest.SkipToStep(quest.StepCount());
    quest.Collect();
    EXPECT_EQ(OnBoard("SecondBottle"), 1);
    EXPECT_THAT(missing, testing::IsEmpty());
}
