/*
 * Runs a list of steps in the order of their dependencies, on the main thread and on workers.
 * StartExecution sets up a RunState, and each ProcessSteps is a pass that moves steps from
 * remaining through running to completed, until nothing more may start or its time is up. A worker
 * that ends makes a pass too, but steps of the main thread wait for a pass there. State and
 * reports change under _lock, while steps run and handlers are raised without it.
 */
#include "frame/startup/ExecutionStepQueue.h"

#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/core/Pool.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(ExecutionStep)
REGISTER_TYPE(ExecutionStepQueue)

using Kind = ExecutionStartRunThread;
using StepState = StepStateChangedEventArgs::State;

namespace
{
/// What is wrong with the settings of a run; none when it may start.
const char* FaultOf(const StartExecutionArgs& args)
{
    // With a limit of 0 FindAndExecuteStep could start no step of this kind, and a run that has
    // one would not end.
    if (args.MaxConcurrentMainThreadExecutions <= 0)
        return "MaxConcurrentMainThreadExecutions must be > 0";
    if (args.MaxConcurrentBackgroundThreadExecutions <= 0)
        return "MaxConcurrentBackgroundThreadExecutions must be > 0";
    // 0 is allowed: a pass then ends after its first round.
    if (args.ShouldReleaseMainThreadBetweenSteps && args.MainThreadExecutionSecondsBeforeReleasing < 0)
        return "MainThreadExecutionSecondsBeforeReleasing must be >= 0";
    return nullptr;
}
}

void ExecutionStepQueue::OnAuthored()
{
    // A queue without a list of its own takes the steps below its parent, so they may stand beside
    // it in the scene.
    if (ExecutionSteps.empty() && Object().Parent())
        for (ExecutionStep* step : Object().Parent()->FindAllBelow<ExecutionStep>())
            ExecutionSteps.push_back(step);
}

std::vector<ExecutionStep*> ExecutionStepQueue::ListedSteps() const
{
    // The gaps are removed from this copy alone. ExecutionSteps keeps them, and they are logged at
    // each start.
    std::vector<ExecutionStep*> steps(ExecutionSteps.begin(), ExecutionSteps.end());
    if (const auto gaps = std::erase(steps, nullptr))
        Log::Error("Removed {} null step(s) from {}.", gaps, "ExecutionSteps");
    if (steps.empty())
        Log::Error("No execution steps to run.");
    return steps;
}

void ExecutionStepQueue::StartExecution(::StartExecutionArgs settings, const MakeRunner& makeRunner)
{
    // Whatever can refuse the start is checked before _run is replaced, so a refused call leaves
    // the present run as it is.
    if (Object().IsTemplate())
        return Log::Error("{} is a template and can't run steps.", Name());
    const std::vector<ExecutionStep*> steps = ListedSteps();
    if (steps.empty())
        return;
    if (const char* fault = FaultOf(settings))
        return Log::Error("{}", fault);

    const auto args = std::make_shared<const ::StartExecutionArgs>(std::move(settings));
    auto run = std::make_shared<RunState>();
    run->args = args;
    run->dependencies = StepDependencies(steps, args->RunReverseDependencyOrder);
    {
        std::scoped_lock guard(_lock);
        // The last run is cancelled but not waited for. Its workers that haven't begun their step
        // skip it; the others finish, but passes look only at the new run.
        const std::shared_ptr<RunState> last = std::exchange(_run, run);
        if (last)
            last->isCancelled = true;
        for (ExecutionStep* step : steps)
        {
            // A step left out counts as complete, so that those which depend on it aren't held up.
            // If the last run completed A but not B, only A runs now. Without a last run nothing
            // does.
            if (args->RunOnlyStepsRanInLastStartExecution && !(last && last->completed.contains(step)))
            {
                run->completed.insert(step);
                continue;
            }
            auto execution = std::make_shared<ExecutionInfo>();
            execution->step = step;
            execution->runner = makeRunner();
            execution->runner->Initialize(*this, args->Metadata, *step);
            run->remaining.push_back(std::move(execution));
        }
        _args = _latestArgs = args;
        // Reports of the last run that haven't been delivered yet are dropped.
        _stepReports.clear();
        _queueReports.clear();
        // Tasks still at work stay in the list, because OnDestroyed has to wait for them.
        std::erase_if(_workers, [](const Task<>& worker) { return worker.IsDone(); });
        SetState(State::Running);
    }
    ProcessSteps(false);
}

