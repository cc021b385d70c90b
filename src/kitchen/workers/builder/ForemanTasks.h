#pragma once

#include "engine/core/Described.h"
#include "params/IParameterManager.h"
#include "params/records/ForemanTaskInfo.h"

#include <optional>
#include <string>

class Repairable;

/// The builder's list of repairs, from the designers' table.
namespace ForemanTasks
{
using Task = PryxParameters::ForemanTaskInfo;

/// Where a task stands in its group, counted from 1.
struct Progress
{
    int position = 0;
    int groupSize = 0;

    bool operator==(const Progress&) const = default;

    DESCRIBE(Progress, (), (position, groupSize))
};

IParameterManager::Records<Task> All();
/// By the name of what is to be repaired. Of two, the later one.
std::optional<Task> Find(const std::string& repairableName);
/// None, and the log says why, for what is no task.
std::optional<Progress> ProgressOf(const Repairable& repairable);
void LogDuplicates();
}
