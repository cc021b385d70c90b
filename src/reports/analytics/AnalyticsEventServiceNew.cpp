/*
 * Posts events straight to the collector, with a queue in memory as their only store.
 * LogCustomEvent fills the queue, and a fixed step starts a pass when there is something to do.
 * The pass reports the user first if the session has none logged, then sends the events one by one
 * in the order they came. Both servers must be set before an event is queued or a pass starts.
 */
#include "reports/analytics/AnalyticsEventServiceNew.h"

#include "backend/WebCall.h"
#include "engine/platform/SystemInfo.h"
#include "frame/time/SessionManager.h"
#include "reports/analytics/AnalyticsEventService.h"
#include "reports/analytics/Envelope.h"
#include "reports/crashes/WithoutSecrets.h"

REGISTER_TYPE(AnalyticsEventServiceNew)

namespace
{
// The player is named by the device identifier here, so no login is needed.
Json DeviceEnvelope(const char* field, const Json& payload)
{
    return Envelope::Of("merge", Envelope::DeviceUniqueIdentifier(), AnalyticsEventService::OS_IOS, field, payload);
}

Task<WebCall::Answer> PostOnce(const std::string& server, const Json& envelope)
{
    return WebCall::Form(WebCall::Address(server, "/events"), envelope).Send();
}

// Envelopes pass through WithoutSecrets before they are logged, so use this rather than
// Envelope::Text in messages.
std::string ForTheLog(const Json& envelope)
{
    return WithoutSecrets(Envelope::Text(envelope));
}
}

void AnalyticsEventServiceNew::OnCreated()
{
    // The first one keeps the slot, and a later one destroys its own object.
    if (instance)
        Destroy(&Object());
    else
        instance = this;
}

void AnalyticsEventServiceNew::OnDisabled()
{
    // A duplicate that goes away must not clear the slot of the one that holds it.
    if (instance == this)
        instance = nullptr;
}

void AnalyticsEventServiceNew::LogCustomEvent(std::string customEventType, Json fields)
{
    // Without servers no pass would ever empty the queue, so the event is dropped at once.
    if (HasServers())
        customEventQueue.push_back({std::move(customEventType), std::move(fields)});
}

void AnalyticsEventServiceNew::OnFixedStep()
{
    // One pass at a time keeps the events in order. What is queued during a pass is still taken by
    // its loop.
    if (!HasServers() || !AppInterface::SessionManager || _pass.IsRunning())
        return;
    // A user who isn't logged starts a pass even when no event waits.
    if (!AppInterface::SessionManager->HasLoggedUser() || !customEventQueue.empty())
        _pass = Run(SendWhatWaits());
}

Routine AnalyticsEventServiceNew::SendWhatWaits()
{
    if (!AppInterface::SessionManager->HasLoggedUser())
    {
        // Called before the report goes out, so it has been done whatever becomes of the requests.
        AppInterface::SessionManager->LogUser();
        co_await LogNewUserAsync();
    }
    while (!customEventQueue.empty())
    {
        // Taken off the queue before the wait, so an event whose request fails isn't sent a second
        // time.
        const CustomEvent first = std::move(customEventQueue.front());
        customEventQueue.pop_front();
        co_await LogCustomEventAsync(first);
    }
}

Routine AnalyticsEventServiceNew::QueryCountry(std::string* country)
{
    const Task<WebCall::Answer> asked = WebCall{.url = WebCall::Address(geolocationServer, "/json")}.Send();
    const WebCall::Answer answer = co_await asked;
    // A failed call gives an empty Json, which contains no countryCode, so it ends in the same
    // throw as an answer without one. `country` is then left unwritten.
    const Json place = answer.IsSuccess() ? JsonReader::Parse(answer.body) : Json();
    if (!place.contains("countryCode"))
        throw std::runtime_error("Could not query country.");
    *country = place["countryCode"].get<std::string>();
}

Routine AnalyticsEventServiceNew::LogNewUserAsync()
{
    std::string country;
    // Has to finish first, as the country is part of the user's report.
    co_await QueryCountry(&country);
    const Json user{{"country", country},
                    {"dev_name", SystemInfo::Current().deviceName},
                    {"dev_ver", SystemInfo::Current().deviceModel},
                    {"os_version", AnalyticsEventService::OS_IOS}};
    const Task<WebCall::Answer> sent = PostOnce(server, DeviceEnvelope("new_user_data", user));
    const WebCall::Answer answer = co_await sent;
    if (answer.IsSuccess())
        Log::Info("Sending new user event succeeded.");
    else
        Log::Error("Error Getting Response {}", answer.body);
}

Routine AnalyticsEventServiceNew::LogSessionAsync()
{
    const Json session{
        {"session_id", Envelope::SessionId()}, {"start", Envelope::SessionStart()}, {"dc_version", FENWOBLE_VERSION}};
    const Json envelope = DeviceEnvelope("session_data", session);
    const Task<WebCall::Answer> sent = PostOnce(server, envelope);
    const WebCall::Answer answer = co_await sent;
    if (answer.IsSuccess())
        Log::Info("Sending session event succeeded.");
    else
        Log::Error("Error while logging end of session.\n\n{}\n\n{}", ForTheLog(envelope), answer.body);
}

// Takes the event by value, so the routine owns it across the wait and `type` keeps pointing at
// something that lives.
Routine AnalyticsEventServiceNew::LogCustomEventAsync(CustomEvent customEvent)
{
    const std::string& type = customEvent.customEventType;
    const Json envelope =
        DeviceEnvelope("events", Envelope::CustomEvent(Envelope::SessionStart(), {{"type", type}}, customEvent.fields));
    const Task<WebCall::Answer> sent = PostOnce(server, envelope);
    const WebCall::Answer answer = co_await sent;
    // An answer that is no success is sorted by its status: 302 is logged as a redirect, while 404
    // or 0 falls to the last branch.
    if (answer.IsSuccess())
        Log::Info("Sending custom event of type '{}' succeeded.\n\n{}", type, ForTheLog(envelope));
    else if (answer.status > 0 && answer.status < 400)
        Log::Error("Failed to send custom event of type '{}'. Response code: {} (Redirect)\n\n{}", type, answer.status,
                   ForTheLog(envelope));
    else
        Log::Error("Error while sending custom event of type '{}'.\n\n{}\n\n{}", type, ForTheLog(envelope),
                   WithoutSecrets(answer.body));
}
