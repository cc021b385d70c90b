#pragma once

#include "engine/core/Event.h"
#include "reports/attribution/ConversionValueConfigs.h"
#include "reports/attribution/IConversionValueProvider.h"

/// What all providers share. Each is made of what keeps its values and of a config, both of which outlive it. Without
/// a config it takes the default one; with a faulty one it throws.
template<class Persistence, class Config>
class ConfiguredConversionValueProvider : public IConversionValueProvider
{
public:
    Event<int> SentConversionEvent;

    ConfiguredConversionValueProvider(Persistence& kept, const Config* authored)
        : persistence(kept), config(authored ? *authored : _defaultConfig)
    {
        config.Validate();
    }

    DateTime LastSentConversionEventTime() const override { return persistence.LastConversionValueSentTime(); }
    bool ShouldSendConversionEvent() override { return HasRisen(); }
    void DidSendConversionEvent(int conversionValue) override
    {
        persistence.SetLastConversionValueSent(conversionValue);
        SentConversionEvent.Raise(conversionValue);
    }

private:
    const Config _defaultConfig = {};

protected:
    bool HasRisen() const { return persistence.LastConversionValueSent() < CurrentConversionValue(); }

    Persistence& persistence;
    const Config& config;
};

/// The number of the revenue's bucket.
class RevenueConversionValueProvider
    : public ConfiguredConversionValueProvider<IRevenueConversionValueProviderPersistence, RevenueConversionValueConfig>
{
public:
    using ConfiguredConversionValueProvider::ConfiguredConversionValueProvider;

    int CurrentConversionValue() const override;
    /// Looks once at each revenue.
    bool ShouldSendConversionEvent() override;

private:
    int lastCheckedRevenueInCents = -1;
};

/// The game's rule: 1 is kept for players who pay little or nothing but spend their gems.
class GormConversionValueProvider : public RevenueConversionValueProvider
{
public:
    using RevenueConversionValueProvider::RevenueConversionValueProvider;

    int CurrentConversionValue() const override;
    bool ShouldSendConversionEvent() override { return HasRisen(); }
};

/// The hours since the first session, and from the first purchase on the revenue as well.
class RetentionRevenueConversionValueProvider
    : public ConfiguredConversionValueProvider<IRetentionRevenueConversionValueProviderPersistence,
                                               RetentionRevenueConversionValueConfig>
{
public:
    using ConfiguredConversionValueProvider::ConfiguredConversionValueProvider;

    int CurrentConversionValue() const override;

private:
    float WholeHoursSinceFirstSession() const;
};
