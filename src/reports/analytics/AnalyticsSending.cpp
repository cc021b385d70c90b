// How the AnalyticsEventService brings its envelopes to the collector.

#include "backend/WebCall.h"
#include "backend/services/identity/UserIDService.h"
#include "engine/core/Clock.h"
#include "frame/AppInterface.h"
#include "reports/analytics/AnalyticsEvent.h"
#include "reports/analytics/AnalyticsEventService.h"
#include "reports/analytics/Envelope.h"
#include "reports/crashes/WithoutSecrets.h"

namespace
{
/// Fills in what is known only after the login.
void UpdateDeferredServiceParameters(Json& form)
{
    const UserIDService& identity = *AppInterface::UserIDService.Get();
    // operator[] adds a null player_id when the envelope has none, so a missing, null or empty id
    // is filled in alike. An id that is already there stays.
    if (Json& playerID = form["player_id"]; playerID.is_null() || playerID == "")
        playerID = ToJson(identity.UserID(false));
    if (!form.contains("events"))
        return;
    Json events = JsonReader::Parse(form["events"].get<std::string>());
    // The events are a JSON text inside the form, so they are parsed, changed and written back as
    // text. Only the first event is looked at, as CustomEvent makes an array of one. Without the
    // field the text stays as it was.
    if (const Json::json_pointer isNewUser("/0/event_data/is_new_user"); events.contains(isNewUser))
    {
        events[isNewUser] = identity.IsNewUser();
        form["events"] = Envelope::Text(events);
    }
}

/// None for a damaged envelope.
std::optional<WebCall> CallFor(const AnalyticsEvent& event, const std::string& address)
{
    try
    {
        Json form = JsonReader::Parse(event.json);
        UpdateDeferredServiceParameters(form);
        return WebCall::Form(address, form);
    }
    catch (const std::exception&) // its message could quote a receipt
    {
        Log::Error("A stored event can't be read and is dropped.");
        // SendEvent removes the event when it gets none; otherwise the same damaged envelope would
        // come up again and again.
        return {};
    }
}
}

/// Envelopes take turns, so that those which the collector refuses for good hold up no others.
void AnalyticsEventService::OnFrame()
{
    if (!storage || _address.empty())
        return;
    // Finished sends go first, so that their places count as free in the test below.
    std::erase_if(_sending, [](const auto& event) { return !event->SendTask.IsRunning(); });
    const auto& events = storage->GetUnacknowledgedEvents();
    // The smaller of the two numbers is the limit: with two stored events and both being sent,
    // nothing new starts.
    if (_sending.size() >= std::min(maxSendsAtOnce, events.size()) || !AppInterface::UserIDService->IsValidSession())
        return;

    std::shared_ptr<AnalyticsEvent> next;
    // Picks the event whose last attempt is longest ago and which isn't being sent. Among equals
    // the one stored first wins: of the times 5, 3, 3 it is the second event.
    for (const auto& event : events)
        if ((!next || event->lastAttemptedSendTimestamp < next->lastAttemptedSendTimestamp) &&
            !event->SendTask.IsRunning())
            next = event;
    if (!next)
        return;
    _sending.push_back(next);
    next->SendTask = Run(SendEvent(next));
}

// The pointer is taken by value, so the coroutine itself keeps the event alive after the storage
// has let it go.
Routine AnalyticsEventService::SendEvent(std::shared_ptr<AnalyticsEvent> event)
{
    const std::optional<WebCall> call = CallFor(*event, _address);
    if (!call)
        co_return storage->RemoveUnacknowledgedEvent(*event);

    // Without a network the timestamp stays, so the event keeps its turn, but it still waits
    // below.
    if (call->IsNetworkReachable())
    {
        // Set before the answer is known, so a refused event falls behind those tried earlier.
        event->lastAttemptedSendTimestamp = DateTime::UtcNow();
        const Task<WebCall::Answer> sent = call->Send();
        const WebCall::Answer answer = co_await sent;
        if (answer.IsSuccess())
            co_return storage->RemoveUnacknowledgedEvent(*event);
        if (answer.status == 0)
            Log::Error("Failed to send event, no response: {}.", answer.body);
        else
            Log::Error("Failed to send event, with response: {}", WithoutSecrets(answer.body));
    }
    // The task still runs during this wait, so OnFrame neither picks the event again nor gives its
    // place to another. A successful send has returned before.
    co_await WaitBetweenSends();
}

/// Also while the game's time stands still.
Routine AnalyticsEventService::WaitBetweenSends() const
{
    for (const double end = Clock::realTime + double(secondsBetweenEventResends); Clock::realTime < end;)
        co_await NextFrame();
}
