/*
 * Adds an amount to a reputation and reports the change to analytics, provided the reward passes
 * its own check.
 */
#include "progression/reputation/ReputationReward.h"

#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "progression/reputation/Reputation.h"
#include "reports/analytics/CustomEvents.h"

REGISTER_TYPE(ReputationReward)

bool ReputationReward::IsValid() const
{
    if (reputation && rewardAmount != 0)
        return true;
    Log::Mistake("ReputationReward Param Error - reputation cannot be null and rewardAmount cannot be 0");
    return false;
}

void ReputationReward::GrantReward() const
{
    if (!IsValid())
        return;
    reputation->SetMutableValue(reputation->MutableValue() + rewardAmount);
    // The total is read again after the write, so the report carries what the reputation now
    // holds.
    AnalyticsEventService::CustomEvents::LogReputationChanged(reputation->Name(), rewardAmount,
                                                              reputation->MutableValue());
}
