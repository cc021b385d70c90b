/*
 * Shows a timed offer and passes the player's answer to the actions that came with it. Buying,
 * closing and running out of time all go through Answer, which accepts one answer and closes the
 * window. No gems are taken here.
 */
#include "store/payment/SpecialOfferWindow.h"

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frame/time/GameTime.h"
#include "frame/util/StringUtils.h"
#include "progression/economy/CurrencyManager.h"
#include "store/payment/PriceButtonLook.h"

REGISTER_TYPE(SpecialOfferWindow)

void SpecialOfferWindow::Setup(const SpecialOfferMenuParam& param)
{
    _offer = param;
    costLabel->SetText(std::to_string(param.cost));
    descriptionLabel->SetText(param.descriptionText);
    offerImage->sprite = param.offerSprite;
    // Judged once, at setup; gems gained later don't change the look.
    look->ShowAffordable(AppInterface::CurrencyManager->gemsAmount() >= param.cost);
    buyButton->onClick.Raised.Add(this, [this] { Answer(&SpecialOfferMenuParam::OnBuyAction); });
    closeButton->onClick.Raised.Add(this, [this] { Answer(&SpecialOfferMenuParam::OnCloseAction); });
}

void SpecialOfferWindow::OnFrame()
{
    if (!_offer)
        return;
    const TimeSpan remaining = _offer->expirationTime - GameTime::Now();
    // Exactly zero still shows the time; the offer closes once the end has passed.
    if (remaining < TimeSpan())
        Answer(&SpecialOfferMenuParam::OnCloseAction);
    else
        expirationTimeLabel->SetText(StringUtils::ToHMSString(remaining));
}

void SpecialOfferWindow::Answer(std::function<void()> SpecialOfferMenuParam::*action)
{
    // The offer is taken out before its action runs, so a second tap or a later frame finds none
    // and can't run an action again.
    if (const auto offer = std::exchange(_offer, {}); offer && (*offer).*action)
        Guarded("The answer to an offer failed", (*offer).*action);
    CloseMenu();
}
