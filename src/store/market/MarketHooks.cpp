// What a step of the story can do with the market.

#include "items/model/BaseItemScript.h"
#include "store/StoreWindows.h"
#include "store/market/MarketManager.h"
#include "store/market/MarketWindow.h"
#include "ui/menus/UIManager.h"

namespace
{
/// The next one of this pack costs nothing.
class MakeMarketItemFree : public Component
{
public:
    Ref<Purchasing::PurchasablePack> pack;

    void Activate() { AppInterface::MarketManager->MakeItemFree(*pack); }

    DESCRIBE(MakeMarketItemFree, (Component), (pack, Activate))
};
REGISTER_TYPE(MakeMarketItemFree)

/// Opens the market and points at the offer of an item, or else of a pack.
class HighlightShopItem : public Component
{
public:
    Ref<BaseItemScript> itemToHighlight;
    Ref<Purchasing::PurchasablePack> packToHighlight;

    void Activate()
    {
        auto* market = AppInterface::UIManager->GetMenuOfType<MarketWindow>();
        if (!market)
            market = ShowShopWindow();
        SceneObject* arrow = itemToHighlight   ? market->ShowPointerToItem(*itemToHighlight)
                             : packToHighlight ? market->ShowPointerToItem(*packToHighlight)
                                               : nullptr;
        if (arrow)
            _arrow = arrow;
    }
    void Deactivate() { Destroy(_arrow.Get()); }

    DESCRIBE(HighlightShopItem, (Component), (itemToHighlight, packToHighlight, Activate, Deactivate))

private:
    Ref<SceneObject> _arrow;
};
REGISTER_TYPE(HighlightShopItem)
}
