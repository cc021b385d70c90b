#include "progression/reputation/ReputationRequirement.h"

#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "progression/reputation/Reputation.h"

REGISTER_TYPE(ReputationRequirement)

bool ReputationRequirement::IsValid() const
{
    if (reputation && reputationTitle)
        return true;
    Log::Error("ReputationRequirement Param Error - reputation and reputationTitle cannot be null");
    return false;
}

bool ReputationRequirement::IsSatisfied() const
{
    if (!IsValid())
        return false;
    const auto threshold = reputation->ThresholdOf(*reputationTitle);
    return threshold && reputation->MutableValue() >= *threshold;
}
