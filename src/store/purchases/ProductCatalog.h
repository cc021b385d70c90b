#pragma once

#include "engine/content/DataAsset.h"

#include <map>
#include <vector>

enum class ProductType
{
    Consumable,
    NonConsumable,
    Subscription
};
DESCRIBE_ENUM(ProductType, Consumable, NonConsumable, Subscription)

struct ProductCatalogItem
{
    std::string id;
    ProductType type = ProductType::Consumable;
    std::map<std::string, std::string> storeIds; // by store, where one knows it under another id
    double price = 0;                            // in dollars
    std::string title;                           // a text key

    /// Whole millionths, in which 4.35 is exactly that.
    std::int64_t PriceInMillionths() const;

    DESCRIBE(ProductCatalogItem, (), (id, type, storeIds, price, title))
};

/// Everything that is sold for real money.
class ProductCatalog final : public DataAsset
{
public:
    std::vector<ProductCatalogItem> products;

    static const ProductCatalog& LoadDefaultCatalog();
    const ProductCatalogItem* Find(const std::string& id) const;

    DESCRIBE(ProductCatalog, (DataAsset), (products))
};
