#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Sprite.h"

#include <string>
#include <vector>

class BaseItemScript;

/// Marks a text field that holds the id of a store product, for tools that offer the catalogue to choose from.
using SKUSelectAttribute = std::string;

namespace Purchasing
{
enum class CostType
{
    Gold,
    Gems,
    IAP, // a store product
    Energy,
    Items,
    None,
    AdVideo // paid by watching, never charged
};
DESCRIBE_ENUM(CostType, Gold, Gems, IAP, Energy, Items, None, AdVideo)

/// One price.
struct StoreCost
{
    static constexpr const char* kLocalizationKey_Free = "Free";
    static constexpr const char* kLocalizationKey_WATCH = "WATCH";

    CostType costType = CostType::Gold;
    int currencyCost = 0;
    SKUSelectAttribute skuCost; // as authored; compare SKUCost
    Ref<BaseItemScript> itemCost;

    static StoreCost Of(CostType type, int amount = 0);
    bool operator==(const StoreCost& other) const;

    bool CanAfford() const;
    /// Charges without asking; test CanAfford in the same call.
    void SubtractCurrency() const;
    void LogSpent(const std::string& source, const std::string& description) const;
    ::Sprite Icon() const;
    std::string ToString(bool icon = false) const;
    /// The same two for bindings.
    std::string Text() const { return ToString(); }
    std::string TextWithIcon() const { return ToString(true); }
    std::string SKUCost() const;
    bool IsProduct(const std::string& productId) const { return costType == CostType::IAP && SKUCost() == productId; }
    /// Opens the shop where the missing thing is sold.
    void DirectToStore() const;

    DESCRIBE(StoreCost, (), (costType, currencyCost, skuCost, itemCost, CanAfford, Icon, Text, TextWithIcon, SKUCost))
};

/// Several prices, charged together.
struct MultiStoreCost
{
    std::vector<StoreCost> costs;

    bool CanAfford() const;
    StoreCost MainCost() const;
    void SubtractCurrency() const;
    void LogSpent(const std::string& source, const std::string& description) const;

    DESCRIBE(MultiStoreCost, (), (costs, CanAfford, MainCost))
};
}
