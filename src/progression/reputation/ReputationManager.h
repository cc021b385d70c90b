#pragma once

#include "engine/scene/Component.h"
#include "frame/IManager.h"

#include <memory>
#include <vector>

class Reputation;
class ReputationProgressViewModel;

/// Knows the reputations that the game has, and how much of each the player has been shown.
class ReputationManager : public Component, public IManager
{
public:
    std::vector<Ref<Reputation>> reputations;
    std::vector<std::shared_ptr<ReputationProgressViewModel>> viewModels; // beside them

    void Initialize() override;
    /// The listed one of the same name, or none.
    Reputation* FindRegisteredReputation(const Reputation* reputation) const;

    DESCRIBE(ReputationManager, (Component), (reputations))
};
