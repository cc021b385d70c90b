#include "Gallery.h"
#include "Logged.h"
#include "app/DrivenGame.h"
#include "engine/platform/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UiGroup.h"
#include "frame/AppInterface.h"
#include "hud/overlays/ScreenSpaceItemUI.h"
#include "ui/binding/LocalizationManager.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/SwipeRect.h"

namespace
{
std::string PathOf(const SceneObject& object)
{
    return (object.Parent() ? PathOf(*object.Parent()) + "/" : "") + object.Name();
}

/// What scrolls, follows the world or can't be seen may lie anywhere.
bool MustBeOnScreen(const SceneObject& object)
{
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

    const UiRect::Area screen{glm::vec2(-1), glm::vec2(Screen::Size()) + 2.f};
    for (const Button* button : interface.FindAllBelow<Button>(false))
    {
        const UiRect::Area area = button->Object().Rect()->OnScreen();
        const bool isOnScreen = screen.Contains(area.corner) && screen.Contains(area.corner + area.size);
        EXPECT_TRUE(isOnScreen || !MustBeOnScreen(button->Object()))
            << PathOf(button->Object()) << " is off the screen";
    }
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
    const Gallery::Row& row = *std::ranges::find(Gallery::Rows(), GetParam(), &Gallery::Row::name);
    const char* pictures = std::getenv("FENWOBLE_GALLERY");
    DrivenGame game(Launch{.isForDevelopers = row.isForDevelopers});
    Gallery::EnterTown(game);
    const Logged errors(LogLevel::Error);
    if (row.prepare)
        row.prepare(game);

    for (const auto& locale : AppInterface::LocalizationManager->GetSupportedLocales())
        for (const glm::ivec2 size : {glm::ivec2(1280, 720), {1024, 768}, {960, 1050}})
        {
            const std::string name = fmt::format("{}-{}-{}x{}", row.name, locale->Code(), size.x, size.y);
            SCOPED_TRACE(name);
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

INSTANTIATE_TEST_SUITE_P(Windows, Shown, testing::ValuesIn(NamesOfWindows()),
                         [](const auto& window) { return window.param; });
