#pragma once

#include "engine/content/DataAsset.h"
#include "engine/core/DateTime.h"

#include <string>
#include <vector>

class EventProgression;

namespace CreativeCooking
{
class CompetitionDish;

/// One competition of the rotation: dishes that open day by day, and a ladder for the sum of their best scores.
class CookingCompetition : public DataAsset
{
public:
    std::string competitionName;
    int durationDays = 1;
    std::vector<Ref<CompetitionDish>> dishes;
    std::vector<int> dishDayStarts; // beside them; 0 is the first day
    Ref<EventProgression> prizeProgression;

    TimeSpan Duration() const;
    /// After the competition's start.
    TimeSpan DishStart(int dish) const;
    /// The last dish that is open by now; -1 when none is.
    int GetDishIndexUnlocked(DateTime startTime) const;
    int GetPrizeTierUnlocked(int points) const;

    /// Logs what is wrong with it. False when it can't be held at all.
    bool CheckConfiguration() const;

    DESCRIBE(CookingCompetition, (DataAsset), (competitionName, durationDays, dishes, dishDayStarts, prizeProgression))
};
}
