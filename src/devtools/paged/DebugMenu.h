#pragma once

#include "devtools/paged/DebugMenuData.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"

class ListLayout;

namespace Tindlevark::Debug
{
class DebugMenuItem;
class DebugMenuTab;

/// Pages of buttons. A row of tabs is the trail to the page that is shown; its first tab opens and closes the menu.
/// It knows nothing of the game.
class DebugMenu : public Component
{
public:
    Ref<SceneObject> debugMenuTabParent;
    Ref<ListLayout> debugMenuItemParent; // a grid
    Ref<DebugMenuTab> homeTabTemplate, tabTemplate;
    Ref<DebugMenuItem> itemTemplate;

    Event<> OnClose;

    void InitializeHomePage(const DebugMenuPageData& homePageData);
    void OpenOrClose();
    void CloseAll();
    /// At the end of the trail.
    void ShowDebugMenuPage(const DebugMenuPageData& debugMenuPageData);
    void DidTapDebugMenuTab(const DebugMenuTab& debugMenuTab);

    DESCRIBE(DebugMenu, (Component),
             (debugMenuTabParent, debugMenuItemParent, homeTabTemplate, tabTemplate, itemTemplate))

private:
    void OnCreated() override;

    Ref<DebugMenuTab> _homeTab;
    DebugMenuPageData _homePageData;
    bool _isClosed = true;
};
}
