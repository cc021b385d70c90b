#pragma once

#include "engine/core/Described.h"
#include "engine/core/OrderedMap.h"

#include <string>
#include <vector>

namespace Quests
{
/// How far one quest has come.
struct QuestState
{
    int currentStep = 0;               // the number of steps when it is completed
    std::vector<int> fallThroughSteps; // passed unmet, and still running
    int completedConditions = 0;
    bool isUnread = true;

    DESCRIBE(QuestState, (), (currentStep, fallThroughSteps, completedConditions, isUnread))
};

/// The model "Quest".
struct QuestManagerState
{
    OrderedMap<std::string, QuestState> currentQuestStates;
    std::vector<std::string> pastQuests;

    DESCRIBE(QuestManagerState, (), (currentQuestStates, pastQuests))
};
}
