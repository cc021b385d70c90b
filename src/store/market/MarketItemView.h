#pragma once

#include "engine/core/Color.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerHandler.h"
#include "store/market/AvailableItemInfo.h"

class Button;
class Image;
class Label;
class Panel;

/// The tile of one offer: what it is, what it costs, and buying it. A press on one that lies in town leads there.
class MarketItemView : public Component, public PointerClickHandler
{
public:
    static constexpr const char* kLocalizationKey_Percent_Off = "{0}% OFF!";
    static constexpr const char* kLocalizationKey_Stock_Text = "{0} LEFT";
    static constexpr const char* kLocalizationKey_Confirm_Purchase = "Confirm Purchase";
    static constexpr const char* kLocalizationKey_Confirm_Purchase_Question = "Do you want to purchase {0} for {1}?";

    using IAPAction = std::function<void(const std::string& productId)>;
    using AdAction = std::function<void(const Purchasing::MarketCategoryItem&)>;

    Ref<Image> itemIcon, priceIcon;
    Ref<Label> nameText, quantityText, stockText, priceText, buyText, ownedLabel;
    Ref<SceneObject> stockBG, priceBG, soldOutLabel, dim, loadingSpinner;
    Ref<Button> buyButton;
    Ref<Panel> buttonBGImage; // may be missing
    std::string insufficientMoneyStyle = "TooDear";
    std::string premiumPurchaseStyle = "Button"; // for gems and real money
    Color buttonPremiumColor;

    Event<const Purchasing::MarketCategoryItem&> ItemPurchased; // for the game's own currencies
    Event<const Purchasing::MarketCategoryItem&> RedirectOutOfCurrency;

    /// The actions pay what the market can't charge itself; each may be empty.
    void Populate(const AvailableItemInfo& info, IAPAction iapAction, AdAction adAction);
    const Purchasing::MarketCategoryItem* Item() const { return _item; }
    /// Shows what is left of its offer now.
    void FollowMarket();
    void UpdateUI();
    bool NeedsToWaitForIAPs() const;

    void ButtonPressed();
    void ExplainRefusal();
    void DoPurchase();

    DESCRIBE(MarketItemView, (Component),
             (itemIcon, priceIcon, nameText, quantityText, stockText, priceText, buyText, stockBG, priceBG,
              soldOutLabel, ownedLabel, dim, loadingSpinner, buyButton, buttonBGImage, insufficientMoneyStyle,
              premiumPurchaseStyle, buttonPremiumColor))

private:
    void OnEnabled() override { UpdateUI(); }
    void OnPointerClick(const PointerEvent&) override;
    void ShowGoods(const AvailableItemInfo::Terms& terms);
    void ShowPrice(const Purchasing::StoreCost& price);
    bool HasRoom() const;
    bool IsGone() const; // for today, or the player needs no other
    Routine WaitForStore();

    AvailableItemInfo _info;
    const Purchasing::MarketCategoryItem* _item = nullptr; // in its category, which lives as long as the game
    IAPAction _iapAction;
    AdAction _adAction;
    std::string _normalTextStyle;
    Color _buttonNormalColor;
    RoutineHandle _waiting;
};
