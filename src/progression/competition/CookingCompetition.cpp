/*
 * Turns a competition's day numbers into time spans, tells which dish and prize tier have been
 * reached, and checks the configured data. The start time comes from the caller, so the asset
 * itself keeps no progress. CheckConfiguration should pass before the rest is used, because the
 * tier lookup dereferences the prize ladder.
 */
#include "progression/competition/CookingCompetition.h"

#include "frame/time/GameTime.h"
#include "progression/competition/CompetitionDish.h"
#include "progression/events/EventProgression.h"

REGISTER_TYPE(CreativeCooking::CookingCompetition)

using namespace CreativeCooking;

namespace
{
TimeSpan WholeDays(std::int64_t days)
{
    return TimeSpan::FromHours(days * 24);
}
}

TimeSpan CookingCompetition::Duration() const
{
    return WholeDays(durationDays);
}

TimeSpan CookingCompetition::DishStart(int dish) const
{
    // A dish without a start day is placed at the very end of the competition.
    return dish < int(dishDayStarts.size()) ? WholeDays(dishDayStarts[dish]) : Duration();
}

int CookingCompetition::GetDishIndexUnlocked(DateTime startTime) const
{
    const TimeSpan passed = GameTime::Now() - startTime;
    if (passed < TimeSpan() || dishDayStarts.size() != dishes.size())
        return -1;
    int open = 0;
    // Stops at the first dish that is still ahead, so start days must ascend. With days 0, 2 and 4
    // and three days passed, two dishes are open and the result is index 1.
    while (open < int(dishes.size()) && DishStart(open) <= passed)
        ++open;
    return open - 1;
}

int CookingCompetition::GetPrizeTierUnlocked(int points) const
{
    return prizeProgression->GetTierUnlocked(points);
}

bool CookingCompetition::CheckConfiguration() const
{
    // These faults rule the competition out, and returning here also keeps null dishes from the
    // loop below. The later findings are only logged.
    if (durationDays < 1 || !prizeProgression || std::ranges::count(dishes, nullptr, &Ref<CompetitionDish>::Get) > 0)
    {
        Log::Mistake("Competition {} is left out: it needs its dishes, prizes and at least one day", competitionName);
        return false;
    }
    if (dishDayStarts.size() != dishes.size())
        Log::Mistake("Not every dish has a start date for competition {}", competitionName);
    for (const auto& dish : dishes)
    {
        const auto& buckets = dish->points.pointCutoffs;
        // Equal cutoffs are reported too: the hint takes the first bucket that fits, so the second
        // of two equal ones could not be reached.
        for (std::size_t i = 1; i < buckets.size(); ++i)
            if (buckets[i].maxPointCutoff <= buckets[i - 1].maxPointCutoff)
                Log::Mistake("Dish {} in competition {} has an improperly configured point cutoff at index {}. Please "
                             "make sure they are sorted",
                             dish->dishName, competitionName, i);
    }
    return true;
}
