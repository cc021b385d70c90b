#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"
#include "engine/scene/Component.h"
#include "reports/analytics/FPSRecord.h"

class ExecutionStepQueue;
class IMenu;
class MenuManager;
struct StepQueueStateChangedEventArgs;
struct StepStateChangedEventArgs;

/// Reports how the game runs on this device: the time that it takes to start, the frame rate under each window, the
/// battery that it uses, and each warning of low memory.
class PerformanceLogger : public Component
{
public:
    static constexpr float RecordingFPSDelay = 1; // seconds in which a window may still be coming to rest
    static constexpr int LogFPSMinSamples = 30;

    void SetMenuManager(MenuManager* stack);
    /// Times the run that the queue is in.
    void SetupStartupMonitoring(ExecutionStepQueue& queue, bool isResuming);
    void SetupNewSessionMonitoring();
    void LogPerformanceOnBackground();

    DESCRIBE(PerformanceLogger, (Component), ())

private:
    void OnFrame() override;
    void OnLowMemory() override;

    void StepStateChanged(const StepStateChangedEventArgs& step);
    void StepQueueStateChanged(const StepQueueStateChangedEventArgs& run);
    void TopMenuChanged();
    IMenu* TopMenu() const;
    void TryLogRecord() const;
    void LogBatteryUsage();

    Ref<MenuManager> _menuManager;
    Ref<IMenu> currentActiveMenu;
    std::string _activeMenuType; // outlives the window; empty for the world
    float timeInCurrentMenu = 0;
    std::optional<FPSRecord> fpsRecord;

    float sessionStartBatteryLevel = -1;
    double sessionStartTime = 0;

    bool isAppResuming = false;
    OrderedMap<std::string, double> stepExecutionTimes;
    DateTime startupMonitoringSetupTime;
    Subscription _steps, _run;
};
