/*
 * Turns engine callbacks into runs of three step queues, all passed through one
 * ExecutionStepQueueManager, so that a background run asked for during start-up waits its turn.
 * OnCreated must come first, as it makes that manager. Startup goes through once and is timed by
 * the queue's state reports. Each change between paused and resumed then raises its event before
 * it enqueues its queue.
 */
#include "frame/startup/LifeCycleManager.h"

#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "frame/startup/StepRunners.h"

REGISTER_TYPE(LifeCycleManager)

void LifeCycleManager::OnCreated()
{
    // Made before the check for a second instance, since the methods of a duplicate reach for it
    // as well.
    _executionStepQueueManager = &Object().Add<ExecutionStepQueueManager>();
    if (DoesInstanceExist())
        return Log::Error("More than one instance of {} exists.", TypeInfo::Of(*this).fullName);
    SetInstance(this);
    if (KeepAcrossSceneLoads)
        Scene::Keep(Object());
}

/// Not earlier: the steps need everything that stands in the scene.
void LifeCycleManager::OnStart()
{
    // A duplicate never became the instance, so it starts nothing by itself.
    if (StartUpOnCreation && &Instance() == this)
        Startup();
}

void LifeCycleManager::Startup()
{
    if (_calledStartup)
        return Log::Error("Cannot Startup more than once.");
    if (!StartupStepQueue)
        return Log::Error("No {} for {} defined.", "StartupStepQueue", Name());
    // Set only after the check above, so that a call without a queue can be repeated once one is
    // assigned.
    _calledStartup = true;
    _startupBegan = std::chrono::steady_clock::now();
    // Comes before the enqueuing, which may start the run within the call, so that no report is
    // missed.
    StartupStepQueue->StepQueueStateChanged.Add(this, &LifeCycleManager::StartupQueueChanged);

    StartExecutionArgs args;
    args.Name = StartupExecutionName;
    _executionStepQueueManager->EnqueueStartExecution<StartupStepRunner>(*StartupStepQueue, args, true);
}

void LifeCycleManager::StartupQueueChanged(const StepQueueStateChangedEventArgs& report)
{
    if (report.State != ExecutionStepQueue::State::Finished)
        return;
    // A later run of the same queue must not move the end of start-up.
    StartupStepQueue->StepQueueStateChanged.Remove(this, &LifeCycleManager::StartupQueueChanged);
    _startupEnded = std::chrono::steady_clock::now();
}

double LifeCycleManager::StartupDuration() const
{
    if (!_startupBegan)
        return 0;
    // Begun at 10 s and asked at 12.5 s, it gives 2.5; once ended at 14 s, it stays at 4. Time
    // spent waiting behind another queue counts too.
    return std::chrono::duration<double>(_startupEnded.value_or(std::chrono::steady_clock::now()) - *_startupBegan)
        .count();
}

void LifeCycleManager::OnApplicationPaused(bool paused)
{
    const bool isAboutToStart = StartUpOnCreation && !_calledStartup; // a window may well open minimised
    // A pause dropped here leaves _backgrounded false, so the resume that follows equals it and is
    // dropped as well: no Foreground comes without its Background.
    if (isAboutToStart || paused == _backgrounded)
        return;
    _backgrounded = paused;
    paused ? Background() : Foreground();
}

void LifeCycleManager::Background()
{
    Log::Info("{} Backgrounding.", TypeInfo::Of(*this).shortName);
    OnBackgrounding.Raise();
    // Reached only with StartUpOnCreation off, as otherwise OnApplicationPaused has returned
    // before.
    if (!_calledStartup)
    {
        Log::Error("Backgrounding called before Startup called.");
        return Engine::RequestQuit();
    }
    if (!BackgroundStepQueue)
        return Log::Error("No {} for {} defined.", "BackgroundStepQueue", Name());
    StartExecutionArgs args;
    args.Name = BackgroundExecutionName;
    args.RunReverseDependencyOrder = RunBackgroundQueueInReverse;
    args.ShouldReleaseMainThreadBetweenSteps = false; // there is no next frame
    _executionStepQueueManager->EnqueueStartExecution<BackgroundStepRunner>(*BackgroundStepQueue, args, true);
}

void LifeCycleManager::Foreground()
{
    Log::Info("{} Foregrounding.", TypeInfo::Of(*this).shortName);
    OnResuming.Raise();
    if (!ForegroundStepQueue)
        return Log::Error("No {} for {} defined.", "ForegroundStepQueue", Name());
    StartExecutionArgs args;
    args.Name = ResumeExecutionName;
    args.RunReverseDependencyOrder = RunForegroundQueueInReverse;
    _executionStepQueueManager->EnqueueStartExecution<ForegroundStepRunner>(*ForegroundStepQueue, args, true);
}

bool LifeCycleManager::DoesExecutingQueueHaveName(std::string_view name) const
{
    // The name belongs to the run and not to the queue, and between runs the queue has no
    // arguments to compare.
    const ExecutionStepQueue* queue = _executionStepQueueManager->RunningExecutionStepQueue;
    return queue && queue->StartExecutionArgs() && queue->StartExecutionArgs()->Name == name;
}
