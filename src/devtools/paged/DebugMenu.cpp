/*
 * Shows a page as a grid of buttons and keeps the row of tabs in step. Opening a page refills the
 * grid and appends one tab, while closing empties both and leaves a fresh home tab.
 * InitializeHomePage() has to come before the first tap, as it stores the home page and makes that
 * tab.
 */
#include "devtools/paged/DebugMenu.h"

#include "devtools/paged/DebugMenuItem.h"
#include "devtools/paged/DebugMenuTab.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/ListLayout.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UiLayout.h"

REGISTER_TYPE(Tindlevark::Debug::DebugMenu)

namespace Tindlevark::Debug
{
void DebugMenu::OnCreated()
{
    debugMenuItemParent->cellSize = itemTemplate->Find<UiRect>()->size;
}

void DebugMenu::InitializeHomePage(const DebugMenuPageData& homePageData)
{
    _homePageData = homePageData;
    CloseAll();
}

void DebugMenu::OpenOrClose()
{
    if (_isClosed)
        ShowDebugMenuPage(_homePageData);
    else
        CloseAll();
}

void DebugMenu::CloseAll()
{
    DestroyChildren(debugMenuItemParent->Object());
    DestroyChildren(*debugMenuTabParent);
    // The earlier home tab went with the row. The new one gets an empty page, because a tap on it
    // is answered by OpenOrClose() and not by its data.
    _homeTab = &Instantiate(*homeTabTemplate, debugMenuTabParent);
    _homeTab->SetupWithData({}, *this);
    _isClosed = true;
    OnClose.Raise();
}

void DebugMenu::ShowDebugMenuPage(const DebugMenuPageData& page)
{
    SceneObject& grid = debugMenuItemParent->Object();
    DestroyChildren(grid);
    Instantiate(*tabTemplate, debugMenuTabParent).SetupWithData(page, *this);
    for (const auto& data : page.DebugMenuDatas)
        Instantiate(*itemTemplate, &grid).SetupWithData(data);
    _isClosed = false;

    if (auto* scroll = grid.FindAbove<ScrollView>())
    {
        UiLayout::RunNow();
        scroll->SetNormalizedPosition({0, 1});
    }
}

void DebugMenu::DidTapDebugMenuTab(const DebugMenuTab& tab)
{
    if (&tab == _homeTab)
        return OpenOrClose();
    // In the trail home, A, B a tap on A removes A and B, and ShowDebugMenuPage() then appends A
    // again.
    const std::vector<SceneObject*> trail = debugMenuTabParent->Children();
    std::for_each(std::ranges::find(trail, &tab.Object()), trail.end(), [](SceneObject* left) { Destroy(left); });
    ShowDebugMenuPage(tab.PageData());
}
}
