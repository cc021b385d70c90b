/*
 * Opens windows, labels and curtains through the menu manager, presses their buttons and checks
 * what they show, what they pay and whether the world behind them can be touched. The tests build
 * on a board whose interface the fixture turns on first. Some effects are checked right after the
 * call and others after time has passed, and that difference is part of what is tested.
 */
#include "engine/content/Content.h"
#include "engine/content/TemplateReader.h"
#include "engine/platform/Screen.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UiCanvas.h"
#include "engine/ui/UiGroup.h"
#include "frame/AppInterface.h"
#include "hud/CinematicMode.h"
#include "hud/GameOverlayHudMenu.h"
#include "hud/HudWindows.h"
#include "hud/celebrations/CelebrationCurrencyReward.h"
#include "hud/celebrations/CelebrationMenu.h"
#include "items/Board.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/ScrollingLabelPanel.h"
#include "ui/windows/ClearWindow.h"
#include "ui/windows/QuestionWindow.h"

#include <gtest/gtest.h>

namespace
{
class WindowTest : public Board
{
protected:
    WindowTest() { ui().EnableUI(); }

    static UIManager& ui() { return *AppInterface::UIManager; }
    // Asks about the middle of the screen alone, so a window that leaves the middle free would not
    // count.
    static bool IsWorldTouchable() { return !Pointer::IsOverInterface(Screen::Size() / 2.f); }
};
}

TEST_F(WindowTest, TheWorldIsTouchableOnlyWhileTheHudIs)
{
    Pass(0.1f);
    EXPECT_TRUE(IsWorldTouchable());
    EXPECT_FALSE(ui().AnyNonOverlayWindowOpen());

    // The window blocks the world as soon as it is shown and frees it as soon as it is closed,
    // with no frame in between.
    auto* window = ui().ShowAlertWindow("Hello", "World");
    EXPECT_FALSE(IsWorldTouchable());
    EXPECT_TRUE(ui().AnyNonOverlayWindowOpen());
    window->CloseMenu();
    EXPECT_TRUE(IsWorldTouchable());
}

TEST_F(WindowTest, AWheelTurnsALongText)
{
    const ScrollView& text = *ui().ShowLicensesMenu()->FindBelow<ScrollView>();
    Pass(0.3f);
    // 1 is the top of the text, and scrolling down lowers the number.
    EXPECT_NEAR(text.NormalizedPosition().y, 1, 0.001f);
    InputState input;
    input.pointer = Screen::Size() / 2.f;
    input.scroll = -3;
    // The wheel turns in this one frame, and the second after it gives the text time to move.
    Engine::Step(0.1f, input);
    Pass(1);
    EXPECT_LT(text.NormalizedPosition().y, 0.9f);
}

TEST_F(WindowTest, AQuestionActsAndCloses)
{
    std::string told;
    const auto ask = [&](bool system)
    {
        // No action is given for the answer no. The button must still close the window.
        return ui().ShowQuestionWindow(
            "Sell it?", "For 10 coins", [&] { told += "yes "; }, {}, system);
    };
    QuestionWindow* window = ask(false);
    EXPECT_FALSE(window->confirmButton->Object().IsActive());
    window->yesButton->Click();
    Pass(0.1f);
    EXPECT_EQ(told, "yes ");
    EXPECT_FALSE(ui().AnyNonOverlayWindowOpen());
    ask(false)->noButton->Click();
    EXPECT_EQ(told, "yes ");
    EXPECT_FALSE(ui().AnyNonOverlayWindowOpen());
    // A question asked as a system one takes the back button for itself.
    EXPECT_EQ(ask(true)->backButtonAction, DefaultMenu::BackButtonAction::Consume);
}

TEST_F(WindowTest, WhoAgreesToAPriceInEnergyClears)
{
    const SceneObject& file = TemplateReader::Read("Tests/Clear", "Clear", Json::parse(R"({
      "extends": "@UI/Window",
      "components": [{ "ClearWindow": { "titleText": "@./Title", "energyText": "@./Energy", "yesButton": "@./Yes" } }],
      "children": { "Title": { "components": ["Label"] }, "Energy": { "components": ["Label"] },
                    "Yes": { "components": ["Button"] } } })"));
    // The menu is made from the component on the template, and the returned instance is the one to
    // fill and click. The cast throws if it is of another type.
    auto& window = dynamic_cast<ClearWindow&>(*ui().CreateAndAddMenu(*file.Find<DefaultMenu>()));
    int cleared = 0;
    window.Populate("Clear the weeds?", 3, [&] { ++cleared; });
    EXPECT_EQ(window.titleText->text, "Clear the weeds?");
    EXPECT_EQ(window.energyText->text, "x3");
    window.yesButton->Click();
    Pass(0.1f);
    EXPECT_EQ(cleared, 1);
    EXPECT_FALSE(ui().AnyNonOverlayWindowOpen());
}

