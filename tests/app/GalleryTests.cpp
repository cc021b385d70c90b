/*
 * Opens each window of the gallery in a real game and inspects the interface in two ways. The
 * first looks at the window in each supported language and three screen sizes, where labels must
 * fit and buttons must be on the screen. The second presses the buttons that aren't marked as
 * spending, one after the other, and compares what the player owns before and after. Object paths
 * serve both as names in messages and as the record of what has been pressed.
 */
#include "Gallery.h"
#include "Logged.h"
#include "app/DrivenGame.h"
#include "engine/platform/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Label.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UiGroup.h"
#include "frame/AppInterface.h"
#include "hud/overlays/ScreenSpaceItemUI.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/gacha/GachaBannerPurchaseOptionViewModel.h"
#include "progression/gacha/GachaManager.h"
#include "ui/binding/LocalizationManager.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/SwipeRect.h"

namespace
{
// Climbs to the root first, so names come out from the top down, as in "Root/Window/Button".
std::string PathOf(const SceneObject& object)
{
    return (object.Parent() ? PathOf(*object.Parent()) + "/" : "") + object.Name();
}

/// What scrolls, follows the world or can't be seen may lie anywhere.
bool MustBeOnScreen(const SceneObject& object)
{
    // Starts with the object itself, so a button that is transparent or a scroll view in its own
    // right is excused like one below such an object.
    for (const SceneObject* above = &object; above; above = above->Parent())
    {
        const auto* group = above->Find<UiGroup>();
        if (above->Find<ScrollView>() || above->Find<SwipeRect>() || above->Find<ScreenSpaceItemUI>() ||
            (group && group->alpha == 0))
            return false;
    }
    return true;
}

void ExpectEverythingInItsPlace()
{
    const SceneObject& interface = AppInterface::UIManager->Object();
    for (const Label* label : interface.FindAllBelow<Label>(false))
        EXPECT_TRUE(label->FitsItsRoom()) << PathOf(label->Object()) << " has no room for: " << label->text;

    // Leaves one unit of room on each side. At 1280 by 720 the area runs from -1 to 1281 and from
    // -1 to 721, so a button flush with the edge passes despite rounding.
    const UiRect::Area screen{glm::vec2(-1), glm::vec2(Screen::Size()) + 2.f};
    for (const Button* button : interface.FindAllBelow<Button>(false))
    {
        const UiRect::Area area = button->Object().Rect()->OnScreen();
        // If two opposite corners lie inside, so does the whole rectangle.
        const bool isOnScreen = screen.Contains(area.corner) && screen.Contains(area.corner + area.size);
        EXPECT_TRUE(isOnScreen || !MustBeOnScreen(button->Object()))
            << PathOf(button->Object()) << " is off the screen";
    }
}

/// What no button may take that doesn't say so. Sales and videos are told by their windows.
struct Belongings
{
    // The values are taken when the object is created, so creating one is how a moment is
    // recorded.
    int gold = AppInterface::CurrencyManager->goldAmount(), gems = AppInterface::CurrencyManager->gemsAmount();
    int freeDraws = 0, salesAndVideos = 0;

