#pragma once

#include "progression/compendium/CompendiumPage.h"

#include <vector>

class CraftingItemView;
class Image;

/// All ribbons and trophies in one strip, over a bar that reaches to the last one that is discovered.
class CompendiumRibbonsPage : public CompendiumPage
{
public:
    Ref<SceneObject> itemViewsParent;
    Ref<CraftingItemView> normalRibbonView, bigRibbonView; // templates; the big one is for trophies
    Ref<Image> progressFill;
    Ref<SceneObject> progressDividerParent, progressDividerPrefab;

    DESCRIBE(CompendiumRibbonsPage, (CompendiumPage),
             (itemViewsParent, normalRibbonView, bigRibbonView, progressFill, progressDividerParent,
              progressDividerPrefab))

private:
    /// Where one chain ends and the next begins.
    struct Divider
    {
        Ref<SceneObject> trophy, mark;
    };

    void Fill() override;
    void OnFrame() override;
    /// From 0 in the middle of the first cell to 1 in the middle of the last.
    float PlaceOnStrip(const SceneObject& cell) const;

    Ref<SceneObject> _lastUnlockedItem;
    std::vector<Divider> _dividerItems;
    float _smallWidth = 0, _bigWidth = 0;
};
