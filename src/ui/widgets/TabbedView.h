#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

#include <vector>

class Toggle;

/// Pages of which one is shown. Each has a toggle.
class TabbedView : public Component
{
public:
    std::vector<Ref<Toggle>> tabButtons;
    std::vector<Ref<SceneObject>> tabs; // beside them
    int defaultTab = 0;
    bool allowTabReload = false; // choosing the shown page again tells it anew

    Event<int> TabChanged;

    int CurrentTab() const { return _currentTab; } // -1 before the first choice
    void SetCurrentTab(int tab);

    void UpdateAllTabs();
    void EnableAllTabs();

    DESCRIBE(TabbedView, (Component), (tabButtons, tabs, defaultTab, allowTabReload, CurrentTab, SetCurrentTab))

private:
    void OnCreated() override;
    void OnToggled(int tab);

    int _currentTab = -1;
    bool _isFromToggle = false;
};
