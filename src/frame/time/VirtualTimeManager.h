/*
 * Keeps the skipped time as persisted whole seconds, and offers it as a span for calculations and
 * as a plain number for bindings.
 */
#pragma once

#include "backend/services/state/QSPersistedManager.h"
#include "engine/core/DateTime.h"

struct VirtualTimeState
{
    // In 32 bits this holds about 68 years.
    std::int32_t skippedTimeInSeconds = 0;

    DESCRIBE(VirtualTimeState, (), (skippedTimeInSeconds))
};

/// The time that a developer has skipped. Rules ask GameTime.
class VirtualTimeManager : public QSPersistedManager<VirtualTimeState>
{
public:
    TimeSpan SkippedTime() const { return TimeSpan::FromSeconds(InternalState().skippedTimeInSeconds); }
    // A float counts whole seconds exactly only up to 16,777,216, about 194 days.
    float SkippedTimeSeconds() const { return float(InternalState().skippedTimeInSeconds); }
    void SkipTime(TimeSpan timeToSkip);

    DESCRIBE(VirtualTimeManager, (ObservableComponent), (SkippedTime, SkippedTimeSeconds))

private:
    std::string StateModelName() const override { return "VirtualTime"; }
    void DidUpdateState(const VirtualTimeState& old, const VirtualTimeState& now) override;
};
