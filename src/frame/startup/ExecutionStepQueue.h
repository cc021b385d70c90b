#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "frame/startup/IExecutionStepRunner.h"
#include "frame/startup/StartExecutionArgs.h"
#include "frame/startup/StepDependencies.h"

#include <atomic>
#include <mutex>
#include <thread>

struct StepQueueStateChangedEventArgs;

struct StepStateChangedEventArgs
{
    enum class State
    {
        Executing,
        Finished,
        FinishedWithException
    };
    DESCRIBE_NESTED_ENUM(State, Executing, Finished, FinishedWithException)

    ::ExecutionStep* ExecutionStep;
    ::ExecutionStepQueue* ExecutionStepQueue;
    State StepState;
    DateTime StartTime;
    DateTime FinishTime; // "never" while it is executing
    std::thread::id ExecutionThread;
};

/// Runs a list of steps, each after those that it depends on, over as many frames as that takes. Of the steps that may
/// start, the first in the list starts first. A step that fails counts as complete, so that the others go on.
class ExecutionStepQueue : public Component
{
public:
    enum class State
    {
        Ready,
        Running,
        Pausing, // steps still run, none starts
        Paused,
        Finished
    };
    DESCRIBE_NESTED_ENUM(State, Ready, Running, Pausing, Paused, Finished)

    std::vector<Ref<ExecutionStep>> ExecutionSteps; // authored empty: all steps beside and below it, in their order

    Event<const StepQueueStateChangedEventArgs&> StepQueueStateChanged;
    Event<const StepStateChangedEventArgs&> StepStateChanged;

    /// Drives every step by a new `Runner`. What can start at once has started when this returns. Throws when the steps
    /// wait for each other or for one that isn't there.
    template<class Runner>
    void StartExecution(::StartExecutionArgs args)
    {
        StartExecution(std::move(args), [] { return std::unique_ptr<IExecutionStepRunner>(new Runner); });
    }
    void PauseExecution();
    void ResumeExecution();

    State CurrentState() const { return _state; }
    /// None when no run is under way.
    const std::shared_ptr<const ::StartExecutionArgs>& StartExecutionArgs() const { return _args; }
    const std::shared_ptr<const ::StartExecutionArgs>& LatestStartExecutionArgs() const { return _latestArgs; }

    DESCRIBE(ExecutionStepQueue, (Component), (ExecutionSteps))

private:
    using MakeRunner = std::function<std::unique_ptr<IExecutionStepRunner>()>;

    struct ExecutionInfo
    {
        ExecutionStep* step;
        std::unique_ptr<IExecutionStepRunner> runner;
        ExecutionStartRunThread thread{};
        std::thread::id threadId;
        DateTime startTime;
        bool hasFailed = false;
        std::exception_ptr workerFailure;
    };
    using Executions = std::vector<std::shared_ptr<ExecutionInfo>>;

    /// What is known of one run. Workers of a run that was replaced still hold theirs.
    struct RunState
    {
        std::shared_ptr<const ::StartExecutionArgs> args; // the runners look into it
        StepDependencies dependencies;
        std::unordered_set<ExecutionStep*> completed;
        Executions running, remaining;
        std::atomic<bool> isCancelled = false; // workers look at any time
    };

    void OnAuthored() override;
    void OnFrame() override { ProcessSteps(false); }
    void OnDestroyed() override;

    void StartExecution(::StartExecutionArgs args, const MakeRunner& makeRunner);
    std::vector<ExecutionStep*> ListedSteps() const;
    void ProcessSteps(bool onlyBackgroundThread);
    bool FindAndExecuteStep(ExecutionStartRunThread kind, int limit);
    void Execute(const std::shared_ptr<ExecutionInfo>& execution);
    void RunStep(ExecutionInfo& execution);
    void ProcessCompletedSteps();

    void SetState(State state);
    void Report(const ExecutionInfo& execution, StepStateChangedEventArgs::State state, DateTime finishTime = {});
    void DeliverReports();

    // Guards all that follows; only the main thread delivers reports, and never under it.
    mutable std::recursive_mutex _lock;
    std::atomic<State> _state = State::Ready;
    std::shared_ptr<RunState> _run;
    std::shared_ptr<const ::StartExecutionArgs> _args, _latestArgs;
    std::vector<Task<>> _workers;
    std::vector<StepStateChangedEventArgs> _stepReports;
    std::vector<StepQueueStateChangedEventArgs> _queueReports;
};

struct StepQueueStateChangedEventArgs
{
    ::ExecutionStepQueue* ExecutionStepQueue;
    ::ExecutionStepQueue::State State;
    DateTime Time;
};