void ExecutionStepQueue::PauseExecution()
{
    if (_state != State::Running)
        return Log::Error("Trying to pause {} when not in {} state.", Name(), "Running");
    {
        std::scoped_lock guard(_lock);
        // While pausing nothing new starts, but running steps may still complete. The pass that
        // finds none left changes this to Paused.
        SetState(_run->running.empty() ? State::Paused : State::Pausing);
    }
    DeliverReports();
}

void ExecutionStepQueue::ResumeExecution()
{
    if (_state != State::Pausing && _state != State::Paused)
        return Log::Error("Trying to resume {} when not in {} or {} states.", Name(), "Pausing", "Paused");
    SetState(State::Running);
    ProcessSteps(false);
}

void ExecutionStepQueue::OnDestroyed()
{
    // The tasks are taken out under the lock and waited for without it, since a worker needs the
    // lock to report and to make its pass.
    std::vector<Task<>> workers;
    {
        std::scoped_lock guard(_lock);
        _state = State::Finished; // nothing more starts
        if (_run)
            _run->isCancelled = true;
        workers = std::exchange(_workers, {});
    }
    for (const Task<>& worker : workers)
        worker.Result();
}

/// One pass: starts what may start. A worker that has ended makes one too, for other worker steps alone.
void ExecutionStepQueue::ProcessSteps(bool onlyBackgroundThread)
{
    DeliverReports();
    const auto begin = std::chrono::steady_clock::now();
    while (_state == State::Running)
    {
        // The settings are held for the whole round, because a step or a handler may start another
        // run and replace _run.
        std::unique_lock guard(_lock);
        const std::shared_ptr<const ::StartExecutionArgs> args = _run->args;
        guard.unlock();
        bool hasStarted = false;
        // Workers are set going first, so that they work beside the step that then occupies the
        // main thread. Completed steps are collected before each attempt, as they may free a place
        // or let another step start.
        do
            ProcessCompletedSteps();
        while (FindAndExecuteStep(Kind::BackgroundThread, args->MaxConcurrentBackgroundThreadExecutions) &&
               (hasStarted = true));
        if (!onlyBackgroundThread)
        {
            hasStarted |= FindAndExecuteStep(Kind::MainThread, args->MaxConcurrentMainThreadExecutions);
            ProcessCompletedSteps();
        }
        DeliverReports();
        // Time is checked only between rounds, and a round starts at most one step of the main
        // thread, so a long step isn't cut short. With a limit of 0.05 seconds and steps of 0.03,
        // the pass ends after the second.
        const std::chrono::duration<float> passed = std::chrono::steady_clock::now() - begin;
        if (!hasStarted || (!onlyBackgroundThread && args->ShouldReleaseMainThreadBetweenSteps &&
                            passed.count() >= args->MainThreadExecutionSecondsBeforeReleasing))
            break;
    }
    if (_state == State::Pausing)
    {
        ProcessCompletedSteps();
        std::scoped_lock guard(_lock);
        // The state is asked again under the lock: the last step may have finished the run, or
        // somebody resumed it.
        if (_state == State::Pausing && _run->running.empty())
            SetState(State::Paused);
    }
    DeliverReports();
}

/// True when a step was taken, also one that has no part in this run and counts as complete at once.
bool ExecutionStepQueue::FindAndExecuteStep(ExecutionStartRunThread kind, int limit)
{
    std::shared_ptr<ExecutionInfo> next;
    {
        std::scoped_lock guard(_lock);
        if (_state != State::Running)
            return false;
        RunState& run = *_run;
        // Each kind has its own limit. An asynchronous step of the main thread keeps its place
        // after its execution has returned, until it is completed.
        if (std::count_if(run.running.begin(), run.running.end(), [&](auto& e) { return e->thread == kind; }) >= limit)
            return false;
        // Among the steps that may start, the first in the list goes first.
        const auto found = std::find_if(run.remaining.begin(), run.remaining.end(),
                                        [&](const auto& execution)
                                        {
                                            return run.dependencies.MayStart(execution->step, run.completed) &&
                                                   execution->runner->ExecutionStartRunThread() == kind;
                                        });
        if (found == run.remaining.end())
            return false;
        next = *found;
        run.remaining.erase(found);
        if (!next->runner->WillStartRunForStep())
        {
            run.completed.insert(next->step);
            return true;
        }
        // It is in running before the lock is released, so no other pass can take it or consider
        // the run finished.
        next->thread = kind;
        run.running.push_back(next);
    }
    Execute(next);
    return true;
}

