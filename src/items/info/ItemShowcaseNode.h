#pragma once

#include "ui/binding/CodelessView.h"

class BaseItemScript;
class ShowcaseNode;

/// Puts an item into a showcase: the one that is set, or else the one that is bound.
class ItemShowcaseNode : public CodelessView
{
public:
    Ref<BaseItemScript> shownItem;
    PropertyRef shownItemProperty;
    Ref<ShowcaseNode> showcaseNode;
    float itemScaleFactor = 0.8f;

    BaseItemScript* ShownItem() const { return shownItem; }
    void SetShownItem(BaseItemScript* item);

    DESCRIBE(ItemShowcaseNode, (CodelessView),
             (shownItem, shownItemProperty, showcaseNode, itemScaleFactor, ShownItem, SetShownItem))

private:
    std::vector<PropertyRef*> Properties() override { return {&shownItemProperty}; }
    void UpdateUI() override;

    Ref<BaseItemScript> _showingItem;
};
