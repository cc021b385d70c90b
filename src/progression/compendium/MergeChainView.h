#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"
#include "params/records/CompendiumInfo.h"
#include "progression/compendium/MergeChain.h"

class CraftingItemView;
class Label;

/// A merge chain as a row of cells with arrows between them, and how much of it is discovered.
class MergeChainView : public Component
{
public:
    Ref<CraftingItemView> itemViewPrefab, lastItemViewPrefab; // the second may be missing
    Ref<SceneObject> arrowPrefab;
    Ref<SceneObject> itemViewParent;
    Ref<Label> titleText, progressText; // either may be missing

    Event<BaseItemScript*> UnlockedItemClicked;

    void Populate(const PryxParameters::CompendiumInfo& record);

    DESCRIBE(MergeChainView, (Component),
             (itemViewPrefab, lastItemViewPrefab, arrowPrefab, itemViewParent, titleText, progressText))

protected:
    void ShowChain(const std::string& title, const MergeChain& chain);
};