void ExecutionStepQueue::Execute(const std::shared_ptr<ExecutionInfo>& execution)
{
    if (execution->thread == Kind::MainThread)
    {
        try
        {
            RunStep(*execution);
        }
        catch (...)
        {
            execution->hasFailed = true; // the next pass completes it
            // This ends the pass and reaches its caller. Steps not yet started wait for another
            // pass.
            throw;
        }
        return;
    }

    std::scoped_lock guard(_lock);
    // The worker holds the run it was started for. After a new start it still sees that its own
    // was cancelled.
    const auto work = [this, execution, run = _run]
    {
        try
        {
            if (run->isCancelled)
                return;
            RunStep(*execution);
        }
        catch (...)
        {
            std::scoped_lock failed(_lock);
            // The exception is kept here, and ProcessCompletedSteps throws it again on the main
            // thread.
            execution->workerFailure = std::current_exception();
        }
        // This happens after a failure too, as other worker steps may be ready.
        ProcessSteps(true);
    };
    _workers.push_back(Pool::Run(work));
}

void ExecutionStepQueue::RunStep(ExecutionInfo& execution)
{
    {
        std::scoped_lock guard(_lock);
        execution.threadId = std::this_thread::get_id();
        execution.startTime = DateTime::UtcNow();
        Report(execution, StepState::Executing);
    }
    // On the main thread handlers hear of the step before it begins.
    DeliverReports();
    execution.runner->StartRun();
}

void ExecutionStepQueue::ProcessCompletedSteps()
{
    std::exception_ptr failure;
    {
        std::scoped_lock guard(_lock);
        if (_state != State::Running && _state != State::Pausing)
            return;
        const std::shared_ptr<RunState> run = _run;
        const bool isMain = MainThread::IsCurrent();
        // It counts down because entries are erased on the way: erasing one moves only those
        // already looked at.
        for (std::size_t i = run->running.size(); i-- > 0;)
        {
            const std::shared_ptr<ExecutionInfo> execution = run->running[i];
            // Steps of the main thread are asked there alone, and it hears of one failed worker in each pass.
            if (!isMain && execution->thread == Kind::MainThread)
                continue;
            const bool isReported = isMain && !failure && execution->workerFailure;
            if (isReported)
                failure = execution->workerFailure;
            const bool hasFailed = isReported || execution->hasFailed;
            if (!hasFailed && execution->runner->State() != ExecutionStepRunnerState::Finished)
                continue;
            run->running.erase(run->running.begin() + std::ptrdiff_t(i));
            // A failed step counts as complete as well, so the steps that depend on it may still
            // start.
            run->completed.insert(execution->step);
            Report(*execution, hasFailed ? StepState::FinishedWithException : StepState::Finished, DateTime::UtcNow());
        }
        // This holds while pausing, too: when the last step ends, the queue is finished and not
        // paused.
        if (run->remaining.empty() && run->running.empty())
        {
            _args = nullptr;
            SetState(State::Finished);
        }
    }
    DeliverReports();
    // The exception leaves last, when the step has been completed, its report delivered and the
    // lock released.
    if (failure)
        std::rethrow_exception(failure);
}

void ExecutionStepQueue::SetState(State state)
{
    // Callers such as StartExecution hold _lock already, so it must be one that a thread can take
    // twice. Setting the same state again gives no report.
    std::scoped_lock guard(_lock);
    if (_state == state)
        return;
    _state = state;
    _queueReports.push_back({this, state, DateTime::UtcNow()});
}

void ExecutionStepQueue::Report(const ExecutionInfo& execution, StepState state, DateTime finishTime)
{
    // The caller must hold _lock. A step that is only starting has no finish time to give.
    _stepReports.push_back({execution.step, this, state, execution.startTime, finishTime, execution.threadId});
}

/// Those of the steps first. What workers report waits for the main thread.
void ExecutionStepQueue::DeliverReports()
{
    if (!MainThread::IsCurrent())
        return;
    // The lists are emptied under the lock and raised without it, so workers can go on reporting.
    // What a handler causes goes into the new lists.
    std::unique_lock guard(_lock);
    const auto steps = std::exchange(_stepReports, {});
    const auto queues = std::exchange(_queueReports, {});
    guard.unlock();
    for (const StepStateChangedEventArgs& report : steps)
        StepStateChanged.Raise(report);
    for (const StepQueueStateChangedEventArgs& report : queues)
        StepQueueStateChanged.Raise(report);
}
