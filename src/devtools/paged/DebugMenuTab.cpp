/*
 * Keeps the page it stands for and passes a tap on to the menu, which tells the home tab from the
 * others by comparing addresses.
 */
#include "devtools/paged/DebugMenuTab.h"

#include "devtools/paged/DebugMenu.h"
#include "engine/core/Types.h"
#include "engine/ui/Label.h"

REGISTER_TYPE(Tindlevark::Debug::DebugMenuTab)

namespace Tindlevark::Debug
{
void DebugMenuTab::SetupWithData(const DebugMenuPageData& debugMenuPageData, DebugMenu& debugMenu)
{
    _pageData = debugMenuPageData;
    _debugMenu = &debugMenu;
    if (tabText)
        tabText->SetText(_pageData.DisplayText);
}

void DebugMenuTab::DidTapDebugMenuTab()
{
    _debugMenu->DidTapDebugMenuTab(*this);
}
}
