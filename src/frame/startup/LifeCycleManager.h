/*
 * Ties start-up, backgrounding and resuming to three assigned step queues, and tells by the name
 * of the current run which of them is under way. Startup is called by hand or from OnStart, while
 * pause reports from the engine lead to the other two. One flag lets start-up through a single
 * time, another drops pause reports that change nothing.
 */
#pragma once

#include "engine/core/Event.h"
#include "frame/startup/ExecutionStepQueueManager.h"
#include "frame/startup/Singleton.h"

/// Runs the steps of start-up once, and those of going to the background and of coming back each time.
class LifeCycleManager : public Singleton<LifeCycleManager>
{
public:
    // When off, Startup must be called before the first pause, or Background asks the engine to
    // quit.
    bool StartUpOnCreation = false;
    bool KeepAcrossSceneLoads = true;
    Ref<ExecutionStepQueue> StartupStepQueue;
    // If B depends on A, true makes A wait for B.
    bool RunBackgroundQueueInReverse = false;
    Ref<ExecutionStepQueue> BackgroundStepQueue;
    bool RunForegroundQueueInReverse = false;
    Ref<ExecutionStepQueue> ForegroundStepQueue;

    Event<> OnBackgrounding, OnResuming;

    // The three must differ, since the queries below tell runs apart by them.
    static constexpr const char* StartupExecutionName = "startup";
    static constexpr const char* BackgroundExecutionName = "background";
    static constexpr const char* ResumeExecutionName = "resume";

    void Startup();
    /// In seconds. It stands still once start-up is over.
    double StartupDuration() const;

    bool IsExecutingStartupQueue() const { return DoesExecutingQueueHaveName(StartupExecutionName); }
    bool IsExecutingBackgroundingQueue() const { return DoesExecutingQueueHaveName(BackgroundExecutionName); }
    bool IsExecutingResumeQueue() const { return DoesExecutingQueueHaveName(ResumeExecutionName); }

    DESCRIBE(LifeCycleManager, (Component),
             (StartUpOnCreation, KeepAcrossSceneLoads, StartupStepQueue, RunBackgroundQueueInReverse,
              BackgroundStepQueue, RunForegroundQueueInReverse, ForegroundStepQueue))

private:
    void OnCreated() override;
    void OnStart() override;
    void OnApplicationPaused(bool paused) override;

    void Background();
    void Foreground();
    void StartupQueueChanged(const StepQueueStateChangedEventArgs& report);
    bool DoesExecutingQueueHaveName(std::string_view name) const;

    using Moment = std::chrono::steady_clock::time_point;

    Ref<ExecutionStepQueueManager> _executionStepQueueManager;
    // Both are empty before start-up, and only the first is set while it runs.
    std::optional<Moment> _startupBegan, _startupEnded;
    bool _calledStartup = false;
    // The last pause state acted upon; ignored reports don't change it.
    bool _backgrounded = false;
};
