#include "store/MarketCategory.h"

#include "engine/core/Types.h"
#include "items/kinds/Decoration.h"
#include "items/model/BaseItemScript.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(Purchasing::MarketCategoryItem)
REGISTER_TYPE(Purchasing::MarketCategory)

using namespace Purchasing;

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
    return goods && goods->Find<Decoration>() && (goods->HasAnyStored() || LyingInTown());
}

const BaseItemScript* MarketCategoryItem::LyingInTown() const
{
    const BaseItemScript* goods = ItemPrefab();
    if (!goods || !goods->Find<Decoration>() || goods->HasAnyStored())
        return nullptr;
    GroundManager& land = *GameLevel::Current->Ground;
    auto lying = land.GetItemsWithId(goods->uniqueId, true);
    std::erase_if(lying, [&](const BaseItemScript* item) // up in its place
                  { return land.GetGroundType(item->GetGridPoint()) != GroundType::Default; });
    return land.FirstInSight(lying);
}

const MarketCategoryItem* MarketCategory::ItemOf(const std::string& packName) const
{
    for (const MarketCategoryItem& item : items)
        if (item.pack && item.pack->Name() == packName)
            return &item;
    return nullptr;
}
