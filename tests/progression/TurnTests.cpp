// What the game opens by itself comes one after the other, and pays whatever happens meanwhile.

#include "LiveTown.h"
#include "engine/content/Content.h"
#include "engine/content/TemplateReader.h"
#include "engine/ui/Label.h"
#include "hud/HudWindows.h"
#include "hud/celebrations/CelebrationMenu.h"
#include "items/ItemWindows.h"
#include "progression/economy/PlayerLevelManager.h"
#include "quests/QuestManager.h"
#include "reports/feedback/RateOurAppManager.h"
#include "store/packs/ValuePackManager.h"
#include "ui/menus/Turns.h"
#include "world/GoAndThen.h"

namespace
{
class OneAtATime : public LiveTown
{
protected:
    // Shows a window that pays gold. The window may be missing, so the subtitle is set only when
    // there is one.
    static void Celebrate(const char* title, int gold)
    {
        if (auto* window = ShowCelebrationMenu(title, {}, 0, 0, 0, gold, 0))
            window->ShowSubtitle("Well done!");
    }

    /// The title of the only window, which is then closed.
    std::string Next()
    {
        game->Wait(1);
        const auto windows = AppInterface::UIManager->NormalStack()->MenuStack();
        // More than one window above the overlays would mean that two came at the same time.
        EXPECT_LE(windows.size(), overlays + 1);
        if (windows.size() <= overlays)
            return "";
        SceneObject& window = windows.back()->MenuObject();
        const SceneObject* banner = window.FindChild("Frame/Banner/Title");
        // Copies the title before the window that holds it is closed. Windows without a banner
        // have their title in the bar.
        const std::string title = (banner ? banner : window.FindChild("Frame/TitleBar/Title"))->Find<Label>()->text;
        Gallery::CloseWindows(*game);
        return title;
    }

    // The number of windows that are part of the town itself, counted before a test opens its own.
    const std::size_t overlays = AppInterface::UIManager->NormalStack()->MenuStack().size();
};
}

TEST_F(OneAtATime, WhatComesByItselfWaitsForWhatIsThere)
{
    game->Play("tap TomatoSprout\nwait 0.5"); // before the first touch there is no offer
    const int gold = Gold();
    Celebrate("First", 10);
    Celebrate("Second", 20);
    AppInterface::RateOurAppManager->RateOurApp();
    AppInterface::PlayerLevelManager->LevelUp();
    auto& offer = Content::Asset<Purchasing::ValuePackPresentation>("Store/Offers/PantryOffer");
    AppInterface::ValuePackManager->AddValuePack(offer, true);
    game->Wait(0.1f);
    // The gold of both celebrations, 10 and 20, is there before the second window has been seen.
    // The 50 for the new level follow with their own window, which makes 80 in the end.
    EXPECT_EQ(Gold(), gold + 30) << "the money doesn't wait";

    // The windows come in the order in which they were asked for, and the empty title at the end
    // shows that nothing is left.
    for (const char* title : {"First", "Second", "Having fun?", "Level Up!", offer.displayName.c_str(), ""})
        EXPECT_EQ(Next(), title);
    EXPECT_EQ(Gold(), gold + 30 + 50);
}

TEST_F(OneAtATime, ARewardThatWaitsIsPaidOnceOverAQuit)
{
    const int gold = Gold();
    Celebrate("First", 10);
    Celebrate("Second", 20);
    AppInterface::PlayerLevelManager->LevelUp();
    game->Wait(0.1f);
    // Starting again drops the two celebrations, whose gold is already paid, but not the level's
    // window, whose 50 are still owed. Paying either part twice would break the sum.
    Open();
    EXPECT_EQ(Next(), "Level Up!");
    EXPECT_EQ(Next(), "");
    EXPECT_EQ(Gold(), gold + 30 + 50);
}

TEST_F(OneAtATime, ADialogHasTheScreenForItself)
{
    SceneObject& speaker = SceneObject::Create("Granny");
    // Stands in for a dialog: as long as the speaker lives, neither window may open.
    Turns::speaker = &speaker.Add<UiRect>();
    Celebrate("First", 10);
    AppInterface::PlayerLevelManager->LevelUp();
    EXPECT_EQ(Next(), "");
    // Destroying the speaker is enough to let the queue go on; the test doesn't reset the pointer
    // itself.
    Destroy(&speaker);
    EXPECT_EQ(Next(), "First");
    EXPECT_EQ(Next(), "Level Up!");
}

TEST_F(OneAtATime, ADialogWaitsForWhoIsOnTheWayToAWindow)
{
    TemplateReader::Read("Quests/Talk", "Talk", Json::parse(R"({ "components": ["Quest"], "children": { "Hello": {
        "extends": "@Story/Steps/Gorm", "components": [{ "TutorialStep": { "overrideText": ["Hello!"] } }] } } })"));
    AppInterface::QuestManager->SpawnQuest("Talk");
    game->Wait(0.2f);
    // Sets out for the chest just after the quest is spawned and before its dialog appears. The
    // dialog must let the walk and the window at its end go first, and come once the Pantry is
    // closed.
    GoAndThen(*GameLevel::Current->Ground->AddItem(Kind("WoodenChest").uniqueId, glm::ivec2(21, 19)),
              [&] { ShowPantryWindow(); });
    game->Wait(1);
    EXPECT_TRUE(IsOpen("Pantry"));
    EXPECT_FALSE(Turns::speaker);
    Gallery::CloseWindows(*game);
    game->Wait(1);
    EXPECT_TRUE(Turns::speaker);
}
