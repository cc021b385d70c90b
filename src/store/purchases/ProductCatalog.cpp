/*
 * Loads the product catalogue, finds items by ID and gives prices in whole millionths.
 */
#include "store/purchases/ProductCatalog.h"

#include "engine/content/Content.h"
#include "engine/core/Rounding.h"

REGISTER_TYPE(ProductCatalogItem)
REGISTER_TYPE(ProductCatalog)

std::int64_t ProductCatalogItem::PriceInMillionths() const
{
    // Rounded rather than cut off, since a double can't hold 4.35 exactly and the result must be
    // 4,350,000.
    return ToNearest<std::int64_t>(price * 1e6);
}

const ProductCatalog& ProductCatalog::LoadDefaultCatalog()
{
    return Content::Asset<ProductCatalog>("Store/ProductCatalog");
}

const ProductCatalogItem* ProductCatalog::Find(const std::string& id) const
{
    const auto found = std::ranges::find(products, id, &ProductCatalogItem::id);
    return found == products.end() ? nullptr : &*found;
}
