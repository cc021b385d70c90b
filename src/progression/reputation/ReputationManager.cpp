/*
 * Sets up the listed reputations with a view model for each, and finds a listed one by name.
 */
#include "progression/reputation/ReputationManager.h"

#include "engine/core/Types.h"
#include "progression/reputation/Reputation.h"
#include "progression/reputation/ReputationProgressViewModel.h"

REGISTER_TYPE(ReputationManager)

void ReputationManager::Initialize()
{
    // Empty entries go first: the loop dereferences each one, and the view models must line up
    // with the list by index.
    std::erase(reputations, nullptr);
    viewModels.clear();
    for (const auto& reputation : reputations)
    {
        reputation->Initialize();
        viewModels.push_back(std::make_shared<ReputationProgressViewModel>(*reputation));
    }
}

Reputation* ReputationManager::FindRegisteredReputation(const Reputation* reputation) const
{
    // Equals is false for null, so looking for null finds none.
    for (const auto& registered : reputations)
        if (registered && registered->Equals(reputation))
            return registered;
    return nullptr;
}
