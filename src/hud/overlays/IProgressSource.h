#pragma once

#include "engine/core/DateTime.h"

#include <string>

/// Timed work that a progress timer shows and a payment can finish: a dish that cooks, a harvest that grows.
class IProgressSource
{
public:
    virtual ~IProgressSource() = default;
    virtual TimeSpan TotalTime() const = 0;
    /// 0 or less when it is done.
    virtual TimeSpan TimeRemaining() const = 0;
    /// The player may finish it early.
    virtual bool ExpeditingEnabled() const = 0;
    /// It has finished and waits to be collected.
    virtual bool IsCompleted() const = 0;
    /// Negative when there is no limit.
    virtual int UsesRemaining() const = 0;
    virtual void CompleteNow() = 0;
    /// What a payment is logged for.
    virtual std::string ToText() const = 0;
};
