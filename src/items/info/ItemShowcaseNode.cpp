/*
 * Builds a model of the chosen item and hands it to the ShowcaseNode, but only when the item
 * differs from the one shown last.
 */
#include "items/info/ItemShowcaseNode.h"

#include "engine/core/Types.h"
#include "items/info/ShowcaseNode.h"
#include "items/model/BaseItemScript.h"

REGISTER_TYPE(ItemShowcaseNode)

void ItemShowcaseNode::SetShownItem(BaseItemScript* item)
{
    if (std::exchange(shownItem, item) != item)
        UpdateUI();
}

void ItemShowcaseNode::UpdateUI()
{
    const Ref<BaseItemScript> item = shownItem ? shownItem : shownItemProperty.GetValue<Ref<BaseItemScript>>();
    if (!item || !showcaseNode || item == _showingItem)
        return;
    _showingItem = item;
    SceneObject& model = *item->InstantiateModel(nullptr);
    showcaseNode->SetDisplayedObject(model); // nothing runs there, so a pet stays where it is
    // This is still in time: SetDisplayedObject only drops the old texture, and the new one is
    // rendered in a late frame.
    model.SetLocalScale(itemScaleFactor);
    CodelessView::UpdateUI();
}
