// Labels for a designer's own shelves: they describe an amount on sale, and do nothing.

#include "engine/core/Sprite.h"
#include "store/StoreCost.h"

namespace
{
class MarketCoinUnit : public Component
{
public:
    Sprite coinSprite;
    int gemsCost = 0, coinValue = 0;

    DESCRIBE(MarketCoinUnit, (Component), (coinSprite, gemsCost, coinValue))
};
REGISTER_TYPE(MarketCoinUnit)

class MarketCurrencyUnit : public Component
{
public:
    Sprite currencySprite;
    SKUSelectAttribute productId;

    DESCRIBE(MarketCurrencyUnit, (Component), (currencySprite, productId))
};
REGISTER_TYPE(MarketCurrencyUnit)
}
