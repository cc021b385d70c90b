/*
 * Looks up the item on first use and keeps it; while none is found, each call searches again.
 */
#include "items/model/ItemComponent.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "items/model/BaseItemScript.h"

REGISTER_TYPE(ItemComponent)

BaseItemScript* ItemComponent::BaseItem() const
{
    if (!_baseItem)
        _baseItem = Find<BaseItemScript>();
    return _baseItem;
}
