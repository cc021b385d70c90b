/*
 * Presents one pack and starts its purchase. Populate fills the window and OnFrame keeps the
 * countdown current; the end of the offer changes the text and the way the window closes, but
 * doesn't close it. Buying goes through the base class, which reports back by DidCompleteIAP.
 * Populate must come before the player can buy or close, since both read the pack unchecked.
 */
#include "store/packs/ValuePackWindow.h"

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "frame/time/GameTime.h"
#include "frame/util/StringUtils.h"
#include "items/info/CraftingItemView.h"
#include "items/info/ItemShowcaseNode.h"
#include "items/model/BaseItemScript.h"
#include "store/packs/StruckPrice.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/Show.h"
#include "ui/windows/QuestionWindow.h"

REGISTER_TYPE(ValuePackWindow)

using namespace Purchasing;

void ValuePackWindow::OnCreated()
{
    price->buyButton->onClick.Raised.Add(this, &ValuePackWindow::BuyButtonPressed);
    infoButton->onClick.Raised.Add(this, &ValuePackWindow::ShowInfoPopup);
    dismissInfoButton->onClick.Raised.Add(this, &ValuePackWindow::HideInfoPopup);
}

void ValuePackWindow::Populate(ValuePackPresentation& pack, DateTime offerTime)
{
    _valuePack = &pack;
    // Kept here, so the countdown doesn't depend on the pack still being in the manager's list.
    _offerTime = offerTime;
    titleText->SetText(StringExtensions::GetLocalizedString(pack.displayName));
    descriptionText->SetText(StringExtensions::GetLocalizedString(pack.description));
    infoText->SetText(StringExtensions::GetLocalizedString(pack.infoText));
    Show(infoButton, !pack.infoText.empty());
    discountText->SetText(StringExtensions::GetLocalizedString(pack.discount));
    showcaseNode->SetShownItem(pack.presenterItem);
    ShowContents();
    price->Populate(pack.pack->cost.SKUCost(), pack.discountPercent);
    OnFrame();
}

void ValuePackWindow::OnFrame()
{
    if (_valuePack)
        timeRemainingText->SetText(GetTimeRemainingString(*_valuePack, _offerTime));
}

void ValuePackWindow::ShowContents()
{
    // Without this, a second Populate would add its items to those of the first.
    DestroyChildren(*itemViewParent);
    const PurchasablePack& pack = *_valuePack->pack;
    for (const auto& [icon, amount] :
         {std::pair(gemsIcon, pack.gemsAmount), {goldIcon, pack.goldAmount}, {energyIcon, pack.energyAmount}})
        if (amount > 0)
            Instantiate(*itemViewPrefab, itemViewParent).PopulateCurrency(icon, amount);
    // Items and amounts are matched by index; 3 items with 2 amounts show 2 views.
    for (std::size_t i = 0; i < std::min(pack.items.size(), pack.itemAmounts.size()); ++i)
        Instantiate(*itemViewPrefab, itemViewParent).Populate(pack.items[i], pack.itemAmounts[i], true, true);
}

std::string ValuePackWindow::GetTimeRemainingString(const ValuePackPresentation& pack, DateTime offerTime)
{
    // An offer of 2 hours that began at 10:00 has 30 minutes left at 11:30. From 12:00 on, with
    // nothing or less than nothing left, the words are shown instead.
    const TimeSpan remaining = offerTime + pack.OfferDuration() - GameTime::Now();
    return remaining > TimeSpan() ? StringUtils::ToHMSString(remaining)
                                  : StringExtensions::GetLocalizedString("Last chance!");
}

void ValuePackWindow::BuyButtonPressed()
{
    InitiateIAP(_valuePack->pack->cost.SKUCost());
}

void ValuePackWindow::CloseButtonPressed()
{
    // Up to and including the last moment of the offer the window closes at once. After it, the
    // player is asked first, and only the first of the two answers closes it.
    if (GameTime::Now() <= _offerTime + _valuePack->OfferDuration())
        return CloseMenuWithSound();
    // The window may be gone by the time the question is answered, so the reference is tested.
    const auto close = [window = Ref(this)]
    {
        if (window)
            window->CloseMenu();
    };
    AppInterface::UIManager->CreateAndAddMenu(*questionWindow)->Populate(close, {});
}

void ValuePackWindow::ShowInfoPopup()
{
    Show(infoPopup, true);
}

void ValuePackWindow::HideInfoPopup()
{
    Show(infoPopup, false);
}

bool ValuePackWindow::HandleAndroidBackNavigation()
{
    // Back closes the info popup first; only the next press reaches the window itself.
    if (!infoPopup->IsActive())
        return IAPWindow::HandleAndroidBackNavigation();
    HideInfoPopup();
    return true;
}

void ValuePackWindow::DidCompleteIAP(const StoreProduct& product)
{
    // The base class handles the purchase before the window closes.
    IAPWindow::DidCompleteIAP(product);
    CloseMenu();
}
