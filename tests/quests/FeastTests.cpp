/*
 * Plays the quests TheFeast and TheMorningAfter in a running game and checks what the player gets
 * to see: the HUD, the figures at the table, the camera, the windows and the task cards. Each test
 * calls Found() first, because the helpers read the HUD and the ground of the current level. A
 * quest is spawned through the quest manager and moved on with SkipToStep() instead of being
 * played through. The waits that follow give the view time to catch up, so an expectation moved in
 * front of its wait would test the state before.
 */
#include "app/KeptTown.h"
#include "engine/content/Content.h"
#include "engine/scene/ObjectUniqueName.h"
#include "engine/ui/Label.h"
#include "engine/view/Picture.h"
#include "items/view/BaseItemRendererScript.h"
#include "progression/chests/DailyLogInManager.h"
#include "progression/stats/StatUpgradeChain.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "quests/tutorial/CharacterInfo.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/UIPointer.h"
#include "world/CameraManager.h"

namespace
{
class TheFeast : public KeptTown
{
protected:
    // Looks the quest up at each call and dereferences the result, so TheFeast must have been
    // spawned and still be live.
    static Quests::Quest& Feast() { return *AppInterface::QuestManager->LiveQuest("TheFeast"); }
    static bool IsHudShown() { return AppInterface::UIManager->Hud()->Object().IsActive(); }
    static bool IsCardShown(const std::string& name)
    {
        return AppInterface::UIManager->Hud()->Object().FindChild("Tasks/" + name)->IsActive();
    }
    // Compares sprite names among the pictures below the first table on the ground. At least one
    // FeastTable must lie there, as front() of an empty list is undefined.
    static bool IsAtTable(const char* figure)
    {
        const BaseItemScript* table = GameLevel::Current->Ground->GetItemsWithId(Kind("FeastTable").uniqueId).front();
        return std::ranges::any_of(table->Object().FindAllBelow<Picture>(false),
                                   [&](const Picture* picture) { return picture->sprite.name == figure; });
    }
    // Asks the renderer, not the ground: a worker who sits at the feast is still an item on its
    // cell and merely isn't drawn there.
    static bool IsAtWork(const std::string& worker)
    {
        return GameLevel::Current->Ground->GetItemsWithId(Kind(worker).uniqueId).front()->Renderer()->Visible();
    }
};
}

TEST_F(TheFeast, IsFramedByNothingAndNobodyIsThereTwiceUntilItIsOver)
{
    Found();
    for (const auto& [name, cell] :
         {std::pair("FeastTable", glm::ivec2(22, 18)), {"PieHelper", {24, 14}}, {"CustomerElf", {20, 14}}})
        GameLevel::Current->Ground->AddItem(Kind(name).uniqueId, cell);
    AppInterface::QuestManager->SpawnQuest("TheFeast")->SkipToStep(2);
    Gallery::CloseWindows(*game); // the quest has introduced itself
    // Open() runs between the two rounds and not after the second, so the same four expectations
    // are checked before it and again after it.
    for (int start = 1; start <= 2; ++start)
    {
        game->Wait(2);
        EXPECT_FALSE(IsHudShown()) << "start " << start;
        EXPECT_FALSE(IsAtWork("PieHelper")) << "start " << start;
        EXPECT_FALSE(IsAtWork("CustomerElf")) << "start " << start;
        EXPECT_TRUE(IsAtTable("ElfFigure")) << "start " << start;
        if (start == 1)
            Open();
    }
    // Steps count from 0, so StepCount() lies one past the last step and skipping there completes
    // the quest.
    Feast().SkipToStep(Feast().StepCount());
    game->Wait(1);
    EXPECT_TRUE(IsHudShown());
    game->Wait(12);
    EXPECT_TRUE(IsAtWork("PieHelper"));
    EXPECT_TRUE(IsAtWork("CustomerElf")) << "the dish is still wanted";
}

TEST_F(TheFeast, WaitsAtHomeForWhoTravelsJustBeforeItBegins)
{
    Found();
    GameLevel::Current->Ground->AddItem(Kind("FeastTable").uniqueId, glm::ivec2(22, 18));
    AppInterface::QuestManager->SpawnQuest("TheFeast")->SkipToStep(2);
    AppInterface::UIManager->CloseAllNonOverlayWindows(); // the quest has introduced itself
    // The trip begins 0.2 seconds after the window closes, before the feast has taken the screen.
    // On the other level the HUD must be there although the quest is live, and the feast must
    // begin after the return.
    game->Play("wait 0.2\ntap Travel\nwait 1\ntap Sea/CrabCove\nwait 15");
    EXPECT_EQ(GameLevel::Current->LevelIdentifier(), "Expedition1");
    EXPECT_TRUE(IsHudShown());
    game->Play("tap Travel\nwait 1\ntap Sea/Home\nwait 1\ntap \"Leave all here\"\nwait 10");
    EXPECT_FALSE(IsHudShown());
    EXPECT_TRUE(IsAtTable("ElfFigure"));
}

