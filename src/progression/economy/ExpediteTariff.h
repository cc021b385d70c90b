#pragma once

#include "engine/core/DateTime.h"

#include <vector>

/// What it costs to finish a timer now. The last rate has no end.
class ExpediteTariff
{
public:
    TimeSpan freeTime; // what takes less is free

    /// The rate from where the last one ended up to `end`.
    void Add(TimeSpan end, float gemsPerMinute);
    int CostOf(TimeSpan timeRemaining) const;

private:
    struct Rate
    {
        TimeSpan width;
        float gemsPerMinute;
    };

    std::vector<Rate> _rates;
    TimeSpan _end;
};
