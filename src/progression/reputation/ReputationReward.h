#pragma once

#include "engine/core/Ref.h"

class Reputation;

/// Some more of a reputation.
struct ReputationReward
{
    Ref<Reputation> reputation;
    int rewardAmount = 0;

    /// Says so in the log when not.
    bool IsValid() const;
    void GrantReward() const;

    DESCRIBE(ReputationReward, (), (reputation, rewardAmount))
};
