/*
 * Moves a group of buttons into the grid and pads it with fillers to whole lines, so that the next
 * group starts on a fresh one.
 */
#include "devtools/tree/DebugMenuContainer.h"

#include "devtools/tree/DebugMenuButton.h"
#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/ListLayout.h"

REGISTER_TYPE(DebugMenuContainer)

void DebugMenuContainer::OnCreated()
{
    _fixedRowCount = menuItemContainer->Find<ListLayout>()->fixedCount;
    if (_fixedRowCount <= 0)
        Log::Error("Debug menu container is not set to fixed row count, visuals may be buggy.");
}

void DebugMenuContainer::AddButtons(const std::vector<DebugMenuButton*>& buttons)
{
    for (const DebugMenuButton* button : buttons)
    {
        button->Object().SetParent(menuItemContainer, false);
        button->Object().SetLocalScale(1);
    }
    // With a fixed count of 4, six buttons get two fillers, for cells 6 and 7. An empty group gets
    // none, as 0 % 4 is 0, so front() isn't reached.
    for (int cells = int(buttons.size()); _fixedRowCount > 0 && cells % _fixedRowCount != 0; ++cells)
        Instantiate(*buttons.front(), menuItemContainer).MakeFiller();
}

void DebugMenuContainer::Cleanup()
{
    DestroyChildren(*menuItemContainer);
}
