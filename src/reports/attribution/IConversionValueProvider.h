#pragma once

#include "engine/core/DateTime.h"

/// Says what a player is worth, as the one small number that advertisers may learn. It only ever rises.
class IConversionValueProvider
{
public:
    static constexpr int MaxConversionValue = 63;

    virtual ~IConversionValueProvider() = default;

    virtual DateTime LastSentConversionEventTime() const = 0;
    virtual bool ShouldSendConversionEvent() = 0;
    virtual int CurrentConversionValue() const = 0;
    virtual void DidSendConversionEvent(int conversionValue) = 0;
};

class IRevenueConversionValueProviderPersistence
{
public:
    virtual ~IRevenueConversionValueProviderPersistence() = default;

    virtual int TotalRevenueInCents() const = 0;
    /// -1 before the first.
    virtual int LastConversionValueSent() const = 0;
    virtual void SetLastConversionValueSent(int value) = 0;
    virtual DateTime LastConversionValueSentTime() const = 0;
};

class IRetentionRevenueConversionValueProviderPersistence : public IRevenueConversionValueProviderPersistence
{
public:
    virtual DateTime FirstSessionStartTime() const = 0;
};
