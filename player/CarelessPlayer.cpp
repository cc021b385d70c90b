/*
 * Plays one random move per call of Move, all drawn from one seeded generator, so that a seed
 * gives the same rolls again. The aiming methods return points for DrivenGame and fall back on
 * Anywhere when they find no target.
 */
#include "CarelessPlayer.h"

#include "Sight.h"
#include "app/DrivenGame.h"
#include "engine/platform/Screen.h"
#include "engine/ui/UiRect.h"
#include "engine/view/Camera.h"
#include "ui/menus/DefaultMenu.h"

void CarelessPlayer::Move()
{
    // One roll from 0 to 99 settles the kind of move, and each bound is the sum of the shares so
    // far: 35 in 100 for a button, 25 for an item, 6 for a double tap.
    const auto roll = _dice() % 100;
    if (roll < 35)
        _game.Tap(AnyButton());
    else if (roll < 60)
        _game.Tap(AnyItem());
    else if (roll < 66)
    {
        // Picked once, so that both taps land on the same pixel.
        const glm::vec2 point = AnyItem();
        _game.Tap(point);
        _game.Tap(point);
    }
    else if (roll < 74)
        _game.Tap(Anywhere());
    else if (roll < 88)
    {
        // The roll is used again: 79 drags from item to item, 84 from anywhere to anywhere. The
        // start is drawn in its own statement, because the order of arguments isn't fixed and the
        // dice would differ.
        const glm::vec2 from = roll < 83 ? AnyItem() : Anywhere();
        _game.Drag(from, roll % 2 ? AnyItem() : Anywhere());
    }
    else if (roll < 94)
        _game.Play("key escape");
    else if (roll < 96)
        _game.Play(roll % 2 ? "scroll 2" : "scroll -2");
    else if (roll < 99)
        _game.Wait(1.5f);
    else
        _game.Skip(TimeSpan::FromMinutes(_dice() % 8 ? 3 : 600));

    if (_game.IsOver()) // the back key on the terms quits
    {
        _game.Restart();
        _game.Wait(1);
    }
}

glm::vec2 CarelessPlayer::Anywhere()
{
    const auto x = _dice() % unsigned(Screen::Size().x);
    return {x, _dice() % unsigned(Screen::Size().y)};
}

glm::vec2 CarelessPlayer::AnyButton()
{
    auto buttons = Sight::Buttons();
    if (const DefaultMenu* window = Sight::TopWindow())
        std::erase_if(buttons, [&](const SceneObject* button) { return !button->IsBelow(window->Object()); });
    // Also keeps the remainder below from dividing by zero.
    if (buttons.empty())
        return Anywhere();
    const UiRect::Area area = buttons[_dice() % buttons.size()]->Rect()->OnScreen();
    return Sight::FromTop(area.corner + area.size / 2.f);
}

glm::vec2 CarelessPlayer::AnyItem()
{
    std::vector<glm::vec2> pixels;
    for (const BaseItemScript* item : Sight::Items())
        if (const glm::vec2 pixel = Camera::Main()->WorldToScreen(item->GetPosition()); Sight::IsOnScreen(pixel))
            pixels.push_back(pixel);
    return pixels.empty() ? Anywhere() : Sight::FromTop(pixels[_dice() % pixels.size()]);
}
