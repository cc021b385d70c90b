/*
 * Tells listeners when one stroller's tip is claimed, and works out from the manager's record
 * whether a tip is to be had.
 */
#include "kitchen/customers/idle/IdleCustomerViewModel.h"

#include "engine/core/Types.h"
#include "kitchen/customers/idle/IdleCustomerManager.h"

REGISTER_TYPE(IdleCustomers::IdleCustomerViewModel)

namespace IdleCustomers
{
void IdleCustomerViewModel::SetClaimed(bool claimed)
{
    if (std::exchange(_claimed, claimed) == claimed)
        return;
    RaisePropertyChanged("Claimed");
    RaisePropertyChanged("HasDropsAvailable");
}

bool IdleCustomerViewModel::HasDropsAvailable() const
{
    const IdleCustomerData* data = AppInterface::IdleCustomerManager->GetCustomerData(AreaName, InstanceID);
    // A claim counts at once, whatever the record still says.
    return !_claimed && data && data->rewardReady;
}
}
