/*
 * Answers questions about one dish by asking the manager each time, so nothing here can grow
 * stale. IsCurrent comes first in most answers: a dish the manager no longer lists reads as
 * locked, not cooking and with no time left. Its total cook time still holds, as that comes from
 * the dish itself. The text forms pass the same time spans through ToDHMSString.
 */
#include "progression/competition/ActiveCompetitionDishInfo.h"

#include "engine/core/Hms.h"
#include "frame/util/StringUtils.h"
#include "progression/competition/CreativeCookingManager.h"

REGISTER_TYPE(CreativeCooking::ActiveCompetitionDishInfo)

using namespace CreativeCooking;

// These are property names as text, so renaming one of the methods means changing its entry here
// too.
const std::vector<std::string_view> ActiveCompetitionDishInfo::TimerProperties{
    "IsUnlocked",         "IsCooking",
    "TimeUntilUnlock",    "TimeUntilUnlockString",
    "CookTimeRemaining",  "CookTimeRemainingString",
    "ShouldDisplayTimer", "TimerString",
    "ShowEnterButton",    "ShowFinishNowButton",
    "ShowReadyButton",    "ShowTryAgainButton",
    "TotalTime"};

ActiveCompetitionDishInfo::ActiveCompetitionDishInfo(Managers::CreativeCookingManager& manager, int dishIndex,
                                                     CompetitionDish* dish)
    : DishIndex(dishIndex), Dish(dish), _manager(&manager)
{
}

bool ActiveCompetitionDishInfo::IsCurrent() const
{
    const auto& dishes = _manager->CurrentCompetitionDishes();
    // The index alone is not enough: after a new competition starts, another object sits at the
    // same index, and the comparison tells the two apart. The size is checked first because the
    // new list may be shorter.
    return DishIndex < int(dishes.size()) && dishes[DishIndex].get() == this;
}

const CompetitionDishState& ActiveCompetitionDishInfo::State() const
{
    // A reference has to be returned even for a dish that is no longer current, so the manager is
    // then asked with -1, which is no dish's index.
    return _manager->DishState(IsCurrent() ? DishIndex : -1);
}

bool ActiveCompetitionDishInfo::IsUnlocked() const
{
    // Dishes open in order: when the manager's unlocked index is 1, dishes 0 and 1 pass and dish 2
    // does not. The dish must also have a state.
    return IsCurrent() && _manager->HasDishState(DishIndex) && _manager->CurrentDishIndexUnlocked() >= DishIndex;
}

bool ActiveCompetitionDishInfo::IsCooking() const
{
    return IsCurrent() && _manager->IsDishCooking(DishIndex);
}

int ActiveCompetitionDishInfo::PreviousHighScore() const
{
    return State().dishPoints;
}

TimeSpan ActiveCompetitionDishInfo::TimeUntilUnlock() const
{
    return IsCurrent() ? _manager->TimeUntilDishUnlocks(DishIndex) : TimeSpan();
}

TimeSpan ActiveCompetitionDishInfo::TotalCookTime() const
{
    return FromHMS(Dish->cookTimeHMS);
}

TimeSpan ActiveCompetitionDishInfo::CookTimeRemaining() const
{
    return IsCurrent() ? _manager->CookTimeRemaining(DishIndex) : TimeSpan();
}

std::string ActiveCompetitionDishInfo::TimeUntilUnlockString() const
{
    return StringUtils::ToDHMSString(TimeUntilUnlock());
}

std::string ActiveCompetitionDishInfo::TotalCookTimeString() const
{
    return StringUtils::ToDHMSString(TotalCookTime());
}

std::string ActiveCompetitionDishInfo::CookTimeRemainingString() const
{
    return StringUtils::ToDHMSString(CookTimeRemaining());
}

std::string ActiveCompetitionDishInfo::TimerString() const
{
    return StringUtils::ToDHMSString(TimeRemaining());
}

void ActiveCompetitionDishInfo::CompleteNow()
{
    _manager->CompleteDishNow(*this);
}

std::string ActiveCompetitionDishInfo::ToText() const
{
    return Dish->dishName;
}
