/*
 * Supplies the revenue providers with the cents spent and the last value sent, which it reads from
 * the persisted state and changes through a named action.
 */
#include "reports/attribution/GormSKAdNetworkManager.h"

#include "frame/time/GameTime.h"
#include "progression/economy/CurrencyManager.h"

REGISTER_TYPE(GormSKAdNetworkState)
REGISTER_TYPE(GormSKAdNetworkManager)

int GormSKAdNetworkManager::TotalRevenueInCents() const
{
    return AppInterface::CurrencyManager->totalCentsSpent();
}

int GormSKAdNetworkManager::LastConversionValueSent() const
{
    // The -1 lies below every bucket number, so even a first value of 0 counts as a rise.
    return HasSent() ? InternalState().lastConversionValueSent : -1;
}

void GormSKAdNetworkManager::SetLastConversionValueSent(int value)
{
    DoAction("SetLastConversionValueSentAction", {{"value", value}, {"nowTs", GameTime::EpochNow()}});
}

DateTime GormSKAdNetworkManager::LastConversionValueSentTime() const
{
    return HasSent() ? GameTime::ToDateTime(InternalState().lastConversionValueSentTs) : GameTime::Now();
}
