#pragma once

#include "frame/startup/ExecutionStep.h"

/// The settings of one run of a queue.
struct StartExecutionArgs
{
    std::string Name;
    StepMetadata Metadata;

    bool RunReverseDependencyOrder = false; // a step waits for those that depend on it
    bool RunOnlyStepsRanInLastStartExecution = false;

    int MaxConcurrentMainThreadExecutions = 2;
    int MaxConcurrentBackgroundThreadExecutions = 4;

    /// How long steps may go on starting before the next frame has its turn.
    float MainThreadExecutionSecondsBeforeReleasing = 1;
    bool ShouldReleaseMainThreadBetweenSteps = true;
};
