/*
 * Requests wait in a first-in, first-out list, and ProcessActions hands the single running slot to
 * the oldest once the present holder gives it up. Nothing here blocks: each call goes as far as it
 * can and returns, to be called again on a later frame. Interrupting frees the slot at once, while
 * stopping may only raise WaitingForQueueToStop and leave the freeing to a later ProcessActions.
 */
#include "frame/startup/ExecutionStepQueueManager.h"

#include "engine/core/Log.h"
#include "engine/core/Types.h"

REGISTER_TYPE(ExecutionStepQueueManager)

using State = ExecutionStepQueue::State;

void ExecutionStepQueueManager::ProcessActions()
{
    while (RunningExecutionStepQueue || !_actions.empty())
    {
        if (RunningExecutionStepQueue)
        {
            const State state = RunningExecutionStepQueue->CurrentState();
            // A paused queue keeps the slot unless a stop was asked for, so that it can be resumed
            // before the others get their turn.
            if (state != State::Finished && !(state == State::Paused && WaitingForQueueToStop))
                return;
            WaitingForQueueToStop = false;
            RunningExecutionStepQueue = nullptr;
        }
        if (_actions.empty())
            return;
        // Taken off the list before it starts, so that a start that throws isn't tried again.
        const Action next = std::move(_actions.front());
        _actions.pop_front();
        // Start holds the queue by plain reference, so it must not be called when this one is
        // empty.
        if (!next.Queue)
            continue;
        RunningExecutionStepQueue = next.Queue;
        try
        {
            next.Start();
        }
        catch (...)
        {
            ForgetUnlessActive();
            throw;
        }
        // A queue that has already finished within Start gives up the slot here, and the loop goes
        // on to the next.
        ForgetUnlessActive();
    }
}

/// A run that could not start must not hold up the others.
void ExecutionStepQueueManager::ForgetUnlessActive()
{
    if (!RunningExecutionStepQueue)
        return;
    const State state = RunningExecutionStepQueue->CurrentState();
    if (state != State::Running && state != State::Pausing && state != State::Paused)
        RunningExecutionStepQueue = nullptr;
}

void ExecutionStepQueueManager::RemoveEnqueuedStartExecution(std::size_t index)
{
    if (index >= _actions.size())
        return Log::Error("{} out of range of queued Start executions.", index);
    _actions.erase(_actions.begin() + std::ptrdiff_t(index));
}

void ExecutionStepQueueManager::InterruptRunningExecution()
{
    if (!RunningExecutionStepQueue)
        return Log::Error("No running queue to interrupt.");
    RunningExecutionStepQueue->PauseExecution();
    RunningExecutionStepQueue = nullptr;
    ProcessActions();
}

void ExecutionStepQueueManager::StopRunningExecution()
{
    if (!RunningExecutionStepQueue)
        return Log::Error("No running queue to stop.");
    if (RunningExecutionStepQueue->CurrentState() == State::Running)
        RunningExecutionStepQueue->PauseExecution();
    // Read anew, since PauseExecution changes it. Only while steps still run must the next queue
    // wait.
    if (RunningExecutionStepQueue->CurrentState() == State::Pausing)
    {
        WaitingForQueueToStop = true;
        return;
    }
    RunningExecutionStepQueue = nullptr;
    ProcessActions();
}
