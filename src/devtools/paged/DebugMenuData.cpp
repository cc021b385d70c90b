/*
 * Turns nested lists of buttons into pages. A page button carries its page in its action, so a tap
 * needs nothing but the menu, which has to outlive the button.
 */
#include "devtools/paged/DebugMenuData.h"

#include "devtools/paged/DebugMenu.h"

namespace Tindlevark::Debug
{
DebugMenuData DebugMenuData::NewPageData(const std::string& pageTitle, std::vector<DebugMenuData> pageItems,
                                         DebugMenu& debugMenu)
{
    // Captured by value below; copying it copies pointers to the buttons, not the pages nested
    // under them.
    const DebugMenuPageData page(pageTitle, std::move(pageItems));
    return {.ButtonText = pageTitle,
            .ButtonAction = [page, &debugMenu] { debugMenu.ShowDebugMenuPage(page); },
            .IsNewPage = true};
}

DebugMenuPageData::DebugMenuPageData(std::string tabText, std::vector<DebugMenuData> debugMenuDatas)
    : DisplayText(std::move(tabText))
{
    for (DebugMenuData& data : debugMenuDatas)
        DebugMenuDatas.push_back(std::make_shared<DebugMenuData>(std::move(data)));
}
}
