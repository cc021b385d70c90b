/*
 * Adapts the step contracts to the one runner interface, with the contract's methods given as
 * template arguments, so that a new kind of run needs only an alias. Initialize comes first, then
 * WillStartRunForStep must be true before StartRun is called. A synchronous step is finished when
 * StartRun returns; an asynchronous one is found finished by polling State.
 */
#pragma once

#include "frame/startup/IExecutionStepRunner.h"

#include <atomic>

/// Drives a step through a run that counts one of its contracts: asks it by three queries and calls one execution.
template<class Contract, auto requiresMainThread, auto isAsync, auto isCompleted, auto execute>
class ContractStepRunner : public IExecutionStepRunner
{
public:
    void Initialize(ExecutionStepQueue& queue, const StepMetadata& metadata, ExecutionStep& step) override
    {
        // Only pointers are kept, so queue, metadata and step must outlive the runner.
        _queue = &queue;
        _metadata = &metadata;
        // Null when the step doesn't implement this contract, which is how it stays out of this
        // kind of run.
        _step = dynamic_cast<Contract*>(&step);
    }

    bool WillStartRunForStep() const override { return _step != nullptr; }

    ::ExecutionStartRunThread ExecutionStartRunThread() const override
    {
        // Without a step the query isn't called and the main thread is the answer.
        return _step && !std::invoke(requiresMainThread, *_step) ? ::ExecutionStartRunThread::BackgroundThread
                                                                 : ::ExecutionStartRunThread::MainThread;
    }

    void StartRun() override
    {
        _state = ExecutionStepRunnerState::Executing;
        // Needs a step, which isn't checked here. If it throws, the state stays at Executing, so
        // the caller must take note of the failure itself.
        std::invoke(execute, *_step, *_queue, *_metadata);
        _hasReturned = true;
        // Asked after the execution, so a step may decide during it whether work is left over.
        if (!std::invoke(isAsync, *_step))
            _state = ExecutionStepRunnerState::Finished;
    }

    // Asking also moves the state on: the first call that finds an asynchronous step completed
    // fixes Finished, and the step isn't asked again.
    ExecutionStepRunnerState State() override
    {
        // Before its execution has returned, a step may still answer for an earlier run.
        if (_hasReturned && _state == ExecutionStepRunnerState::Executing && std::invoke(isCompleted, *_step))
            _state = ExecutionStepRunnerState::Finished;
        return _state;
    }

private:
    Contract* _step = nullptr;
    ExecutionStepQueue* _queue = nullptr;
    const StepMetadata* _metadata = nullptr;
    // Atomic, as are the flag below, because StartRun may be on a background thread while another
    // thread asks for State.
    std::atomic<ExecutionStepRunnerState> _state = ExecutionStepRunnerState::Ready;
    std::atomic<bool> _hasReturned = false;
};

using StartupStepRunner =
    ContractStepRunner<IStartupStep, &IStartupStep::StartupRequireMainThreadExecution,
                       &IStartupStep::StartupIsAsyncExecution, &IStartupStep::StartupIsAsyncExecutionCompleted,
                       &IStartupStep::StartupExecution>;

using ForegroundStepRunner =
    ContractStepRunner<IForegroundStep, &IForegroundStep::ResumeRequireMainThreadExecution,
                       &IForegroundStep::ResumeIsAsyncExecution, &IForegroundStep::ResumeIsAsyncExecutionCompleted,
                       &IForegroundStep::ResumeExecution>;

using SceneTransitionStepRunner =
    ContractStepRunner<ISceneTransitionStep, &ISceneTransitionStep::SceneTransitionRequireMainThreadExecution,
                       &ISceneTransitionStep::SceneTransitionIsAsyncExecution,
                       &ISceneTransitionStep::SceneTransitionIsAsyncExecutionCompleted,
                       &ISceneTransitionStep::SceneTransitionExecution>;

// Fills two places in BackgroundStepRunner: as the thread query it keeps these steps on the main
// thread, and as the completion query it is never reached, since no such step is asynchronous.
inline bool OnMainThread(const IBackgroundStep&)
{
    return true;
}
// Makes StartRun set Finished as soon as BackgroundExecution returns, so no later poll is needed.
inline bool IsNeverAsync(const IBackgroundStep&)
{
    return false;
}
using BackgroundStepRunner = ContractStepRunner<IBackgroundStep, &OnMainThread, &IsNeverAsync, &OnMainThread,
                                                &IBackgroundStep::BackgroundExecution>;
