#pragma once

#include "frame/startup/ExecutionStep.h"

enum class ExecutionStartRunThread
{
    MainThread,
    BackgroundThread
};

enum class ExecutionStepRunnerState
{
    Ready,
    Executing,
    Finished
};

/// Drives one step through one run. Its class decides which contract of the step counts.
class IExecutionStepRunner
{
public:
    virtual ~IExecutionStepRunner() = default;
    virtual void Initialize(ExecutionStepQueue& queue, const StepMetadata& metadata, ExecutionStep& step) = 0;
    virtual ::ExecutionStartRunThread ExecutionStartRunThread() const = 0;
    virtual ExecutionStepRunnerState State() = 0;
    /// The step takes part in this kind of run.
    virtual bool WillStartRunForStep() const = 0;
    virtual void StartRun() = 0;
};
