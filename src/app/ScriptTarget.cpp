/*
 * Finds the object that a script calls by name, and the pixel at which to tap it. The constructor
 * searches shown buttons first, then the level's children, its items and its clouds, and throws if
 * all fail. Pixel works out the place anew at each call, so it follows an object that moves. The
 * object is only pointed to, not owned, so a target must not outlive it.
 */
#include "app/ScriptTarget.h"

#include "engine/platform/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextField.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UiCanvas.h"
#include "engine/view/Camera.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/land/TapToClear.h"

namespace
{
constexpr glm::vec3 middle{0, 0.35f, 0}; // of what stands on a cell

SceneObject* FindButton(const std::string& name)
{
    const auto& canvases = UiCanvas::Shown();
    // Goes from the last canvas to the first, and likewise through the buttons, so the later one
    // wins when two match.
    for (auto canvas = canvases.rbegin(); canvas != canvases.rend(); ++canvas)
    {
        auto buttons = (*canvas)->Object().FindAllBelow<Component>(false);
        std::erase_if(
            buttons, [](Component* one)
            { return !dynamic_cast<Button*>(one) && !dynamic_cast<Toggle*>(one) && !dynamic_cast<TextField*>(one); });
        for (auto button = buttons.rbegin(); button != buttons.rend(); ++button)
        {
            const auto* label = (*button)->FindBelow<Label>();
            // The slashes on both sides make it match whole parts of the path: "Cook" finds
            // ".../FriesCard/Cook/" but not ".../Overcook/". A label must equal the name entirely.
            if ((*button)->Object().GetScenePath().ends_with("/" + name + "/") || (label && label->text == name))
                return &(*button)->Object();
        }
    }
    return nullptr;
}

SceneObject* FindItem(const std::string& name)
{
    const std::size_t mark = name.find('#');
    const std::string kind = name.substr(0, mark);
    // Counted from 1: "Tomato" and "Tomato#1" give items[0], "Tomato#2" gives items[1]. A number
    // of 0 or beyond the last finds nothing, and stoul throws when no digits follow the mark.
    const std::size_t number = mark == name.npos ? 1 : std::stoul(name.substr(mark + 1));
    for (const auto& [id, prefab] : ItemFactory::AllItemPrefabs())
        if (prefab->Object().Name() == kind)
        {
            const auto items = GameLevel::Current->Ground->GetItemsWithId(id, true);
            return number >= 1 && number <= items.size() ? &items[number - 1]->Object() : nullptr;
        }
    return nullptr;
}

SceneObject* FindCloud(const std::string& name)
{
    for (TapToClear* cloud : GameLevel::Current->Object().FindAllBelow<TapToClear>(false))
        if (cloud->Object().Name() == name)
            return cloud->energyUIAttach ? cloud->energyUIAttach.Get() : &cloud->Object();
    return nullptr;
}

SceneObject* FindObject(const std::string& name)
{
    if (SceneObject* button = FindButton(name))
        return button;
    // Before a level is there only buttons can be found; the searches below need
    // GameLevel::Current.
    if (!GameLevel::Current)
        return nullptr;
    if (SceneObject* marker = GameLevel::Current->Object().FindChild(name))
        return marker;
    SceneObject* item = FindItem(name);
    return item ? item : FindCloud(name);
}
}

ScriptTarget::ScriptTarget(const std::string& name) : _name(name), _object(FindObject(name))
{
    if (!_object)
        throw std::invalid_argument(fmt::format("there is no \"{}\"", name));
}

glm::vec2 ScriptTarget::Pixel() const
{
    glm::vec2 pixel;
    // What has a rect is hit at its centre: a corner of 100, 50 with a size of 40, 20 gives 120,
    // 60. Other things are projected by the camera.
    if (const UiRect* rect = _object->Rect())
        pixel = rect->OnScreen().corner + rect->OnScreen().size / 2.f;
    else
        pixel = Camera::Main()->WorldToScreen(_object->Position() + middle);
    if (!UiRect::Area{{0, 0}, Screen::Size()}.Contains(pixel))
        throw std::invalid_argument(fmt::format("\"{}\" is outside of the picture", _name));
    return pixel;
}
