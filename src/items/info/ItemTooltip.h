#pragma once

#include "engine/scene/Component.h"

class BaseItemScript;
class CraftingItemView;
class CraftingRecipeView;

/// Tells a cook who lacks an ingredient how to get it: this way, or that way.
class ItemTooltip : public Component
{
public:
    Ref<SceneObject> itemViewParent;
    Ref<SceneObject> orTemplate;
    Ref<CraftingItemView> itemViewTemplate;
    Ref<CraftingRecipeView> recipeViewTemplate;
    Ref<SceneObject> findButton; // a recipe has its own

    /// Gives the number of ways.
    int PopulateObtaining(const BaseItemScript& item);
    /// Leads to one that lies there, or to where it comes from.
    void ShowWay();

    DESCRIBE(ItemTooltip, (Component),
             (itemViewParent, orTemplate, itemViewTemplate, recipeViewTemplate, findButton, ShowWay))

private:
    int _itemId = -1;
};