    Belongings()
    {
        // Each open window whose name begins with "Practice" adds one.
        for (IMenu* window : AppInterface::UIManager->SystemStack()->MenuStack())
            salesAndVideos += window->MenuObject().Name().starts_with("Practice");
        for (const auto& [name, banner] : AppInterface::GachaManager->ViewModel.Banners)
            freeDraws += banner->SinglePurchase->FreeRemaining();
    }
    bool HasPaidSince(const Belongings& before) const
    {
        // Called on the later record with the earlier one as argument. Gains are ignored: only
        // less money, fewer free draws or a newly opened sale or video counts.
        return gold < before.gold || gems < before.gems || freeDraws < before.freeDraws ||
               salesAndVideos > before.salesAndVideos;
    }
};

bool IsOnTop(const Button& button)
{
    const UiRect::Area area = button.Object().Rect()->OnScreen();
    // Tests the button's centre. The front hit may be a label or picture on the button, so its
    // nearest button above is what gets compared.
    const auto hits = Pointer::HitsAt(area.corner + area.size / 2.f);
    return !hits.empty() && hits.front()->FindAbove<Button>() == &button;
}

/// The first one that a hand could press and that isn't in the list yet.
Button* NextThatSpendsNothing(std::set<std::string>& pressed)
{
    // The path is inserted last, after the other conditions hold. A button that is covered now is
    // therefore not marked as pressed and gets its turn once it can be reached.
    for (Button* button : AppInterface::UIManager->Object().FindAllBelow<Button>(false))
        if (!button->spends && IsOnTop(*button) && pressed.insert(PathOf(button->Object())).second)
            return button;
    return nullptr;
}

class Shown : public testing::TestWithParam<std::string>
{
};

std::vector<std::string> NamesOfWindows()
{
    std::vector<std::string> names;
    for (const Gallery::Row& row : Gallery::Rows())
        names.push_back(row.name);
    return names;
}
}

TEST_P(Shown, InEachLanguageAndSize)
{
    // The result is used unchecked because the parameters are taken from these same rows.
    const Gallery::Row& row = *std::ranges::find(Gallery::Rows(), GetParam(), &Gallery::Row::name);
    const char* pictures = std::getenv("FENWOBLE_GALLERY");
    DrivenGame game(Launch{.isForDevelopers = row.isForDevelopers});
    Gallery::EnterTown(game);
    // Created after the town has been entered, so it hears the errors of this window and its
    // preparation, not those of the start.
    const Logged errors(LogLevel::Error);
    if (row.prepare)
        row.prepare(game);

    for (const auto& locale : AppInterface::LocalizationManager->GetSupportedLocales())
        for (const glm::ivec2 size : {glm::ivec2(1280, 720), {1024, 768}, {960, 1050}})
        {
            const std::string name = fmt::format("{}-{}-{}x{}", row.name, locale->Code(), size.x, size.y);
            SCOPED_TRACE(name);
            // Language and size are set while the windows are closed, so each combination opens a
            // fresh window and none inherits the layout of the last.
            AppInterface::LocalizationManager->SetActiveLocale(locale);
            game.Play(fmt::format("size {} {}", size.x, size.y));
            row.open(game);
            game.Wait(1);
            if (pictures)
                game.Play(fmt::format("shot \"{}/{}.png\"", pictures, name));
            ExpectEverythingInItsPlace();
            Gallery::CloseWindows(game);
        }
    EXPECT_EQ(errors.Text(), "");
}

TEST_P(Shown, SpendsOnlyByButtonsThatWaitForACalmMoment)
{
    const Gallery::Row& row = *std::ranges::find(Gallery::Rows(), GetParam(), &Gallery::Row::name);
    if (row.isForDevelopers)
        return;
    DrivenGame game;
    Gallery::EnterTown(game);
    if (row.prepare)
        row.prepare(game);
    // With an empty purse a purchase could fail, and a button that lacks its mark would look
    // harmless.
    AppInterface::CurrencyManager->DebugAddGold(100'000);
    AppInterface::CurrencyManager->DebugAddGems(1000);
    // A press may lead anywhere, so the windows are closed after each round and the row's window
    // is opened again. Each path is pressed at most once, and the loop ends when no new button is
    // left.
    for (std::set<std::string> pressed;; Gallery::CloseWindows(game))
    {
        row.open(game);
        game.Wait(1);
        Button* button = NextThatSpendsNothing(pressed);
        if (!button)
            break;
        const std::string path = PathOf(button->Object());
        const Belongings before;
        button->Click();
        game.Wait(0.5f);
        EXPECT_FALSE(Belongings().HasPaidSince(before)) << path << " lacks \"spends\"";
    }
}

INSTANTIATE_TEST_SUITE_P(Windows, Shown, testing::ValuesIn(NamesOfWindows()),
                         [](const auto& window) { return window.param; });
