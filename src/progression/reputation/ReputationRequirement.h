#pragma once

#include "engine/core/Ref.h"

class Reputation;
class StringData;

/// Land, items and recipes can ask for a title.
struct ReputationRequirement
{
    Ref<Reputation> reputation;
    Ref<StringData> reputationTitle;

    /// Says so in the log when not.
    bool IsValid() const;
    bool IsSatisfied() const;

    DESCRIBE(ReputationRequirement, (), (reputation, reputationTitle))
};
