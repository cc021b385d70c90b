/*
 * Measures startup, battery use, low memory and frame rates, and reports them as custom events.
 * Startup is followed through the events of an ExecutionStepQueue until its run finishes. A period
 * of play begins with SetupNewSessionMonitoring, which creates the frame record; OnFrame fills it,
 * a change of the top menu logs and restarts it, and LogPerformanceOnBackground logs and ends it.
 * Without a record, frames are not counted.
 */
#include "reports/analytics/PerformanceLogger.h"

#include "engine/core/Clock.h"
#include "engine/platform/Battery.h"
#include "engine/platform/MemoryUse.h"
#include "engine/platform/SystemInfo.h"
#include "frame/quality/QualitySettingsManager.h"
#include "frame/startup/ExecutionStepQueue.h"
#include "reports/analytics/CustomEvents.h"
#include "ui/menus/MenuManager.h"
#include "world/GameLevel.h"

REGISTER_TYPE(PerformanceLogger)

namespace
{
/// The hardware isn't asked for a report that nobody gets.
float BatteryLevel()
{
    // -1 stands for no reading; FPSRecord and LogBatteryUsage both know it.
    return AnalyticsEventService::IsHeard() ? Battery::Level() : -1;
}

std::string TypeNameOf(IMenu* menu)
{
    // The cast of a null menu gives null, so no menu has an empty name. TryLogRecord reports that
    // as the world.
    const auto* component = dynamic_cast<const Component*>(menu);
    return component ? TypeInfo::Of(*component).fullName : std::string();
}

void LogWithDevice(const char* type, Json fields)
{
    const SystemInfo& device = SystemInfo::Current();
    const MemoryUse memory = MemoryUse::Now();
    const QualitySettingsManager* quality = QualitySettingsManager::Main;
    // update replaces equal names, so the device's values win over those of the caller.
    fields.update(Json{{"os_version", device.operatingSystem},
                       {"hw_ver", device.deviceModel},
                       {"processor_count", device.processorCount},
                       {"processor_frequency_mhz", device.processorMhz},
                       {"processor_type", device.processorType},
                       {"graphics_memory_size_mb", device.graphicsMemoryMb},
                       {"graphics_device_name", device.graphicsName},
                       {"system_memory_size_mb", device.memoryMb},
                       {"total_used_drosk_memory_mb", MemoryUse::Megabytes(memory.used)},
                       {"total_heap_drosk_memory_mb", MemoryUse::Megabytes(memory.reserved)},
                       {"total_zimbrel_memory_mb", MemoryUse::Megabytes(memory.total)},
                       {"device_quality", quality ? quality->CurrentLevel() : std::string()}});
    AnalyticsEventService::LogCustomEvent(type, fields);
}
}

// Starting and coming back

void PerformanceLogger::SetupStartupMonitoring(ExecutionStepQueue& queue, bool isResuming)
{
    startupMonitoringSetupTime = DateTime::UtcNow();
    isAppResuming = isResuming;
    // Clears what an earlier run may have left, before the first step can report.
    stepExecutionTimes.clear();
    _steps = queue.StepStateChanged.Add([this](const auto& step) { StepStateChanged(step); });
    _run = queue.StepQueueStateChanged.Add([this](const auto& run) { StepQueueStateChanged(run); });
}

void PerformanceLogger::StepStateChanged(const StepStateChangedEventArgs& step)
{
    // Only finished steps count. The key is the class name, so a second step of the same class
    // replaces the time of the first.
    if (step.StepState == StepStateChangedEventArgs::State::Finished)
        stepExecutionTimes[TypeInfo::Of(*step.ExecutionStep).shortName] =
            (step.FinishTime - step.StartTime).TotalSeconds();
}

void PerformanceLogger::StepQueueStateChanged(const StepQueueStateChangedEventArgs& run)
{
    if (run.State != ExecutionStepQueue::State::Finished)
        return;
    // Ends both subscriptions, so a later run of the queue isn't measured unless
    // SetupStartupMonitoring is called again. This happens even if nobody hears the report.
    _steps.End();
    _run.End();
    const double seconds = (DateTime::UtcNow() - startupMonitoringSetupTime).TotalSeconds();
    if (AnalyticsEventService::IsHeard())
        AnalyticsEventService::CustomEvents::LogStartupTime(isAppResuming, seconds, stepExecutionTimes);
    stepExecutionTimes.clear();
}

// A period of play

void PerformanceLogger::SetupNewSessionMonitoring()
{
    timeInCurrentMenu = 0;
    // One reading serves as the start for both the period of play and its first frame record.
    sessionStartBatteryLevel = BatteryLevel();
    sessionStartTime = Clock::realTime;
    fpsRecord = FPSRecord{sessionStartBatteryLevel};
}

