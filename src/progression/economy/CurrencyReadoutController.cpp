/*
 * Passes the amounts that the DooberManager displays on to the two readouts, directly at the start
 * and through their `value` on later frames. The balances in the CurrencyManager are not read
 * here.
 */
#include "progression/economy/CurrencyReadoutController.h"

#include "frame/AppInterface.h"
#include "items/rewards/DooberCurrencyViewModel.h"
#include "items/rewards/DooberManager.h"
#include "ui/widgets/NumberReadoutScript.h"

REGISTER_TYPE(CurrencyReadoutController)

void CurrencyReadoutController::OnStart()
{
    goldReadout->SetValueDirectly(AppInterface::DooberManager->Gold->DisplayedValue());
    gemsReadout->SetValueDirectly(AppInterface::DooberManager->Gems->DisplayedValue());
}

void CurrencyReadoutController::OnFrame()
{
    goldReadout->value = AppInterface::DooberManager->Gold->DisplayedValue();
    gemsReadout->value = AppInterface::DooberManager->Gems->DisplayedValue();
}
