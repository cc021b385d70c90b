/*
 * Declares the store window for a single pack, which is created from a template, filled by
 * Populate and then kept current by OnFrame. It adds the pack's contents and countdown to the
 * purchase handling that it inherits.
 */
#pragma once

#include "store/ValuePackPresentation.h"
#include "store/purchases/IAPWindow.h"

class Button;
class CraftingItemView;
class ItemShowcaseNode;
class Label;
class QuestionWindow;
class StruckPrice;

/// One pack that is on offer: what is in it, what it costs, and for how long.
class ValuePackWindow : public IAPWindow
{
public:
    Ref<Label> titleText, descriptionText, timeRemainingText, discountText, infoText;
    Ref<StruckPrice> price;
    Ref<ItemShowcaseNode> showcaseNode;
    // Holds only generated views: all its children are destroyed whenever the contents are shown.
    Ref<SceneObject> itemViewParent;
    Ref<CraftingItemView> itemViewPrefab;
    Sprite goldIcon, gemsIcon, energyIcon;
    Ref<SceneObject> infoPopup;
    Ref<Button> infoButton, dismissInfoButton;
    Ref<QuestionWindow> questionWindow; // a template: asks before an offer that has ended is closed for good

    void Populate(Purchasing::ValuePackPresentation& pack, DateTime offerTime);
    // Static, so that the HUD button words its countdown in the same way without having a window.
    static std::string GetTimeRemainingString(const Purchasing::ValuePackPresentation& pack, DateTime offerTime);

    void BuyButtonPressed();
    void CloseButtonPressed();
    void ShowInfoPopup();
    void HideInfoPopup();
    bool HandleAndroidBackNavigation() override;
    void DidCompleteIAP(const StoreProduct& product) override;

    DESCRIBE(ValuePackWindow, (IAPWindow),
             (titleText, descriptionText, timeRemainingText, discountText, infoText, price, showcaseNode,
              itemViewParent, itemViewPrefab, goldIcon, gemsIcon, energyIcon, infoPopup, infoButton, dismissInfoButton,
              questionWindow, CloseButtonPressed))

private:
    void OnCreated() override;
    void OnFrame() override;
    void ShowContents();

    // Null until Populate; only OnFrame tests for that.
    Ref<Purchasing::ValuePackPresentation> _valuePack;
    // Start of the offer, not its end. The end is this plus the pack's OfferDuration.
    DateTime _offerTime;
};
