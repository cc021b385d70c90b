/*
 * Holds what is needed to bring a page back: its data and the menu that shows it.
 */
#pragma once

#include "devtools/paged/DebugMenuData.h"
#include "engine/scene/Component.h"

class Label;

namespace Tindlevark::Debug
{
/// One page of the trail.
class DebugMenuTab : public Component
{
public:
    Ref<Label> tabText; // the home tab has none

    // Has to run before a tap, which goes straight to the menu stored here.
    void SetupWithData(const DebugMenuPageData& debugMenuPageData, DebugMenu& debugMenu);
    const DebugMenuPageData& PageData() const { return _pageData; }
    void DidTapDebugMenuTab();

    DESCRIBE(DebugMenuTab, (Component), (tabText, DidTapDebugMenuTab))

private:
    DebugMenuPageData _pageData;
    Ref<DebugMenu> _debugMenu;
};
}
