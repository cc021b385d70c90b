#pragma once

#include "engine/scene/Component.h"

#include <vector>

class DebugMenuButton;

/// Holds the buttons of the tree menu in a grid, in which each group of them begins a new line.
class DebugMenuContainer : public Component
{
public:
    Ref<SceneObject> menuItemContainer; // a grid with a fixed count

    void AddButtons(const std::vector<DebugMenuButton*>& buttons);
    void Cleanup();

    DESCRIBE(DebugMenuContainer, (Component), (menuItemContainer))

private:
    void OnCreated() override;

    int _fixedRowCount = 0;
};
