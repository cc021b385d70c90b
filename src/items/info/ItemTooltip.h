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

    /// Gives the number of ways.
    int PopulateObtaining(const BaseItemScript& item);

    DESCRIBE(ItemTooltip, (Component), (itemViewParent, orTemplate, itemViewTemplate, recipeViewTemplate))
};
