#include "store/MarketCategory.h"

#include "engine/core/Types.h"
#include "items/kinds/Decoration.h"
#include "items/model/BaseItemScript.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(Purchasing::MarketCategoryItem)
REGISTER_TYPE(Purchasing::MarketCategory)

using namespace Purchasing;

/// In reach on the land, and not up in its place.
static bool WaitsToBePutAway(const BaseItemScript& decoration)
{
    GroundManager& land = *GameLevel::Current->Ground;
    return std::ranges::any_of(land.GetItemsWithId(decoration.uniqueId, true), [&](const BaseItemScript* item)
                               { return land.GetGroundType(item->GetGridPoint()) == GroundType::Default; });
}

BaseItemScript* MarketCategoryItem::ItemPrefab() const
{
    return pack ? pack->Contents().ItemPrefab() : nullptr;
}

int MarketCategoryItem::Quantity() const
{
    return pack ? pack->Contents().Quantity() : 0;
}

std::string MarketCategoryItem::DisplayName() const
{
    if (!overrideDisplayName.empty())
        return overrideDisplayName;
    return pack ? pack->Contents().DisplayName() : std::string();
}

Sprite MarketCategoryItem::Icon() const
{
    if (overrideIcon)
        return overrideIcon;
    return pack ? pack->Contents().Icon() : Sprite();
}

bool MarketCategoryItem::IsOwned() const
{
    const BaseItemScript* goods = ItemPrefab();
    return goods && goods->Find<Decoration>() && (goods->HasAnyStored() || WaitsToBePutAway(*goods));
}

const MarketCategoryItem* MarketCategory::ItemOf(const std::string& packName) const
{
    for (const MarketCategoryItem& item : items)
        if (item.pack && item.pack->Name() == packName)
            return &item;
    return nullptr;
}
