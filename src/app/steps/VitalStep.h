#pragma once

#include "engine/scene/Routine.h"
#include "frame/startup/ExecutionStep.h"

#include <functional>

/// A step of the start without which a town could be lost. When its work fails the player is told, and the start goes
/// no further.
class VitalStep : public ExecutionStep, public IStartupStep
{
public:
    bool StartupIsAsyncExecution() const override { return true; }
    bool StartupIsAsyncExecutionCompleted() const override { return _isDone; }
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        _isDone = DoOrTell([this] { Work(); });
    }

    /// False when it failed.
    static bool DoOrTell(const std::function<void()>& work,
                         const char* advice = "Your game can't be read or written. Make sure that its folder can be "
                                              "written to and has no links in it, and that your disk has room. Then "
                                              "open it again.");
    /// For a start that goes no further.
    static Routine StandStill();

private:
    virtual void Work() = 0;

    bool _isDone = false;
};
