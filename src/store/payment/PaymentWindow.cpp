/*
 * Asks for a payment and carries it out. One of the two Populate methods stores the price or the
 * timer, sets the condition under which the offer holds, and lets Fill set up the widgets. OnFrame
 * then either refreshes the price or closes the window, depending on that condition. Confirm
 * checks the condition again and charges the player, starts a store purchase, or tells what is
 * missing.
 */
#include "store/payment/PaymentWindow.h"

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frame/util/StringUtils.h"
#include "hud/overlays/IProgressSource.h"
#include "items/info/ItemHints.h"
#include "items/model/BaseItemScript.h"
#include "progression/economy/CurrencyManager.h"
#include "store/StoreWindows.h"
#include "store/ads/GormRewardedAds.h"
#include "store/payment/PriceButtonLook.h"
#include "store/purchases/GormIAPManager.h"
#include "ui/SoundManager.h"
#include "ui/binding/Localize_Text.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(PaymentWindow)

using namespace Purchasing;

void PaymentWindow::PopulateFixedCost(const std::string& title, const std::string& question, const std::string& source,
                                      const std::string& description, const StoreCost& cost, const Sprite& icon,
                                      Action confirmAction)
{
    _fixedCost = cost;
    // A fixed price doesn't end by itself. A caller with a condition of its own must call
    // OfferWhile after this method, or it is overwritten here.
    OfferWhile([] { return true; });
    _source = source;
    _description = description;
    _confirmAction = std::move(confirmAction);
    Fill(title, question, icon);
}

void PaymentWindow::PopulateTimer(const std::string& title, const std::string& question, const std::string& source,
                                  const std::string& description, IProgressSource& timer, const Sprite& icon,
                                  Action confirmAction)
{
    _timer = &timer;
    // The shortest time seen is remembered between calls. Readings of 30, 20 and then 60 seconds
    // leave it at 20, and 60 differs from that, so the offer ends instead of charging for the new
    // countdown. A timer that stands still keeps the offer open.
    OfferWhile(
        [this, shortest = timer.TimeRemaining()]() mutable
        {
            const TimeSpan left = _timer ? _timer->TimeRemaining() : TimeSpan();
            shortest = std::min(shortest, left);
            return left > TimeSpan() && left == shortest; // else the next countdown has begun
        });
    _source = source;
    _description = description;
    _confirmAction = std::move(confirmAction);
    Fill(title, question, icon);
}

void PaymentWindow::Fill(const std::string& title, const std::string& question, const Sprite& icon)
{
    for (const auto& [label, text] : {std::pair(titleText, title), {questionText, question}})
        if (!text.empty())
        {
            Destroy(label->Find<Localize_Text>()); // it would bring the template's text back
            label->SetText(text);
        }
    if (iconImage && icon)
        iconImage->sprite = icon;
    if (currencyImage)
    {
        currencyImage->sprite = Price().Icon();
        // A price without an icon hides the image rather than leaving the template's.
        Show(currencyImage, bool(currencyImage->sprite));
    }
    Show(timerText, !_fixedCost);
    Show(watchAdButton, false);

    noButton->onClick.Raised.Add(this, &PaymentWindow::CloseMenu);
    yesButton->onClick.Raised.Add(this, &PaymentWindow::Confirm);
    if (watchAdButton)
        watchAdButton->onClick.Raised.Add(this, &PaymentWindow::WatchAd);
    ShowPrice();
}

// Worked out anew at each call, so the price of a timer follows the time that is left. The timer
// is read unchecked: OnFrame and Confirm ask _isForSale first, which fails for a timer that is
// gone.
StoreCost PaymentWindow::Price() const
{
    if (_fixedCost)
        return *_fixedCost;
    return StoreCost::Of(CostType::Gems, AppInterface::CurrencyManager->GetExpediteCost(_timer->TimeRemaining()));
}

void PaymentWindow::OnFrame()
{
    // Before the window is filled there is no condition, and the frame is skipped.
    if (_isForSale)
        _isForSale() ? ShowPrice() : CloseMenu();
}

void PaymentWindow::ShowPrice()
{
    if (_timer && timerText)
        timerText->SetText(StringUtils::ToHMSString(_timer->TimeRemaining()));
    if (_timer)
        Show(watchAdButton, GormRewardedAds::CanExpediteTimerWithAd(*_timer));

    const StoreCost price = Price();
    // Only a timer can become free; a fixed price of 0 is shown as a price.
    const bool isFree = _timer && price.currencyCost == 0;
    // Until the store is ready its price can't be shown, so the cost stays blank and the button's
    // own words appear instead.
    const bool isUnknown = price.costType == CostType::IAP && !GormIAPManager::IsReady();
    if (costText) // of goods only how many: "Pay 5/3" reads like a fraction
        costText->SetText(isFree || isUnknown                 ? ""
                          : price.costType == CostType::Items ? std::to_string(price.currencyCost)
                                                              : price.ToString());
    Show(buttonText, price.costType != CostType::IAP || isUnknown); // "Practice $1.99" is a whole sentence
    // The flag is set the first time the price is free, so the text is switched once and not in
    // every frame.
    if (isFree && !std::exchange(_showsFree, true))
    {
        localizedButtonText->SetLocalizationKey(StoreCost::kLocalizationKey_Free);
        Show(currencyImage, false);
    }
    look->ShowAffordable(price.CanAfford());
}

void PaymentWindow::Confirm()
{
    // A tap can come after the sale has ended but before OnFrame closes the window, or a second
    // time after paying. Neither may charge.
    if (_isPaid || !_isForSale())
        return;
    const StoreCost price = Price();
    // Leaves before _isPaid is set and without running _confirmAction. The window stays open until
    // DidCompleteIAP closes it.
    if (price.costType == CostType::IAP)
        return InitiateIAP(price.SKUCost());
    if (price.CanAfford())
    {
        // Set before anything is charged, so that a further call can't charge again.
        _isPaid = true;
        SoundManager::Play(&SoundManager::BigCelebration);
        price.SubtractCurrency();
        price.LogSpent(_source, _description);
        // The currency is already gone here, so a failing action is caught and the window still
        // closes.
        if (_confirmAction)
            Guarded("What was paid for has failed", _confirmAction);
        CloseMenu();
    }
    else if (price.costType == CostType::Gems)
    {
        SoundManager::Play(&SoundManager::MenuTap);
        ShowNotEnoughGemsWindow(price.currencyCost);
    }
    else
        ItemHints::TellMissing(price);
}

void PaymentWindow::WatchAd()
{
    if (!_timer)
        return;
    // The ad may outlast the window, so the callback tests its reference before closing.
    GormRewardedAds::WatchToExpedite(*_timer, _source,
                                     [window = Ref(this)]
                                     {
                                         if (window)
                                             window->CloseMenu();
                                     });
}

void PaymentWindow::DidCompleteIAP(const StoreProduct& product)
{
    IAPWindow::DidCompleteIAP(product);
    CloseMenu();
}
