#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

#include <array>
#include <string>
#include <vector>

class BaseItemScript;
class Button;
class CraftingItemView;
class TextField;
class Toggle;

/// Every kind of item there is, by category and by search, for a developer to pick one.
class DebugMenuItemList : public Component
{
public:
    /// A category. An item may be in several and has one cell in all of them.
    struct ItemType
    {
        Ref<Toggle> toggle;
        std::vector<Ref<BaseItemScript>> Items;
        std::vector<Ref<CraftingItemView>> ItemViews; // beside them

        DESCRIBE(ItemType, (), (toggle))
    };

    Ref<SceneObject> itemViewParent;
    Ref<CraftingItemView> itemViewTemplate;
    Ref<TextField> inputField;
    Ref<Button> allButton, noneButton;
    ItemType ingredients, food, harvestables, trucks, ribbons, decorations, npcs, tools, repairables, clearables,
        others;

    Event<BaseItemScript&> ItemClicked;

    void SetAllOn(bool value);
    void UpdateUI();
    /// `search` is in small letters; `searchId` is the same as a number, or -1.
    static bool SearchMatch(const std::string& search, int searchId, const BaseItemScript& item);

    DESCRIBE(DebugMenuItemList, (Component),
             (itemViewParent, itemViewTemplate, inputField, allButton, noneButton, ingredients, food, harvestables,
              trucks, ribbons, decorations, npcs, tools, repairables, clearables, others))

private:
    void OnStart() override;
    std::array<ItemType*, 11> ItemTypes();
    void ClassifyItem(BaseItemScript& item);
    CraftingItemView& MakeCell(BaseItemScript& item);
};
