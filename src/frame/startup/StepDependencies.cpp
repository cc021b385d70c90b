/*
 * Turns the dependencies that steps declare, by type or by direct reference, into a map from each
 * waiting step to those it waits for. The constructor fills the map, then throws on cycles and on
 * dependencies that aren't listed, so a finished object describes an order that can be carried
 * out. MayStart only looks things up in it.
 */
#include "frame/startup/StepDependencies.h"

#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "frame/startup/ExecutionStep.h"

#include <fmt/ranges.h>

namespace
{
// The message is a format string with one placeholder, which takes all names joined by commas. An
// empty list passes.
void FailIfAny(const std::vector<std::string>& names, const char* message)
{
    if (!names.empty())
        throw std::logic_error(fmt::format(fmt::runtime(message), fmt::join(names, ", ")));
}
}

StepDependencies::StepDependencies(const Steps& steps, bool reversed)
{
    std::vector<std::string> missingSteps, missingTypes;
    const auto isListed = [&](auto&& fits) { return std::any_of(steps.begin(), steps.end(), fits); };
    // The first must end before the second starts. If B depends on A, the map gets B -> A, or A ->
    // B when reversed. A step that waits for nothing gets no entry.
    const auto add = [&](ExecutionStep* first, ExecutionStep* second)
    { reversed ? _prerequisites[first].push_back(second) : _prerequisites[second].push_back(first); };

    for (ExecutionStep* step : steps)
    {
        for (const TypeInfo* type : step->ExecutionStepTypeDependencies())
        {
            const auto isOfType = [&](ExecutionStep* other) { return TypeInfo::Of(*other).IsA(*type); };
            if (!isListed(isOfType))
                missingTypes.push_back(type->shortName);
            // Every listed step of the type becomes a prerequisite, not just the first found. A
            // step that is itself of that type would wait for itself, which the cycle check
            // rejects.
            for (ExecutionStep* other : steps)
                if (isOfType(other))
                    add(other, step);
        }
        for (ExecutionStep* dependency : step->AssignedDependencies)
        {
            if (!dependency)
            {
                Log::Error("Null step dependency in {} AssignedDependencies list.", step->Name());
                continue;
            }
            // Collected rather than thrown at once, so that one message names all missing steps.
            if (!isListed([&](ExecutionStep* other) { return other == dependency; }))
                missingSteps.push_back(dependency->Name());
            add(dependency, step);
        }
    }
    CheckForCycles(steps);
    FailIfAny(missingSteps, "Dependency step(s) {} aren't listed in execution queue steps list.");
    FailIfAny(missingTypes, "Queue steps doesn't included type dependencies: {}");
}

// Walks depth first along the prerequisites. Meeting a step that is still on the path means that
// it waits for itself: with A -> B -> A, the path holds A, B when A comes up again, and both are
// named.
void StepDependencies::CheckForCycles(const Steps& steps) const
{
    std::unordered_set<ExecutionStep*> followed;
    Steps path;
    const auto follow = [&](auto& self, ExecutionStep* step) -> void
    {
        if (followed.contains(step))
            return;
        if (std::find(path.begin(), path.end(), step) != path.end())
        {
            std::vector<std::string> names;
            for (ExecutionStep* waiting : path)
                names.push_back(waiting->Name());
            FailIfAny(names, "Circular dependency between steps: {}.");
        }
        path.push_back(step);
        if (const auto found = _prerequisites.find(step); found != _prerequisites.end())
            for (ExecutionStep* prerequisite : found->second)
                self(self, prerequisite);
        // Off the path but remembered as followed: when B and C both wait for A, the second visit
        // to A is neither a cycle nor walked again.
        path.pop_back();
        followed.insert(step);
    };
    // From every step, since the graph may fall into parts that don't touch.
    for (ExecutionStep* step : steps)
        follow(follow, step);
}

bool StepDependencies::MayStart(ExecutionStep* step, const std::unordered_set<ExecutionStep*>& completed) const
{
    const auto found = _prerequisites.find(step);
    // With prerequisites A and B and only A completed, the answer is no. A prerequisite entered
    // twice does no harm.
    return found == _prerequisites.end() || std::all_of(found->second.begin(), found->second.end(),
                                                        [&](auto* other) { return completed.contains(other); });
}
