/*
 * Gives the tab of a recipe and hangs a copy of the interface's arrow on a card.
 */
#include "kitchen/appliances/menu/RecipePointer.h"

#include "engine/ui/ScrollView.h"
#include "frame/util/TransformUtil.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "ui/menus/UIManager.h"

int RecipePointer::TabOf(const PryxParameters::RecipeInfo& recipe)
{
    return RecipeInfoExt::IsSignatureDish(recipe) ? 1 : 0;
}

SceneObject* RecipePointer::Show(SceneObject& anchor, const SceneObject& card)
{
    constexpr float spacing = 50;
    // A card outside a scroll view stays where it is, and the arrow is still hung.
    if (auto* list = card.FindAbove<ScrollView>())
        TransformUtil::ScrollTo(*list, card, spacing);
    const SceneObject* arrow = AppInterface::UIManager->uiPointerPrefab;
    return arrow ? &Instantiate(*arrow, &anchor) : nullptr;
}
