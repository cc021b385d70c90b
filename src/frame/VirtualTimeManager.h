#pragma once

#include "engine/core/DateTime.h"
#include "frame/IManager.h"
#include "ui/binding/ObservableComponent.h"

/// The time that a developer has skipped. Rules ask GameTime.
class VirtualTimeManager : public ObservableComponent, public IManager
{
public:
    TimeSpan SkippedTime() const;
    float SkippedTimeSeconds() const { return float(SkippedTime().TotalSeconds()); }
    void SkipTime(TimeSpan timeToSkip);

    void Initialize() override;

    DESCRIBE(VirtualTimeManager, (ObservableComponent), (SkippedTime, SkippedTimeSeconds))
};
