/*
 * Decides whether a reputation has reached the title that something asks for. The check looks up
 * the registered reputation through the manager, then compares its value with the threshold listed
 * for the title. Where the lookup finds nothing, the requirement's own reference is used instead.
 */
#include "progression/reputation/ReputationRequirement.h"

#include "frame/AppInterface.h"
#include "progression/reputation/Reputation.h"
#include "progression/reputation/ReputationManager.h"

#include <utility>

REGISTER_TYPE(ReputationRequirement)

Reputation* ReputationRequirement::RegisteredReputation() const
{
    const ReputationManager* manager = AppInterface::ReputationManager;
    if (Reputation* registered = manager ? manager->FindRegisteredReputation(reputation) : nullptr)
        return registered;
    // The test that reads the flag also sets it, so later failures return here without logging.
    // The lookup above still runs on each call, so a manager that turns up later is used.
    if (std::exchange(_didLogError, true))
        return reputation;

    if (manager)
        Log::Error("Unable to find registered reputation with {} (title: {})", reputation ? reputation->Name() : "null",
                   reputationTitle ? reputationTitle->data : "null");
    else
        Log::Error("Reputation requirement accessed before ReputationManager ready");
    return reputation;
}

bool ReputationRequirement::IsValid() const
{
    if (RegisteredReputation() && reputationTitle)
        return true;
    Log::Mistake("ReputationRequirement Param Error - reputation and reputationTitle cannot be null");
    return false;
}

bool ReputationRequirement::IsSatisfied() const
{
    if (!IsValid())
        return false;
    const Reputation& registered = *RegisteredReputation();
    const auto& thresholds = registered.ReputationTitleToThresholds();
    const auto threshold = thresholds.find(reputationTitle->data);
    // A title that the reputation does not list counts as not reached. A value equal to the
    // threshold is enough.
    return threshold != thresholds.end() && registered.MutableValue() >= threshold->second;
}

void ReputationRequirementUtil::ReplaceWithRegisteredReputations(std::vector<ReputationRequirement>& requirements)
{
    for (ReputationRequirement& requirement : requirements)
        requirement.reputation = requirement.RegisteredReputation();
}
