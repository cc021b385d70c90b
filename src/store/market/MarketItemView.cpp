/*
 * Shows one market offer as a tile and sells it. Populate takes the offer and the callbacks, and
 * UpdateUI draws the tile from them; it runs again after a sale, when FollowMarket has refreshed
 * the offer, and once the store is ready. A press is checked against the player's means, may lead
 * to a question, and ends in DoPurchase. That hands videos and store purchases to the callbacks,
 * if there are any, and leaves the rest to MarketManager.
 */
#include "store/market/MarketItemView.h"

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "items/model/BaseItemScript.h"
#include "items/storage/StoredItemManager.h"
#include "quests/hints/TappyHand.h"
#include "store/market/MarketManager.h"
#include "store/purchases/GormIAPManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/Show.h"
#include "world/GoAndThen.h"

REGISTER_TYPE(MarketItemView)

using namespace Purchasing;

void MarketItemView::Populate(const AvailableItemInfo& info, IAPAction iapAction, AdAction adAction)
{
    // The style and colour set on the tile are kept before ShowPrice first overwrites them, so
    // that it can return to them when the price is no longer a premium one.
    if (!_item)
    {
        _normalTextStyle = priceText->style;
        _buttonNormalColor = buttonBGImage ? buttonBGImage->color : Color();
        buyButton->onClick.Raised.Add(this, &MarketItemView::ButtonPressed);
        buyButton->onRefused.Raised.Add(this, &MarketItemView::ExplainRefusal);
    }
    _iapAction = std::move(iapAction);
    _adAction = std::move(adAction);
    _info = info;
    _item = info.Item();
    buyButton->Object().SetName("Buy" + info.itemName); // for driven games
    UpdateUI();
}

void MarketItemView::FollowMarket()
{
    AppInterface::MarketManager->UpdateOffer(_info);
    UpdateUI();
}

bool MarketItemView::NeedsToWaitForIAPs() const
{
    return _item && !GormIAPManager::IsReady() && _info.Cost().costType == CostType::IAP;
}

// Goods without a prefab, or which don't go to the pantry, need no room there. Call it with an
// item set.
bool MarketItemView::HasRoom() const
{
    const BaseItemScript* goods = _item->ItemPrefab();
    return !goods || !StoredItemManager::GoesToPantry(*goods) || AppInterface::StoredItemManager->HasRoomFor(*goods);
}

// An endless offer has -1 remaining and so isn't gone by count. The store is asked just when it is
// ready; until then its goods count as available.
bool MarketItemView::IsGone() const
{
    if (_info.amountRemaining == 0 || _item->IsOwned())
        return true;
    const StoreCost price = _info.Cost();
    return price.costType == CostType::IAP && GormIAPManager::IsReady() &&
           AppInterface::GormIAPManager->IsSoldOut(price.SKUCost());
}

void MarketItemView::UpdateUI()
{
    if (!_item)
        return;
    const AvailableItemInfo::Terms terms = _info.GetCost();
    ShowGoods(terms);

    const bool waits = NeedsToWaitForIAPs();
    Show(loadingSpinner, waits);
    Show(priceText, !waits);
    buyButton->interactable = !waits && !IsGone() && HasRoom();
    if (!waits)
        ShowPrice(terms.price);
    else if (IsRunning() && !_waiting.IsRunning())
        _waiting = Run(WaitForStore());
}

Routine MarketItemView::WaitForStore()
{
    co_await Until(&GormIAPManager::IsReady);
    UpdateUI();
}

