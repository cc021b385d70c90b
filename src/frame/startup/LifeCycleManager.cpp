#include "frame/startup/LifeCycleManager.h"

#include "backend/services/state/ChatService.h"
#include "backend/services/state/DataManager.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "frame/startup/StepRunners.h"

REGISTER_TYPE(LifeCycleManager)

void LifeCycleManager::OnCreated()
{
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
    if (StartUpOnCreation && &Instance() == this)
        Startup();
}

void LifeCycleManager::Startup()
{
    if (_calledStartup)
        return Log::Error("Cannot Startup more than once.");
    if (!StartupStepQueue)
        return Log::Error("No {} for {} defined.", "StartupStepQueue", Name());
    _calledStartup = true;
    _startupBegan = std::chrono::steady_clock::now();
    StartupStepQueue->StepQueueStateChanged.Add(this, &LifeCycleManager::StartupQueueChanged);

    StartExecutionArgs args;
    args.Name = StartupExecutionName;
    _executionStepQueueManager->EnqueueStartExecution<StartupStepRunner>(*StartupStepQueue, args, true);
}

void LifeCycleManager::StartupQueueChanged(const StepQueueStateChangedEventArgs& report)
{
    if (report.State != ExecutionStepQueue::State::Finished)
        return;
    StartupStepQueue->StepQueueStateChanged.Remove(this, &LifeCycleManager::StartupQueueChanged);
    _startupEnded = std::chrono::steady_clock::now();
}

double LifeCycleManager::StartupDuration() const
{
    if (!_startupBegan)
        return 0;
    return std::chrono::duration<double>(_startupEnded.value_or(std::chrono::steady_clock::now()) - *_startupBegan)
        .count();
}

/// Before start-up there is nothing to put away; a window may well open minimised.
void LifeCycleManager::OnApplicationPaused(bool paused)
{
    if (!_calledStartup || paused == _backgrounded)
        return;
    _backgrounded = paused;
    paused ? Background() : Foreground();
}

void LifeCycleManager::Background()
{
    Log::Info("{} Backgrounding.", TypeInfo::Of(*this).shortName);
    OnBackgrounding.Raise();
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
    const ExecutionStepQueue* queue = _executionStepQueueManager->RunningExecutionStepQueue;
    return queue && queue->StartExecutionArgs() && queue->StartExecutionArgs()->Name == name;
}

void LifeCycleManager::QuitApplication()
{
    Instance().Run(Instance().Quit());
}

Routine LifeCycleManager::Quit()
{
    try
    {
        co_await CleanupBeforeQuit();
    }
    catch (...)
    {
        Log::CurrentException("The services were left without goodbye");
    }
    Engine::RequestQuit();
}

/// The disposed client keeps its place: the frames that still come may ask it.
Routine LifeCycleManager::CleanupBeforeQuit()
{
    if (AppInterface::DataManager)
        AppInterface::DataManager->Dispose();
    if (!AppInterface::ChatService)
        co_return;
    const RoutineHandle goodbye = AppInterface::ChatService->DisconnectAsync();
    for (const double end = Clock::realTime + 3; goodbye.IsRunning() && Clock::realTime < end;)
        co_await NextFrame();
}