void PerformanceLogger::LogPerformanceOnBackground()
{
    LogBatteryUsage();
    // Has to come before the reset, which would discard the frames gathered under the current
    // menu.
    TryLogRecord();
    fpsRecord.reset();
}

void PerformanceLogger::LogBatteryUsage()
{
    const float level = BatteryLevel();
    // A level of 0 is treated like a missing reading, at the start as well as now.
    if (level <= 0 || sessionStartBatteryLevel <= 0)
        return;
    AnalyticsEventService::LogCustomEvent(
        "session_battery_usage", {{"hw_ver", SystemInfo::Current().deviceModel},
                                  {"battery_percentage_usage", std::max(0.f, sessionStartBatteryLevel - level)},
                                  {"session_duration_seconds", Clock::realTime - sessionStartTime}});
    // The next report starts from here, so no usage is counted twice: levels of 0.8, 0.7 and 0.65
    // give 0.1 and then 0.05.
    sessionStartBatteryLevel = level;
    sessionStartTime = Clock::realTime;
}

void PerformanceLogger::OnLowMemory()
{
    if (!AnalyticsEventService::IsHeard())
        return;
    // No menu is "unknown" here but "world" in the diagnostics, and the item count is a text here
    // but a number there.
    LogWithDevice("low_mem_warning", {{"menu", TopMenu() ? TypeNameOf(TopMenu()) : "unknown"},
                                      {"game_level", GameLevel::Current ? GameLevel::Current->Name() : "null"},
                                      {"item_count", std::to_string(GameLevel::ItemCount())}});
}

// The frame rate

void PerformanceLogger::SetMenuManager(MenuManager* stack)
{
    // Leaves the old stack first, so setting the same one twice doesn't subscribe twice. Null just
    // ends the subscription.
    if (_menuManager)
        _menuManager->TopMenuChanged.RemoveAll(this);
    _menuManager = stack;
    if (stack)
        stack->TopMenuChanged.Add(this, &PerformanceLogger::TopMenuChanged);
}

// The last entry of the stack is the top one. Null means an empty stack or no manager.
IMenu* PerformanceLogger::TopMenu() const
{
    const auto stack = _menuManager ? _menuManager->MenuStack() : std::vector<IMenu*>();
    return stack.empty() ? nullptr : stack.back();
}

void PerformanceLogger::OnFrame()
{
    if (!fpsRecord)
        return;
    timeInCurrentMenu += Clock::realFrameTime;
    // Frames are left out until a menu has been on top for RecordingFPSDelay, so its opening
    // doesn't shape the rates. A frame time of 0 would make Add divide by zero.
    if (timeInCurrentMenu >= RecordingFPSDelay && Clock::realFrameTime > 0)
        fpsRecord->Add(Clock::realFrameTime);
}

void PerformanceLogger::TopMenuChanged()
{
    IMenu* top = TopMenu();
    // With no menu on top, the stored name decides whether one was there before: an empty name
    // means that nothing has changed.
    if (top ? top == currentActiveMenu.Get() : _activeMenuType.empty())
        return;
    // The old record is logged while _activeMenuType still names the menu it belongs to. The new
    // record must begin only afterwards.
    TryLogRecord();
    // Replaces a running record but never starts one, so menu changes between two periods of play
    // aren't measured.
    if (fpsRecord)
        fpsRecord = FPSRecord{BatteryLevel()};
    currentActiveMenu = top;
    _activeMenuType = TypeNameOf(top);
    timeInCurrentMenu = 0;
}

void PerformanceLogger::TryLogRecord() const
{
    // A stretch with too few frames is not reported. TopMenuChanged then discards it rather than
    // adding it to the next one.
    if (!fpsRecord || fpsRecord->samples < LogFPSMinSamples || !AnalyticsEventService::IsHeard())
        return;
    LogWithDevice("diagnostics", {{"menu", _activeMenuType.empty() ? "world" : _activeMenuType},
                                  {"battery_percentage_usage", fpsRecord->BatteryPercentageUsage(BatteryLevel())},
                                  {"seconds_on_screen", fpsRecord->SecondsOnScreen()},
                                  {"in_world_items", GameLevel::ItemCount()},
                                  {"min_fps", ToJson(fpsRecord->MinFPS)},
                                  {"avg_fps", ToJson(fpsRecord->AverageFPS())},
                                  {"max_fps", ToJson(fpsRecord->MaxFPS)}});
}
