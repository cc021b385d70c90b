/*
 * Holds the saved progress of the cooking competitions as plain values. The top state names the
 * running competition by its index and times, and carries one entry for each dish and one flag for
 * each prize tier. The manager reads it directly but changes it through actions.
 */
#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Ref.h"

#include <string>
#include <vector>

class BaseItemScript;

namespace CreativeCooking
{
/// Ids without a template are left out.
std::vector<Ref<BaseItemScript>> IngredientsOf(const std::vector<int>& ids);

struct PreviousDishAttempt
{
    std::string dishName;
    std::vector<int> ingredientIds;
    int totalPoints = 0;

    std::vector<Ref<BaseItemScript>> Ingredients() const;

    DESCRIBE(PreviousDishAttempt, (), (dishName, ingredientIds, totalPoints, Ingredients))
};

struct CompetitionDishState
{
    // Has to be negative, because the manager's IsDishCooking takes a finish time of 0 or later
    // for a pot in use.
    static constexpr std::int64_t NotCooking = DateTime().ToEpoch();

    std::int64_t cookFinishTs = NotCooking;
    std::vector<int> ingredientsUsed;                  // what is in the pot
    // A 0 also means that there is no score yet: DishHasScore tests for nothing else.
    int dishPoints = 0;                                // the best score
    std::vector<PreviousDishAttempt> previousAttempts; // the newest first
    bool didTriggerCookingFinishedNotify = false;
    bool didTriggerUnlockedNotify = false;

    DESCRIBE(CompetitionDishState, (),
             (cookFinishTs, ingredientsUsed, dishPoints, previousAttempts, didTriggerCookingFinishedNotify,
              didTriggerUnlockedNotify))
};

/// The model "CreativeCooking".
struct CreativeCookingState
{
    bool isUnlocked = false;
    // Before the first competition this is -1, so the step to the next one leads to index 0.
    int currentCompetition = -1;
    std::int64_t currentCompetitionStartTs = 0, currentCompetitionEndTs = 0;
    // Indexed like the dishes of the current competition, as the flags below are indexed like its
    // prize stages.
    std::vector<CompetitionDishState> currentCompetitionDishStates;
    std::vector<bool> currentPrizeTiersClaimed;
    bool hasShownMainInfoPopup = false, hasShownDishInfoPopup = false;

    DESCRIBE(CreativeCookingState, (),
             (isUnlocked, currentCompetition, currentCompetitionStartTs, currentCompetitionEndTs,
              currentCompetitionDishStates, currentPrizeTiersClaimed, hasShownMainInfoPopup, hasShownDishInfoPopup))
};
}
