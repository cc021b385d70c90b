#pragma once

#include "engine/core/JsonReader.h"
#include "engine/scene/Component.h"

#include <deque>
#include <nlohmann/json.hpp>

/// A simpler client of the collector, which stands in no scene of the game. It knows the player by the device, sends
/// each event once and keeps nothing.
class AnalyticsEventServiceNew : public Component
{
public:
    struct CustomEvent
    {
        std::string customEventType;
        Json fields;
    };

    static inline Ref<AnalyticsEventServiceNew> instance;

    std::string server, geolocationServer; // without both it does nothing

    void LogCustomEvent(std::string customEventType, Json fields);

    Routine LogNewUserAsync();
    Routine LogSessionAsync();
    Routine LogCustomEventAsync(CustomEvent customEvent);

    DESCRIBE(AnalyticsEventServiceNew, (Component), (server, geolocationServer))

private:
    void OnCreated() override;
    void OnDisabled() override;
    void OnFixedStep() override;

    bool HasServers() const { return !server.empty() && !geolocationServer.empty(); }
    Routine SendWhatWaits();
    /// `country` lives in the routine that awaits this one.
    Routine QueryCountry(std::string* country);

    std::deque<CustomEvent> customEventQueue;
    RoutineHandle _pass;
};
