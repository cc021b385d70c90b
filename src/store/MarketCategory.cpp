#include "store/MarketCategory.h"

#include "engine/core/Types.h"
#include "items/kinds/Decoration.h"
#include "items/model/BaseItemScript.h"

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
    return goods && goods->Find<Decoration>() && goods->HasAnyStored();
}

const MarketCategoryItem* MarketCategory::ItemOf(const std::string& packName) const
{
    for (const MarketCategoryItem& item : items)
        if (item.pack && item.pack->Name() == packName)
            return &item;
    return nullptr;
}
