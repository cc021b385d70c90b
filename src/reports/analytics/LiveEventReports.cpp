// The reports of timed events and cooking competitions.

#include "progression/competition/CompetitionDish.h"
#include "progression/competition/CookingCompetition.h"
#include "progression/events/TimedEventManager.h"
#include "reports/analytics/CustomEvents.h"

using CreativeCooking::CompetitionDish;
using CreativeCooking::CookingCompetition;
using Events = AnalyticsEventService::CustomEvents;

namespace
{
// Without an event the field is sent as a JSON null, which can be told from an event with an empty
// name.
Json NameOrNull(const TimedEvent* event)
{
    return event ? Json(event->Name()) : Json();
}

Json NameOrNull(const CookingCompetition* competition)
{
    return competition ? Json(competition->competitionName) : Json();
}

// Starting and collecting a dish share these fields, so the two reports can be matched by
// competition and dish. Each of the two pointers may be null on its own.
Json DishFields(const CookingCompetition* competition, const CompetitionDish* dish)
{
    return {{"competition", NameOrNull(competition)}, {"dish", dish ? Json(dish->dishName) : Json()}};
}
}

void Events::LogEventStarted(const TimedEvent* prevEvent, const TimedEvent* curEvent)
{
    LogCustomEvent("event_started", {{"prev_event", NameOrNull(prevEvent)}, {"cur_event", NameOrNull(curEvent)}});
}

void Events::LogEventProgress(const TimedEvent* curEvent, int progressGained, int tierCompleted,
                              const std::string& eventType, const BaseItemScript* item, const std::string& desc)
{
    // With an item its display name is sent and desc is ignored; without one the id is -1 and desc
    // is sent. A missing event is an empty text here, not null as in LogEventStarted. The total is
    // read from the manager now, so add the gained progress first if it should be included.
    LogCustomEvent("event_progress", {{"event_type", eventType},
                                      {"item_id", item ? item->uniqueId : -1},
                                      {"item_desc", item ? item->displayName : desc},
                                      {"cur_event", curEvent ? curEvent->Name() : std::string()},
                                      {"progress_gained", progressGained},
                                      {"total_progress", AppInterface::TimedEventManager->CurrentEventPoints()},
                                      {"new_tier_completed", tierCompleted}});
}

void Events::LogCompetitionStarted(const CookingCompetition* competition)
{
    LogCustomEvent("competition_started", {{"cur_competition", NameOrNull(competition)}});
}

void Events::LogCompetitionDishStarted(const CookingCompetition* competition, const CompetitionDish* dish)
{
    LogCustomEvent("dish_started", DishFields(competition, dish));
}

void Events::LogCompetitionDishCollected(const CookingCompetition* competition, const CompetitionDish* dish,
                                         int pointsAwarded, const std::vector<Ref<BaseItemScript>>& ingredientsUsed)
{
    Json fields = DishFields(competition, dish);
    fields["points"] = pointsAwarded;
    // Each ingredient has a field of its own, numbered from 0: two of them give ingredient_id_0
    // and ingredient_id_1. An ingredient used twice appears twice, under different numbers.
    for (std::size_t i = 0; i < ingredientsUsed.size(); ++i)
        fields[fmt::format("ingredient_id_{}", i)] = ingredientsUsed[i]->uniqueId;
    LogCustomEvent("dish_collected", fields);
}
