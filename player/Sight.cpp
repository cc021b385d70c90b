/*
 * Reads the present state of the game for a player who decides by what is shown: pressable
 * controls, the uppermost window, the current level, and items outside the fog. The functions keep
 * nothing between calls, so an answer holds for the moment it was asked. The lookups by name and
 * by kind narrow down wider ones, and the pixel helpers work on the present screen size.
 */
#include "Sight.h"

#include "engine/platform/Screen.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UiCanvas.h"
#include "engine/ui/UiRect.h"
#include "frame/AppInterface.h"
#include "frame/levels/SceneManifest.h"
#include "items/model/ItemFactory.h"
#include "ui/menus/DefaultMenu.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

std::vector<SceneObject*> Sight::Buttons()
{
    std::vector<SceneObject*> buttons;
    // A part that is a Button must be interactable and enabled; a Toggle is taken in whatever
    // state it is.
    for (const auto& canvas : UiCanvas::Shown())
        for (Component* part : canvas->Object().FindAllBelow<Component>(false))
            if (const auto* button = dynamic_cast<Button*>(part);
                button ? button->interactable && button->IsEnabled() : dynamic_cast<Toggle*>(part) != nullptr)
                buttons.push_back(&part->Object());
    return buttons;
}

std::vector<SceneObject*> Sight::Buttons(const std::string& name)
{
    const auto fits = [&](const SceneObject* button)
    {
        // "Card/Cook" fits a button named Cook whose path ends in "/Card/Cook/". The slash in
        // front keeps half a name, like "ard/Cook", from fitting.
        return (name.ends_with(button->Name()) && button->GetScenePath().ends_with("/" + name + "/")) ||
               std::ranges::any_of(button->FindAllBelow<Label>(false), [&](auto* any) { return any->text == name; });
    };
    auto buttons = Buttons();
    std::erase_if(buttons, std::not_fn(fits));
    return buttons;
}

DefaultMenu* Sight::TopWindow()
{
    const UIManager* windows = AppInterface::UIManager;
    if (!windows)
        return nullptr;
    // System windows come before normal ones. The result is also null when the uppermost menu is
    // no DefaultMenu.
    if (const auto system = windows->SystemStack()->MenuStack(); !system.empty())
        return dynamic_cast<DefaultMenu*>(system.back());
    return windows->AnyNonOverlayWindowOpen() ? dynamic_cast<DefaultMenu*>(windows->NormalStack()->MenuStack().back())
                                              : nullptr;
}

bool Sight::IsHome()
{
    return GameLevel::Current && GameLevel::Current->Type() == LevelType::HOME;
}

bool Sight::IsOn(const SceneManifestEntry* level)
{
    return level ? GameLevel::Current && level->LevelIdentifier() == GameLevel::Current->LevelIdentifier() : IsHome();
}

bool Sight::IsOnScreen(glm::vec2 pixel)
{
    return UiRect::Area{{0, 0}, Screen::Size()}.Contains(pixel);
}

glm::vec2 Sight::FromTop(glm::vec2 pixel)
{
    // On a screen 720 high, 0 becomes 719 and 719 becomes 0, so a second call gives the first
    // pixel back.
    return {pixel.x, float(Screen::Size().y) - 1 - pixel.y};
}

BaseItemScript& Sight::Kind(const std::string& name)
{
    return *ItemFactory::GetPrefabBaseItemByName(name);
}

std::vector<BaseItemScript*> Sight::Items()
{
    auto items = LevelItems::All();
    std::erase_if(items,
                  [](auto* item) { return !LevelItems::Ground()->IsPositionInteractable(item->GetGridPoint()); });
    return items;
}

std::vector<BaseItemScript*> Sight::Items(const BaseItemScript& kind)
{
    return LevelItems::WithId(kind.uniqueId, true);
}
