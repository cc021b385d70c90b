#pragma once

#include "engine/scene/Component.h"

#include <any>
#include <map>
#include <string>
#include <vector>

class ExecutionStepQueue;
class TypeInfo;

/// What a run hands to each of its steps.
using StepMetadata = std::map<std::string, std::any>;

/// Something to be done when the game starts, goes to the background, comes back or changes the level. A step stands in
/// the persistent scene, in the list of a queue, and takes part in the runs whose contract (below) it implements.
///
///     class LoadItemsStep : public ExecutionStep, public IStartupStep
///     {
///         void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override { ... }
///         DESCRIBE(LoadItemsStep, (ExecutionStep), ())
///     };
class ExecutionStep : public Component
{
public:
    std::string StepName;                                 // for reports
    std::vector<Ref<ExecutionStep>> AssignedDependencies; // this one starts when they are complete

    /// It also waits for every step of these classes.
    virtual std::vector<const TypeInfo*> ExecutionStepTypeDependencies() const { return {}; }

    DESCRIBE(ExecutionStep, (Component), (StepName, AssignedDependencies))
};

// A step is complete when its execution returns. An asynchronous one stays until `...Completed` answers true. One that
// doesn't require the main thread runs on a worker.

class IStartupStep
{
public:
    virtual ~IStartupStep() = default;
    virtual bool StartupRequireMainThreadExecution() const { return true; }
    virtual bool StartupIsAsyncExecution() const { return false; }
    virtual bool StartupIsAsyncExecutionCompleted() const { return true; }
    virtual void StartupExecution(ExecutionStepQueue& queue, const StepMetadata& metadata) = 0;
};

/// The game comes back from the background.
class IForegroundStep
{
public:
    virtual ~IForegroundStep() = default;
    virtual bool ResumeRequireMainThreadExecution() const { return true; }
    virtual bool ResumeIsAsyncExecution() const { return false; }
    virtual bool ResumeIsAsyncExecutionCompleted() const { return true; }
    virtual void ResumeExecution(ExecutionStepQueue& queue, const StepMetadata& metadata) = 0;
};

/// The game goes to the background: at once, and on the main thread.
class IBackgroundStep
{
public:
    virtual ~IBackgroundStep() = default;
    virtual void BackgroundExecution(ExecutionStepQueue& queue, const StepMetadata& metadata) = 0;
};

/// The player travels to another level.
class ISceneTransitionStep
{
public:
    virtual ~ISceneTransitionStep() = default;
    virtual bool SceneTransitionRequireMainThreadExecution() const { return true; }
    virtual bool SceneTransitionIsAsyncExecution() const { return false; }
    virtual bool SceneTransitionIsAsyncExecutionCompleted() const { return true; }
    virtual void SceneTransitionExecution(ExecutionStepQueue& queue, const StepMetadata& metadata) = 0;
};
