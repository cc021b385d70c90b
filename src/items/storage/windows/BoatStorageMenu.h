#pragma once

#include "ui/menus/DefaultMenu.h"

class CraftingItemView;

/// Asks a player who leaves a journey's level whether what lies there comes along.
class BoatStorageMenu : public DefaultMenu
{
public:
    Ref<CraftingItemView> itemViewTemplate;
    Ref<SceneObject> itemGrid;

    /// With either answer; not when the window is only closed.
    Event<> Confirmed;

    void UpdateUI();
    void TakeAllButtonWasPressed() { Answer(true); }
    void LeaveItemsButtonWasPressed() { Answer(false); }

    DESCRIBE(BoatStorageMenu, (DefaultMenu),
             (itemViewTemplate, itemGrid, TakeAllButtonWasPressed, LeaveItemsButtonWasPressed))

private:
    void OnStart() override { UpdateUI(); }
    void Answer(bool takesItems);
};
