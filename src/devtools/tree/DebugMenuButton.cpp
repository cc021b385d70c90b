/*
 * Turns a button into the picture of one node, or into a blank cell that can't be pressed.
 * Populate links the node, and OnFrame then reads its state each frame, so a change of the node
 * shows without a call from it.
 */
#include "devtools/tree/DebugMenuButton.h"

#include "devtools/tree/DebugMenuItem.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(DebugMenuButton)

void DebugMenuButton::Populate(DebugMenuItem& item)
{
    Object().SetName("Button_" + item.Name());
    text->SetText(item.Name());
    Show(foldoutImage, !item.Children.empty());
    debugItem = &item;
}

void DebugMenuButton::Populate(DebugMenuItem& item, Color color)
{
    background->color = color;
    Populate(item);
}

void DebugMenuButton::MakeFiller()
{
    Object().SetName("_FillerButton");
    button->interactable = false;
    // Without a node OnFrame leaves the colours alone.
    debugItem = nullptr;
    for (SceneObject* child : Object().Children())
        child->SetActive(false);
}

void DebugMenuButton::OnFrame()
{
    constexpr Color yellow{1, 0.92f, 0.016f, 1};
    if (debugItem)
        text->color = foldoutImage->color = debugItem->Active() ? yellow : DefaultColor;
}
