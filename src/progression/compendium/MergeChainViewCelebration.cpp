/*
 * Shows a chain followed from its root item, with no record needed, and gives its cells and arrows
 * fixed sizes.
 */
#include "progression/compendium/MergeChainViewCelebration.h"

#include "engine/core/Types.h"
#include "engine/ui/UiRect.h"
#include "items/info/CraftingItemView.h"
#include "items/model/BaseItemScript.h"

REGISTER_TYPE(CompendiumMergeChain)
REGISTER_TYPE(CompendiumMergeChainGroup)
REGISTER_TYPE(MergeChainViewCelebration)

void MergeChainViewCelebration::Populate(const CompendiumMergeChain& mergeChain)
{
    constexpr glm::vec2 cellSize{160, 160}, arrowSize{40, 160};
    ShowChain(mergeChain.Name(), ChainFrom(mergeChain.rootBaseItem));
    // Runs after ShowChain, which makes these children. A part without a CraftingItemView is taken
    // for an arrow.
    for (SceneObject* part : itemViewParent->Children())
        UiRect::Of(*part).SetSize(part->Find<CraftingItemView>() ? cellSize : arrowSize);
}