TEST_F(WindowTest, ACelebrationThatIsClosedAtOnceStillPaysOnce)
{
    const int gold = AppInterface::CurrencyManager->goldAmount(), gems = AppInterface::CurrencyManager->gemsAmount();
    // The first window is closed before a frame has run, the second after 0.2 seconds. Each must
    // pay 50 gold and 1 gem exactly once, which makes 100 and 2 in the end.
    for (const bool isClosedAtOnce : {true, false})
    {
        CelebrationMenu* window = ShowCelebrationMenu("Quest Complete!", {}, 0, 0, 1, 50, 0);
        EXPECT_FALSE(window->levelText->Object().IsActive());
        if (!isClosedAtOnce)
            Pass(0.2f);
        ui().CloseAllNonOverlayWindows();
        Pass(0.2f);
    }
    EXPECT_EQ(AppInterface::CurrencyManager->goldAmount(), gold + 100);
    EXPECT_EQ(AppInterface::CurrencyManager->gemsAmount(), gems + 2);
}

TEST_F(WindowTest, ARewardFadesInOverItsWholeTime)
{
    auto& entry = *Instantiate(Content::Template("UI/CelebrationReward")).Find<CelebrationCurrencyReward>();
    entry.FadeIn(1, 0.5f);
    // The fade lasts one second after a wait of half a second. The first step therefore takes 0.75
    // seconds to reach 0.25, and the later ones a quarter each. A tenth of a second is worth 0.1,
    // which the tolerance allows for.
    for (const float alpha : {0.f, 0.25f, 0.5f, 0.75f, 1.f})
    {
        EXPECT_NEAR(UiGroup::Of(entry.Object()).alpha, alpha, 0.11f);
        Pass(alpha == 0 ? 0.75f : 0.25f);
    }
}

TEST_F(WindowTest, ScriptedSequencesMayOverlap)
{
    const auto isHudShown = [] { return ActiveGameOverlayHudMenu()->Object().IsActive(); };
    {
        const CinematicScope outer;
        {
            const CinematicScope inner;
            EXPECT_FALSE(isHudShown());
            EXPECT_FALSE(IsWorldTouchable());
        }
        // The end of the inner scope must not bring the HUD back while the outer one lasts.
        EXPECT_FALSE(isHudShown());
    }
    EXPECT_TRUE(isHudShown());
    Pass(0.1f);
    EXPECT_TRUE(IsWorldTouchable());
}

TEST_F(WindowTest, LabelsGoByThemselvesOrWithTheWindows)
{
    const auto count = [] { return Scene::FindAll<ScrollingLabelPanel>().size(); };
    // The last argument delays the label: there is none at first, one after 0.7 seconds, and none
    // again three seconds later.
    ui().SpawnFadingAlertLabel("It rains", {}, {}, 0.5f);
    EXPECT_EQ(count(), 0u);
    Pass(0.7f);
    EXPECT_EQ(count(), 1u);
    Pass(3);
    EXPECT_EQ(count(), 0u);
    // This kind outlasts the three seconds that ended the other and goes with the windows.
    ui().SpawnNonFadingAlertLabel("It rains on");
    Pass(3);
    EXPECT_EQ(count(), 1u);
    ui().CloseAllNonOverlayWindows();
    EXPECT_EQ(count(), 0u);
}

TEST_F(WindowTest, ACurtainOpensTheLevelBehindItAndGoes)
{
    int changes = 0;
    // The level changes once, between 0.5 and 1.5 seconds, while the curtain is still there. By
    // 2.5 seconds it is gone.
    ui().ShowSceneEnteringWindow([&] { ++changes; });
    Pass(0.5f);
    EXPECT_EQ(changes, 0);
    Pass(1);
    EXPECT_EQ(changes, 1);
    EXPECT_TRUE(ui().AnyNonOverlayWindowOpen());
    Pass(1);
    EXPECT_FALSE(ui().AnyNonOverlayWindowOpen());
}

TEST_F(WindowTest, WideScreensKeepTheirHeight)
{
    const UiCanvas& canvas = *ui().Find<UiCanvas>();
    // A match of 1 scales by the height alone, and 0.5 weighs width and height equally. 2400 by
    // 1080 is wider than 16:9 and gets 1.
    for (const auto& [size, match] : {std::pair(glm::vec2(2400, 1080), 1.f), std::pair(glm::vec2(1920, 1080), 0.5f)})
    {
        Screen::Resize(size);
        EXPECT_EQ(canvas.match, match);
    }
    Screen::Resize({1280, 720});
}