TEST_F(TheFeast, FillsThePictureHoweverFarAwayThePlayerLooks)
{
    Found();
    const BaseItemScript* table = GameLevel::Current->Ground->AddItem(Kind("FeastTable").uniqueId, glm::ivec2(22, 18));
    const auto height = [] { return CameraManager::instance->movableCamera->Object().Position().y; };
    // The camera is put at both distances once to record their heights, and it stays at the far
    // one when the quest begins. So the first check below proves that the quest moved the camera
    // in, and the second that it moved it back out.
    CameraManager::instance->MoveCameraToObject(*table, 0, CameraManager::instance->cookingZoomOutLevel);
    const float near = height();
    CameraManager::instance->MoveCameraToObject(*table, 0, 25);
    const float far = height();
    AppInterface::QuestManager->SpawnQuest("TheFeast")->SkipToStep(2);
    Gallery::CloseWindows(*game); // the quest has introduced itself
    game->Wait(2);
    EXPECT_NEAR(height(), near, 0.5f);
    Feast().SkipToStep(Feast().StepCount());
    game->Wait(2);
    EXPECT_NEAR(height(), far, 0.5f);
}

TEST_F(TheFeast, IsFollowedByAMorningWhoseChestCountsAtOnce)
{
    Found();
    DailyLogInManager& chest = *AppInterface::DailyLogInManager;
    chest.Fill();
    const Quests::Quest& morning = *AppInterface::QuestManager->SpawnQuest("TheMorningAfter");
    game->Wait(1);
    // Read after a second, when the new quest has settled on what it waits for. The index has to
    // grow once the chest is collected; a quest that had run out of conditions would give -1 and
    // fail the comparison.
    const int waiting = morning.GetNextCondition();
    chest.CollectDayReward();
    game->Wait(1);
    EXPECT_GT(morning.GetNextCondition(), waiting);
}

TEST_F(TheFeast, IsFollowedByAMorningThatShowsTheSkilletOnlyToWhoHasNoBetterOneYet)
{
    for (const bool isBetter : {false, true})
    {
        SCOPED_TRACE(isBetter);
        // The running game goes before its folder is deleted, and Found() then starts a new town.
        // Without this the upgrade from one round could still be there in the next.
        game.reset();
        std::filesystem::remove_all(folder);
        Found();
        GameLevel::Current->Ground->AddItem(Kind("Skillet").uniqueId, glm::ivec2(22, 18));
        AppInterface::DailyLogInManager->CollectDayReward();
        if (isBetter)
            Content::Asset<Stats::StatUpgradeChain>("Economy/SkilletUpgrades").DoUpgrade(false);
        const Quests::Quest& morning = *AppInterface::QuestManager->SpawnQuest("TheMorningAfter");
        game->Wait(20);
        // Just the plain skillet leads to something to tap. With the better one the quest must
        // reach its end, index -1, without any input.
        if (!isBetter)
            game->Play("tap Anywhere\nwait 1\ntap Anywhere\nwait 2");
        EXPECT_EQ(AppInterface::UIManager->GetMenuWithName("SkilletWindow") != nullptr, !isBetter);
        EXPECT_EQ(morning.GetNextCondition() == -1, isBetter);
        if (const SceneObject* button = ObjectUniqueName::GetObject("ImproveStoveButton"))
            EXPECT_FALSE(button->FindBelow<UIPointer>()) << "there are no eggs for it";
    }
}

TEST_F(TheFeast, LeavesACardThatNamesWhatTheTownHasOnceNoQuestIsOpen)
{
    Found();
    Quests::Quest& feast = *AppInterface::QuestManager->SpawnQuest("TheFeast");
    feast.SkipToStep(feast.StepCount());
    EXPECT_FALSE(IsCardShown("DaysAfter"));
    feast.Collect();
    // Collecting a quest can bring the next one, so the list is read afresh in each round until it
    // is empty. The card has to stay hidden throughout.
    while (!AppInterface::QuestManager->CurrentQuests().empty())
    {
        EXPECT_FALSE(IsCardShown("DaysAfter"));
        Quests::Quest& next = *AppInterface::QuestManager->CurrentQuests().front();
        next.SkipToStep(next.StepCount());
        next.Collect();
    }
    EXPECT_TRUE(IsCardShown("DaysAfter"));

    const auto news = []
    { return AppInterface::UIManager->Hud()->Object().FindChild("Tasks/DaysAfter/Title")->Find<Label>()->text; };
    std::string yesterday;
    // Each day's text is compared with that of the day before, not with the whole week. On the
    // first day yesterday is still empty, so there the comparison adds nothing to the check for an
    // empty text.
    for (int day = 1; day <= 7; ++day)
    {
        const std::string today = news();
        EXPECT_FALSE(today.empty());
        EXPECT_NE(today, yesterday);
        for (const CharacterInfo* character : Content::AllAssets<CharacterInfo>("Story/Characters"))
            EXPECT_EQ(today.find(character->characterName), std::string::npos)
                << today << ": who may be in another land";
        yesterday = today;
        constexpr TimeSpan untilTomorrow = TimeSpan::FromHours(24);
        // Odd days pass in the running game and even days across a restart, so the text has to
        // change in both cases.
        day % 2 ? game->Skip(untilTomorrow) : game->Restart(untilTomorrow);
        game->Wait(2);
    }
}
