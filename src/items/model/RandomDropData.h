#pragma once

#include "progression/stats/StatRef.h"

#include <vector>

class BaseItemScript;

/// Something that may drop, and how many of it.
struct RandomDropData
{
    Ref<BaseItemScript> item;
    int minCount = 1, maxCount = 1; // both possible
    Stats::StatRef chanceToDrop = Stats::StatRef::One();

    /// One entry for each piece.
    static std::vector<BaseItemScript*> GenerateDrops(const std::vector<RandomDropData>& drops);

    DESCRIBE(RandomDropData, (), (item, minCount, maxCount, chanceToDrop))
};
