#pragma once

#include "engine/core/Ref.h"

#include <vector>

class Reputation;
class StringData;

/// Land, items and recipes can ask for a title.
struct ReputationRequirement
{
    Ref<Reputation> reputation;
    Ref<StringData> reputationTitle;
    mutable bool _didLogError = false;

    /// The game's own reputation of that name. Where there is none the log hears of it once, and it is `reputation`.
    Reputation* RegisteredReputation() const;
    /// Says so in the log when not.
    bool IsValid() const;
    bool IsSatisfied() const;

    DESCRIBE(ReputationRequirement, (), (reputation, reputationTitle))
};

namespace ReputationRequirementUtil
{
/// A level that was downloaded may bring its own copy of a reputation.
void ReplaceWithRegisteredReputations(std::vector<ReputationRequirement>& requirements);
}
