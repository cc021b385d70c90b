/*
 * Declares a store window with two faces, an offer and a countdown, of which Populate shows one at
 * a time.
 */
#pragma once

#include "store/purchases/IAPWindow.h"

class BaseItemScript;
class Label;
class StruckPrice;

/// Sells the speed boost, or tells how long the running one lasts.
class SpeedBoostWindow : public IAPWindow
{
public:
    // Keys for GetLocalizedString, not finished text.
    std::string title, discount;
    // Percent taken off the struck price: at 50, a product that costs 4.99 shows 9.98 beside it.
    float discountPercent = 50;
    Ref<BaseItemScript> presenterItem;

    Ref<Label> titleText, gemText, discountText, timeRemainingText;
    Ref<SceneObject> purchasePanel, activePanel;
    Ref<StruckPrice> price;

    void Populate();
    void BuyButtonPressed();
    void DidCompleteIAP(const StoreProduct& product) override;

    DESCRIBE(SpeedBoostWindow, (IAPWindow),
             (title, discount, discountPercent, presenterItem, titleText, gemText, discountText, timeRemainingText,
              purchasePanel, activePanel, price))

private:
    void OnCreated() override;
    void OnFrame() override;
};
