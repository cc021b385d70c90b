#pragma once

#include <unordered_map>
#include <unordered_set>
#include <vector>

class ExecutionStep;

/// Which step of a run waits for which others.
class StepDependencies
{
public:
    using Steps = std::vector<ExecutionStep*>;

    StepDependencies() = default;
    /// Throws when steps wait for each other, or for one that isn't among them.
    StepDependencies(const Steps& steps, bool reversed);

    bool MayStart(ExecutionStep* step, const std::unordered_set<ExecutionStep*>& completed) const;

private:
    void CheckForCycles(const Steps& steps) const;

    std::unordered_map<ExecutionStep*, Steps> _prerequisites;
};
