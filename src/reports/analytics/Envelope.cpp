/*
 * Builds the JSON for the collector in two layers: CustomEvent makes the payload, an array with
 * one event, and Of puts a payload into the outer form as text. A reader therefore has to parse
 * twice.
 */
#include "reports/analytics/Envelope.h"

#include "backend/services/identity/CryptographyUtil.h"
#include "engine/core/Preferences.h"
#include "frame/time/GameTime.h"
#include "frame/time/SessionManager.h"

Json Envelope::Of(const std::string& game, Json playerId, const char* os, const char* field, const Json& payload)
{
    return {{"game", game}, {"player_id", std::move(playerId)}, {"os_name", os}, {field, Text(payload)}};
}

Json Envelope::CustomEvent(std::int64_t ts, Json eventData, const Json& fields)
{
    // update throws for anything but an object, so a report without fields, which comes as null,
    // leaves eventData alone.
    if (fields.is_object())
        eventData.update(fields);
    Json event{{"session_id", SessionId()}, {"event_type", "custom"}, {"ts", ts}, {"event_data", std::move(eventData)}};
    return Json::array({std::move(event)});
}

int Envelope::SessionId()
{
    return AppInterface::SessionManager ? AppInterface::SessionManager->SessionNumber() : 0;
}

std::int64_t Envelope::SessionStart()
{
    return AppInterface::SessionManager ? GameTime::ToEpoch(AppInterface::SessionManager->SessionStartTime()) : 0;
}

std::string Envelope::Text(const Json& json)
{
    // The library's default is to throw on invalid UTF-8; here such bytes are replaced.
    return json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

std::string Envelope::DeviceUniqueIdentifier()
{
    const std::string key = "DeviceUniqueIdentifier";
    // Generated at the first call and then stored, so later calls give the same text.
    if (!Preferences::Has(key))
        Preferences::Set(key, CryptographyUtil::GenerateRandomSha1Hash());
    return Preferences::GetText(key);
}
