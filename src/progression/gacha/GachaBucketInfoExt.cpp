/*
 * Turns one entry of a bucket's item list into an item prefab and its quantity. An entry without a
 * quantity, or with a name that has no prefab, gives none, and GachaBucketViewModel then leaves it
 * out.
 */
#include "progression/gacha/GachaBucketInfoExt.h"

#include "engine/scene/SceneObject.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "params/ParameterText.h"

std::optional<ItemQuantity> GachaBucketInfoExt::GetGachaBucketItem(const PryxParameters::GachaBucketInfo& bucket,
                                                                   int itemIndex)
{
    const std::string text = bucket.Items(itemIndex);
    const auto [name, quantity] = ParameterText::ToNumbered(text);
    if (!quantity)
        return {};
    BaseItemScript* item = ItemFactory::GetPrefabBaseItemByName(std::string(name));
    if (!item)
        return {};
    return ItemQuantity{item, *quantity};
}
