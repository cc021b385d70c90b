/*
 * Prices a wait by laying rates end to end and charging each for the part of the wait that falls
 * into it. The sum is rounded up once, at the end.
 */
#include "progression/economy/ExpediteTariff.h"

#include "engine/core/Rounding.h"

void ExpediteTariff::Add(TimeSpan end, float gemsPerMinute)
{
    _rates.push_back({end - _end, gemsPerMinute});
    _end = end;
}

int ExpediteTariff::CostOf(TimeSpan timeRemaining) const
{
    if (timeRemaining < freeTime)
        return 0;
    float cost = 0;
    for (const Rate& rate : _rates)
    {
        const bool isLast = &rate == &_rates.back() || timeRemaining <= rate.width;
        // With rates of 1 and 0.5 gems that end at 60 and 120 minutes, 90 minutes cost 60 + 15 =
        // 75.
        cost += rate.gemsPerMinute * float((isLast ? timeRemaining : rate.width).TotalMinutes());
        if (isLast)
            break;
        timeRemaining -= rate.width;
    }
    return ToWhole(std::ceil(cost));
}
