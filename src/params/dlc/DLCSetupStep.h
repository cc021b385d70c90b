#pragma once

#include "frame/startup/ExecutionStep.h"
#include "params/dlc/IDLCManager.h"

class DLCManager;

/// Brings remote content up to date at the start, and looks for news on every return. Whatever fails there, the game
/// goes on with what it has.
class DLCSetupStep : public ExecutionStep, public IStartupStep, public IForegroundStep
{
public:
    bool StartupIsAsyncExecution() const override { return true; }
    bool StartupIsAsyncExecutionCompleted() const override { return _isStartupStepComplete; }
    void StartupExecution(ExecutionStepQueue& queue, const StepMetadata& metadata) override;

    bool ResumeIsAsyncExecution() const override { return true; }
    bool ResumeIsAsyncExecutionCompleted() const override { return _isResumeStepComplete; }
    void ResumeExecution(ExecutionStepQueue& queue, const StepMetadata& metadata) override;

    DESCRIBE(DLCSetupStep, (ExecutionStep), ())

private:
    using Operation = DLCOperation<DLCManagerState>;

    static std::shared_ptr<IDLCConfig> CreateDLCConfig();
    void OnInitialized(const Operation& initialization);
    void OnStartupCheckCompleted(const Operation& check);
    void OnUpdated(const Operation& update);
    void OnResumeCheckCompleted(const Operation& check);
    void Then(const DLCStateOperation& operation, void (DLCSetupStep::*next)(const Operation&));

    std::shared_ptr<DLCManager> _manager;
    bool _isStartupExecuting = false;
    bool _isStartupStepComplete = false;
    bool _isResumeStepComplete = false;
};
