#pragma once

#include "frame/startup/ExecutionStepQueue.h"

#include <deque>

/// Lets one queue run at a time. The others wait in the order in which they were asked for.
class ExecutionStepQueueManager : public Component
{
public:
    struct Action
    {
        Ref<ExecutionStepQueue> Queue;
        StartExecutionArgs Args;
        std::function<void()> Start;
    };

    Ref<ExecutionStepQueue> RunningExecutionStepQueue;
    bool WaitingForQueueToStop = false;

    template<class Runner>
    void EnqueueStartExecution(ExecutionStepQueue& queue, const StartExecutionArgs& args,
                               bool attemptToRunQueueImmediately)
    {
        _actions.push_back({&queue, args, [&queue, args] { queue.StartExecution<Runner>(args); }});
        if (attemptToRunQueueImmediately)
            ProcessActions();
    }
    /// What waits, the oldest first.
    const std::deque<Action>& QueuedActions() const { return _actions; }
    void RemoveEnqueuedStartExecution(std::size_t index);

    /// The next one starts at once; steps of this one that run already end on their own.
    void InterruptRunningExecution();
    /// The next one starts when the steps that run have ended.
    void StopRunningExecution();

    void ProcessActions();

    DESCRIBE(ExecutionStepQueueManager, (Component), ())

private:
    void OnFrame() override { ProcessActions(); }
    void ForgetUnlessActive();

    std::deque<Action> _actions;
};
