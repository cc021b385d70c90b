/*
 * Opens a payment window for the running event's pass, provided that it can be sold. The same
 * condition is tested before opening and handed to the window, which closes once it fails.
 */
#include "progression/events/TimedEvent.h"
#include "progression/events/TimedEventManager.h"
#include "store/payment/PaymentWindow.h"
#include "ui/SoundManager.h"
#include "ui/menus/UIManager.h"

namespace
{
/// Sells the pass of the event that is running.
class PurchaseVIPAction : public Component
{
public:
    Ref<PaymentWindow> paymentWindow; // a template

    void Activate();

    DESCRIBE(PurchaseVIPAction, (Component), (paymentWindow, Activate))
};
REGISTER_TYPE(PurchaseVIPAction)

void PurchaseVIPAction::Activate()
{
    const auto* event = AppInterface::TimedEventManager->CurrentEvent();
    // Holds the event it was opened for, so the offer also ends when another event takes its
    // place.
    const auto isForSale = [event]
    {
        const auto& events = *AppInterface::TimedEventManager;
        return event && events.CurrentEvent() == event && events.IsVIPAvailable() && !events.HasPurchasedVIP();
    };
    if (!isForSale())
        return;
    // For a store product the payment window never runs the action below, so PurchasedVIP wouldn't
    // be called.
    if (event->vipCost.costType == Purchasing::CostType::IAP)
        return Log::Error("The pass of {} must be priced in one of the game's own currencies", event->Name());

    SoundManager::Play(&SoundManager::MenuTap);
    PaymentWindow& window = *AppInterface::UIManager->CreateAndAddMenu(*paymentWindow);
    window.PopulateFixedCost({}, {}, event->Name(), "Golden Ticket", event->vipCost, {},
                             [] { AppInterface::TimedEventManager->PurchasedVIP(); });
    // Must follow PopulateFixedCost, which sets a condition that always holds.
    window.OfferWhile(isForSale);
}
}
