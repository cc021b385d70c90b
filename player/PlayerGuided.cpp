// What the player does because the game asks for it.
#include "Player.h"
#include "Sight.h"
#include "engine/scene/SceneSearch.h"
#include "engine/ui/Button.h"
#include "items/model/BaseItemTappableUI.h"
#include "quests/hints/DragHand.h"
#include "ui/menus/DefaultMenu.h"
#include "ui/widgets/UIPointer.h"
#include "world/GameLevel.h"
#include "world/GridUtil.h"
#include "world/land/TapToClear.h"

bool Player::FollowTheGame()
{
    // The order matters: AnswerWindow is true as long as a window is open, so hands and pointers
    // on the board are followed only when none is.
    return ReadDialog() || AnswerWindow() || FollowHand() || FollowPointer();
}

bool Player::LeaveAllWindows()
{
    for (int tries = 0; tries < 80; ++tries)
        if (!ReadDialog() && !AnswerWindow())
            return true;
    return false;
}

bool Player::ReadDialog()
{
    static const std::set<std::string> onwards{"FirstTap", "SecondTap", "LastTap", "Anywhere"};
    for (const SceneObject* button : Sight::Buttons())
        if (onwards.contains(button->Name()) && mouse.Press(*button))
            return mouse.Rest(3), true;
    return false;
}

/// Takes what is given and what it points at, says no to questions and offers, and closes it.
bool Player::AnswerWindow()
{
    if (!Sight::TopWindow())
        return false;
    const auto press = [this](const char* name) { return mouse.Press(name); };
    // The first button found wins, so agreeing comes before No and Close. The last chance question
    // is answered ahead of the list, or No would be pressed there.
    if (FollowPointer() || (Sight::TopWindow()->Name() == "LastChanceQuestion" && press("Yes")) ||
        std::ranges::any_of(
            std::array{"Let's cook!", "Learn", "Got it!", "Done", "Continue", "Skip", "Confirm", "No", "Close"}, press))
        return _puzzledFor = 0, true;

    // Eleven looks rest a second each and the twelfth presses Escape. A button that works starts
    // the count anew.
    if (++_puzzledFor % 12 == 0) // until then it may be a scene that ends by itself
        mouse.Escape();
    else
        mouse.Rest(1);
    return true;
}

/// Nobody follows the same hint for ever.
bool Player::IsStillNew(Referable& hint)
{
    constexpr int patience = 5;
    // Forgets hints that no longer exist, so that a new one at the same address isn't taken for an
    // old one.
    std::erase_if(_followedHints, [](const auto& followed) { return !followed.first; });
    // A hint is followed on its first five looks, one when it is added and four here; the sixth is
    // refused.
    for (auto& [followed, times] : _followedHints)
        if (followed.Get() == &hint)
            return ++times <= patience;
    _followedHints.emplace_back(&hint, 1);
    return true;
}

bool Player::FollowPointer()
{
    const DefaultMenu* window = Sight::TopWindow();
    for (UIPointer* pointer : Scene::FindAll<UIPointer>())
    {
        const SceneObject& place = *pointer->Object().Parent();
        // A button below the pointer's parent is preferred to one around it.
        const Button* button = place.FindBelow<Button>() ? place.FindBelow<Button>() : place.FindAbove<Button>();
        // With a window open, pointers outside it don't count. IsStillNew comes last, so a pointer
        // whose button can't be pressed yet keeps its five looks.
        if (button && button->interactable && (!window || place.IsBelow(window->Object())) && IsStillNew(*pointer))
            return mouse.Press(button->Object());
    }
    return false;
}

bool Player::FollowHand()
{
    const auto hands = GameLevel::Current ? Scene::FindAll<TappyHand>() : std::vector<TappyHand*>();
    const auto hand = std::ranges::find_if(hands, [this](TappyHand* any) { return IsStillNew(*any); });
    if (hand == hands.end())
        return false;

    const auto* item = (*hand)->FindAbove<BaseItemScript>();
    // A dragging hand asks for the item to be carried to its goal; any other hand on an item asks
    // for a tap.
    if (const auto* drag = dynamic_cast<DragHand*>(*hand))
        return item && mouse.Carry(*item, GridUtil::ToGridPoint(drag->Destination()));
    if (item)
        return mouse.Tap(*item);
    const SceneObject& place = *(*hand)->Object().Parent();
    // A hand on a cloud's price tag has no item above it and means that the fog should be paid
    // for.
    for (const TapToClear* cloud : Scene::FindAll<TapToClear>())
        if (cloud->energyUIAttach.Get() == &place)
            return Pay(*cloud);
    const auto* thing = place.FindAbove<BaseItemTappableUI>();
    return thing && (mouse.Press("Card/Feed") || mouse.Tap(*thing, place.Position()));
}
