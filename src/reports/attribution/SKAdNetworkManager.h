#pragma once

#include "engine/scene/Component.h"
#include "reports/attribution/IConversionValueProvider.h"

/// The way to the system's ad attribution. Only iOS has one.
class TVSKAdNetworkBinding
{
public:
    static void RegisterAppForNetworkAttribution() {}
    static void UpdateConversionValue(int) {}
};

/// Hands conversion values to the system, where that takes any. Here it takes no provider and sends nothing.
class SKAdNetworkManager : public Component
{
public:
    static constexpr const char* LastConversionValueSentTimeKey = "SKAdNetworkLastConversionValueSentTime";
    static constexpr int ResendSlidingWindowHours = 24;
    static constexpr int ResendSlidingWindowSeconds = ResendSlidingWindowHours * 3600;

    void Initialize(IConversionValueProvider&) {}
    IConversionValueProvider* ConversionValueProvider() const { return nullptr; }

    DESCRIBE(SKAdNetworkManager, (Component), ())
};
