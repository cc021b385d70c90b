/*
 * Plays the game by looking at what it asks for and doing that with the pointer. FollowTheGame is
 * the core: it makes at most one kind of move, in a fixed order of preference, then waits a
 * second. FollowUntil and Settle repeat it with different ends, and both have a limit, so a story
 * that hangs ends the loop. AcceptTerms has to come first, since it creates the game that the rest
 * plays on.
 */
#include "quests/StoryPlayer.h"

#include "app/ScriptTarget.h"
#include "engine/platform/Screen.h"
#include "engine/scene/ObjectUniqueName.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "quests/LevelItems.h"
#include "quests/hints/DragHand.h"
#include "ui/menus/UIManager.h"
#include "ui/windows/QuestionWindow.h"
#include "world/CameraManager.h"

namespace
{
glm::vec2 PixelOf(const glm::vec3& point)
{
    // Aims a little above the given point, so the pointer meets the thing and not the ground at
    // its foot.
    return Camera::Main()->WorldToScreen(point + glm::vec3(0, 0.35f, 0));
}

/// As scripts count them.
glm::vec2 FromTop(glm::vec2 pixel)
{
    // The camera counts pixels from the bottom, the pointer from the top: with a height of 720, y
    // 700 becomes 20.
    return {pixel.x, float(Screen::Size().y) - pixel.y};
}
}

void StoryPlayer::AcceptTerms()
{
    game.emplace(Launch{.dataFolder = folder});
    if (!std::getenv("FENWOBLE_GALLERY"))
        Renderer::Close();
    game->Play("wait 1\ntap \"Let's cook!\"");
}

void StoryPlayer::SavePicture()
{
    if (const char* pictures = std::getenv("FENWOBLE_GALLERY"))
        game->Play(fmt::format("shot \"{}/Story-{:03}.png\"", pictures, ++_pictures));
}

bool StoryPlayer::FollowUntil(const std::function<bool()>& isDone, const std::function<void()>& betweenMoves)
{
    // The test is asked before each move, so nothing is touched when it holds already, and once
    // more at the end, so the last move counts, too.
    for (int moves = 0; moves < 900 && !isDone(); ++moves)
    {
        if (betweenMoves)
            betweenMoves();
        FollowTheGame();
    }
    return isDone();
}

void StoryPlayer::Settle()
{
    int quietMoves = 0;
    // One move sets the count back to 0, so four quiet rounds have to follow each other.
    for (int moves = 0; moves < 200 && quietMoves < 4; ++moves)
        quietMoves = FollowTheGame() ? 0 : quietMoves + 1;
}

bool StoryPlayer::FollowTheGame()
{
    const auto isTapped = [this](const char* button) { return TapIfThere(button); };
    // The chain stops at the first thing that could be done. Named buttons come before windows,
    // windows before dishes, and the hand comes last, because an open window would take the
    // pointer meant for the town.
    const bool hasMoved = std::ranges::any_of(std::array{"FirstTap", "SecondTap", "LastTap", "Anywhere"}, isTapped) ||
                          AnswerWindow() || TakeDish() || FollowHand();
    game->Wait(1);
    return hasMoved;
}

bool StoryPlayer::TapIfThere(const std::string& button)
{
    // A target that can't be found is thrown as invalid_argument, which is an ordinary "no" here.
    // Other exceptions go through to the test.
    try
    {
        const ScriptTarget target(button);
        if (!target.Object().Rect())
            return false;
        const glm::vec2 pixel = target.Pixel();
        // Taken before the tap, so the picture still shows what is tapped.
        SavePicture();
        game->Tap(FromTop(pixel));
        return true;
    }
    catch (const std::invalid_argument&)
    {
        return false;
    }
}

/// Takes what it is offered for coins or for nothing, and closes everything else.
bool StoryPlayer::AnswerWindow()
{
    const UIManager& windows = *AppInterface::UIManager;
    if (!windows.AnyNonOverlayWindowOpen() && windows.SystemStack()->MenuStack().empty())
        return false;
    if (const auto* question = windows.GetMenuOfType<QuestionWindow>(); // it stands above a quest's prize
        question && question->titleText->text == "Having fun?")
        return game->Play("key escape"), true;
    if (TapIfThere("Hooray!") || (windows.GetMenuWithName("PaymentWindow") && TapIfThere("Pay")))
        return true;
    if (const SceneObject* cook = ObjectUniqueName::GetObject("TomatoSoupCookButton"))
    {
        TapOn(*cook);
        // The window is closed below in any case, so the cooking gets a second to begin.
        game->Wait(1);
    }
    SavePicture();
    game->Play("key escape");
    return true;
}

/// A finished dish calls by itself.
bool StoryPlayer::TakeDish()
{
    const BaseItemScript* done = LevelItems::FirstWith<ApplianceScript>(&ApplianceScript::IsCookingReady);
    if (done)
        TapAt(done->GetPosition());
    return done != nullptr;
}

bool StoryPlayer::FollowHand()
{
    const TappyHand* hand = Scene::FindFirst<TappyHand>();
    if (!hand)
        return false;
    // The hand hangs below the thing it points at, so its parent is the target.
    const Ref<SceneObject> target = hand->Object().Parent();
    const auto* drag = dynamic_cast<const DragHand*>(hand);
    SavePicture();
    if (!drag)
        return TapAt(target->Position()), true;

    const glm::vec3 from = target->Position(), to = drag->Destination();
    // Only the start is brought into view. Both pixels are worked out after this, since the view
    // may have moved.
    BringIntoView(from);
    game->Drag(FromTop(PixelOf(from)), FromTop(PixelOf(to)));
    game->Wait(1); // the hand looks anew
    return true;
}

void StoryPlayer::TapOn(const SceneObject& part)
{
    SavePicture();
    const UiRect::Area area = part.Rect()->OnScreen();
    game->Tap(FromTop(area.corner + area.size / 2.f));
}

void StoryPlayer::TapAt(const glm::vec3& point)
{
    BringIntoView(point);
    game->Tap(FromTop(PixelOf(point)));
}

void StoryPlayer::BringIntoView(const glm::vec3& point)
{
    const glm::vec2 screen(Screen::Size());
    // The middle of the screen, where a tap is taken to reach the town. Corner and size are
    // fractions: it reaches from 26% to 86% of the width and from 18% to 78% of the height, so at
    // 1000 by 1000 from 260 to 860 and from 180 to 780.
    if (UiRect::Area{screen * glm::vec2(0.26f, 0.18f), screen * glm::vec2(0.6f, 0.6f)}.Contains(PixelOf(point)))
        return;
    CameraManager::instance->MoveCameraToLocation(point);
    game->Wait(0.1f);
}
