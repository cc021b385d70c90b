/*
 * Reads the builder's task table afresh from the parameter manager on each call and keeps no state
 * of its own. Progress is not stored in the table but counted out of it, by going through the
 * tasks that share a group.
 */
#include "kitchen/workers/builder/ForemanTasks.h"

#include "frame/AppInterface.h"
#include "items/kinds/Repairable.h"

#include <set>

namespace ForemanTasks
{
IParameterManager::Records<Task> All()
{
    return AppInterface::ParameterManager->GetParameters<Task>();
}

std::optional<Task> Find(const std::string& repairableName)
{
    return AppInterface::ParameterManager->GetParameter<Task>(repairableName);
}

std::optional<Progress> ProgressOf(const Repairable& repairable)
{
    const std::string& name = repairable.Name();
    if (!repairable.requireForeman)
    {
        Log::Error("Tried to get foreman task progress for {} but does not require foreman to repair", name);
        return {};
    }
    const auto task = Find(name);
    if (!task)
    {
        Log::Error("Repairable {} requires foreman but has no associated task in queue", name);
        return {};
    }
    Progress progress;
    // A group's tasks need not be neighbours. With groups 1, 2, 1, 2, 2, the fourth task gets
    // position 2 of 3. If a name occurs twice, the first sets the position, but both count towards
    // the size.
    for (const Task& other : All())
        if (other.Group() == task->Group())
        {
            ++progress.groupSize;
            if (progress.position == 0 && other.Identifier() == name)
                progress.position = progress.groupSize;
        }
    return progress;
}

void LogDuplicates()
{
    std::set<std::string> seen;
    // The insertion fails for a name already seen, so a name that occurs three times is logged
    // twice.
    for (const Task& task : All())
        if (!seen.insert(task.Identifier()).second)
            Log::Mistake("Foreman has duplicate task item {}", task.Identifier());
}
}
