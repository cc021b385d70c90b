/*
 * A tap on a toggle and a call from code both go through SetCurrentTab, which stores the tab,
 * shows its page, hides the others and raises TabChanged. After a call from code the toggles are
 * set without notice, so that they don't call back.
 */
#include "ui/widgets/TabbedView.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Toggle.h"

REGISTER_TYPE(TabbedView)

void TabbedView::OnCreated()
{
    SetCurrentTab(defaultTab);
    for (int tab = 0; tab < int(tabButtons.size()); ++tab)
        tabButtons[std::size_t(tab)]->onChanged.Raised.Add(static_cast<Referable*>(this),
                                                           [this, tab] { OnToggled(tab); });
}

void TabbedView::OnToggled(int tab)
{
    // The toggle that goes off reports too, but only the one that came on chooses a page.
    if (!tabButtons[std::size_t(tab)]->isOn)
        return;
    _isFromToggle = true;
    SetCurrentTab(tab);
    _isFromToggle = false;
}

void TabbedView::SetCurrentTab(int tab)
{
    if (tab == _currentTab && !allowTabReload)
        return;
    _currentTab = tab;
    UpdateAllTabs();
    TabChanged.Raise(tab);
}

void TabbedView::UpdateAllTabs()
{
    for (int tab = 0; tab < int(tabs.size()); ++tab)
        if (const auto& page = tabs[std::size_t(tab)])
            page->SetActive(tab == _currentTab);
    if (_isFromToggle)
        return; // its group has switched the others off
    for (int tab = 0; tab < int(tabButtons.size()); ++tab)
        tabButtons[std::size_t(tab)]->SetWithoutNotice(tab == _currentTab);
}

void TabbedView::EnableAllTabs()
{
    // _currentTab stays as it is, so UpdateAllTabs can return to the single page.
    for (const auto& page : tabs)
        if (page)
            page->SetActive(true);
}