void MarketItemView::ShowGoods(const AvailableItemInfo::Terms& terms)
{
    // An owned item counts as gone too, so the sold-out label has to exclude it, or both labels
    // would show.
    const bool isAvailable = !IsGone(), isOwned = _item->IsOwned();
    Show(priceBG, isAvailable);
    Show(dim, !isAvailable);
    Show(ownedLabel, isOwned);
    if (isOwned)
        ownedLabel->SetText(
            StringExtensions::GetLocalizedString(_item->LyingInTown() ? "One lies in town" : "You have one"));
    Show(soldOutLabel, !isAvailable && !isOwned);

    priceIcon->sprite = terms.price.Icon();
    Show(priceIcon, bool(priceIcon->sprite));
    Show(buyText, priceIcon->sprite && terms.price.costType != CostType::AdVideo);

    itemIcon->sprite = _item->Icon();
    quantityText->SetText(fmt::format("x{}", _item->Quantity()));
    Show(quantityText, isAvailable);
    std::string name = StringExtensions::GetLocalizedString(_item->DisplayName());
    if (terms.isOnSale)
        name += fmt::format("\n<color=#EA3323>{}</color>",
                            StringExtensions::GetLocalizedString(kLocalizationKey_Percent_Off, terms.percentOff));
    nameText->SetText(name);
    // This is the number at the shown price, not the whole stock: with a discount it says 1 even
    // if 3 remain. The line below hides it for endless offers.
    stockText->SetText(StringExtensions::GetLocalizedString(kLocalizationKey_Stock_Text, terms.amountAtThisPrice));
    Show(stockBG, isAvailable && _info.amountRemaining > 0);
}

void MarketItemView::ShowPrice(const StoreCost& price)
{
    const bool isPremium = price.costType == CostType::Gems || price.costType == CostType::IAP;
    priceText->SetText(price.ToString());
    // Set before the price, which borrows this style when the player can pay. Otherwise the price
    // alone takes the style for insufficient money.
    buyText->style = isPremium ? premiumPurchaseStyle : _normalTextStyle;
    priceText->style = price.CanAfford() ? buyText->style : insufficientMoneyStyle;
    if (buttonBGImage)
        buttonBGImage->color = isPremium ? buttonPremiumColor : _buttonNormalColor;
}

void MarketItemView::ButtonPressed()
{
    const StoreCost price = _info.Cost();
    if (!price.CanAfford())
        return RedirectOutOfCurrency.Raise(*_item);
    if (!_item->showConfirmPopup)
        return DoPurchase();

    const std::string name = StringExtensions::GetLocalizedString(_item->DisplayName());
    // The answer may come much later. If the tile is gone by then, or its price has changed, as
    // when a discount was used up, nothing is bought, for the player agreed to the old price.
    const auto purchase = [tile = Ref(this), price]
    {
        if (tile && !tile->IsDying() && tile->_info.Cost() == price)
            tile->DoPurchase();
    };
    AppInterface::UIManager->ShowQuestionWindow(
        kLocalizationKey_Confirm_Purchase,
        StringExtensions::GetLocalizedString(kLocalizationKey_Confirm_Purchase_Question, name, price.ToString(true)),
        purchase, {});
}

// Explains a full pantry; an offer that is sold out or owned already says so on its label.
void MarketItemView::ExplainRefusal()
{
    if (!IsGone() && !HasRoom())
        AppInterface::StoredItemManager->AskToOpenPantry();
}

void MarketItemView::OnPointerClick(const PointerEvent&)
{
    if (const BaseItemScript* lying = _item->LyingInTown())
        GoAndThen(*lying, [lying] { TappyHand::PutOn(*lying); });
}

void MarketItemView::DoPurchase()
{
    // When a callback takes over, the sale isn't settled here, so neither the redraw nor
    // ItemPurchased follows. Without a callback even these kinds of price go to PurchaseItem.
    const StoreCost price = _info.Cost();
    if (price.costType == CostType::AdVideo && _adAction)
        return _adAction(*_item);
    if (price.costType == CostType::IAP && _iapAction)
        return _iapAction(price.SKUCost());
    const bool isSold = AppInterface::MarketManager->PurchaseItem(_info, buyButton->Object().Position(), true);
    // Redrawn even if the sale failed. After a sale the next piece may have other terms, such as
    // the next discount or none.
    UpdateUI();
    if (isSold)
        ItemPurchased.Raise(*_item);
}
