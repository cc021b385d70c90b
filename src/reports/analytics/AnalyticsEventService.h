#pragma once

#include "engine/core/JsonReader.h"
#include "engine/scene/Component.h"

#include <string>

class IAnalyticsEventServiceStorage;
struct AnalyticsEvent;

/// Reports what players do to the collector that the configuration names. Each report is an envelope that is kept until
/// the collector has taken it. Without a collector nothing is kept and nothing is sent.
/// What is reported most often stands in AnalyticsEventService::CustomEvents.
class AnalyticsEventService : public Component
{
public:
    class CustomEvents;

    static constexpr const char* productionSchema = "gorm";
    static constexpr const char* developmentSchema = "gorm_test";
    static constexpr const char* OS_ANDROID = "android";
    static constexpr const char* OS_IOS = "ios";
    static constexpr std::size_t maxSendsAtOnce = 4;

    float secondsBetweenEventResends = 10;

    /// A report keeps the order of its fields. It never fails the caller.
    static void LogCustomEvent(const std::string& customEventType, const Json& supplementaryCustomFields);
    void LogSession();
    void LogNewUser();
    void LogPlayerIdentifier();

    /// A report would reach somebody: a collector, or a developer's log. For who must work to find one out.
    static bool IsHeard();
    static int ClientVersion();
    static const char* Schema();

    void Initialize(std::string schema, IAnalyticsEventServiceStorage& events);
    bool IsInitialized() const { return isInitialized; }

    DESCRIBE(AnalyticsEventService, (Component), (secondsBetweenEventResends))

private:
    void OnCreated() override { instance = this; }
    void OnFrame() override;

    bool MayLog(const std::string& what) const;
    void Queue(const char* field, const Json& payload);
    void WithAdvertisingId(std::function<void(const std::string&)> use);

    Routine SendEvent(std::shared_ptr<AnalyticsEvent> event);
    Routine WaitBetweenSends() const;

    static inline Ref<AnalyticsEventService> instance; // from the first frame, unlike its slot

    bool isInitialized = false;
    Ref<IAnalyticsEventServiceStorage> storage;
    std::string game;
    std::string _address; // empty: there is no collector
    std::vector<std::shared_ptr<AnalyticsEvent>> _sending;
};
