#pragma once

#include "engine/scene/Component.h"

class Label;

/// What the HUD tells about the selected item, and what the player can do with it.
class ItemInfoPanel : public Component
{
public:
    Ref<SceneObject> infoButton, removeButton;
    Ref<Label> itemInfoName, itemInfoDescription;

    /// Shows the selected item of the level; without one nothing changes. An open panel follows the selection.
    void ShowOptions();
    void OnClickInfoButton();
    void OnClickRemoveButton();

    DESCRIBE(ItemInfoPanel, (Component),
             (infoButton, removeButton, itemInfoName, itemInfoDescription, ShowOptions, OnClickInfoButton,
              OnClickRemoveButton))

private:
    void OnEnabled() override;
    void OnDisabled() override;
};
