/*
 * Turns game events into envelopes and puts them in the storage, where they wait for the
 * collector. Initialize has to run first, as it sets the schema, the storage and the address. Each
 * report passes MayLog, which stops it when there is no address, and ends in Queue, which adds the
 * player and writes the text. Reports that carry an advertising id go through WithAdvertisingId in
 * between, so they may be queued after the call has returned.
 */
#include "reports/analytics/AnalyticsEventService.h"

#include "backend/WebCall.h"
#include "backend/services/identity/UserIDService.h"
#include "engine/platform/SystemInfo.h"
#include "frame/AppInterface.h"
#include "frame/config/GameConfig.h"
#include "frame/consent/ATTManager.h"
#include "reports/analytics/AnalyticsEvent.h"
#include "reports/analytics/ClientVersion.h"
#include "reports/analytics/Envelope.h"
#include "reports/attribution/IAttributionService.h"

REGISTER_TYPE(AnalyticsEventService)

namespace
{
constexpr const char* unknownValue = "unknown";

// Takes the fields by value, so that the receipt is replaced in this copy alone and the report
// itself keeps it.
void ShowToDevelopers(const std::string& type, Json fields)
{
    if (fields.contains("receipt"))
        fields["receipt"] = "(withheld)"; // whoever has it can claim the purchase
    Log::Info("{} {}", type, Envelope::Text(fields));
}

// Shortens a model to its family, so "iPad13,4" becomes "iPad". Other models are returned whole.
std::string DeviceNameOf(const std::string& model)
{
    for (const char* family : {"iPhone", "iPad"})
        if (model.find(family) != std::string::npos)
            return family;
    return model;
}
}

void AnalyticsEventService::Initialize(std::string schema, IAnalyticsEventServiceStorage& events)
{
    game = std::move(schema);
    storage = &events;
    // An empty host leaves _address empty, which MayLog takes to mean that there is no collector.
    // The service still counts as initialized.
    if (const std::string& host = AppInterface::Config->AnalyticsHost; !host.empty())
        _address = WebCall::Address(host, "/events");
    isInitialized = true;
}

int AnalyticsEventService::ClientVersion()
{
    constexpr int version = VersionAsNumber(FENWOBLE_VERSION); // one that doesn't fit stops the build, not the game
    return version;
}

const char* AnalyticsEventService::Schema()
{
    return AppInterface::Config->IsProduction() ? productionSchema : developmentSchema;
}

// The development schema counts even without an address, because LogCustomEvent writes its events
// to the log there.
bool AnalyticsEventService::IsHeard()
{
    return instance && instance->isInitialized && (!instance->_address.empty() || instance->game == developmentSchema);
}

bool AnalyticsEventService::MayLog(const std::string& what) const
{
    if (!isInitialized)
        Log::Error("Trying to log {} before AnalyticsEventService is initialized.", what);
    // Before Initialize the address is empty as well, so this one test also turns down the early
    // calls reported above.
    return !_address.empty();
}

void AnalyticsEventService::LogCustomEvent(const std::string& customEventType, const Json& supplementaryCustomFields)
{
    if (!instance)
        return;
    // Comes before MayLog, so that developers see the event even when no collector is configured.
    if (instance->game == developmentSchema)
        ShowToDevelopers(customEventType, supplementaryCustomFields);
    if (!instance->MayLog(customEventType))
        return;
    // The time is taken now and not at sending, so a long wait in the storage doesn't shift the
    // event.
    Json eventData{{"type", customEventType}, {"session_id", Envelope::SessionId()}, {"client_ver", ClientVersion()}};
    instance->Queue(
        "events", Envelope::CustomEvent(DateTime::UtcNow().ToEpoch(), std::move(eventData), supplementaryCustomFields));
}

void AnalyticsEventService::LogSession()
{
    if (MayLog("Session"))
        Queue("session_data", {{"session_id", Envelope::SessionId()},
                               {"start", Envelope::SessionStart()},
                               {"client_ver", ClientVersion()}});
}

void AnalyticsEventService::LogNewUser()
{
    if (!MayLog("NewUser"))
        return;
    WithAdvertisingId(
        [this](const std::string& id)
        {
            const SystemInfo& device = SystemInfo::Current();
            Queue("new_user_data", {{"dev_name", DeviceNameOf(device.deviceModel)},
                                    {"dev_ver", device.deviceModel},
                                    {"os_version", device.operatingSystem},
                                    {"hw_udid", id}});
        });
}

void AnalyticsEventService::LogPlayerIdentifier()
{
    if (MayLog("PlayerIdentifier"))
        WithAdvertisingId([this](const std::string& id) { Queue("player_identifiers_data", {{"asid", id}}); });
}

void AnalyticsEventService::WithAdvertisingId(std::function<void(const std::string&)> use)
{
    // With no attribution service the report still goes out, at once and with "unknown" as its id.
    IAttributionService* attribution = Scene::FindFirst<IAttributionService>();
    if (!attribution)
        return use(unknownValue);
    // The answer may come after this component is gone, and `use` holds a bare `this`, so the Ref
    // is tested before the call.
    attribution->GetAdvertisingId(
        [service = Ref(this), use = std::move(use)](const std::string& id)
        {
            // Asked when the id arrives. Without an ATTManager, or without consent, the id is
            // dropped for "unknown".
            const bool canTrack = AppInterface::ATTManager && AppInterface::ATTManager->CanTrack();
            if (service)
                use(canTrack && !id.empty() ? id : unknownValue);
        });
}

void AnalyticsEventService::Queue(const char* field, const Json& payload)
{
    // Storage is set by now: callers get here only with an address, which Initialize sets after
    // the storage. Guarded keeps a failure from reaching the code that reports.
    Guarded("A report can't be kept",
            [&]
            {
                const Json playerID = ToJson(AppInterface::UserIDService->UserID(false));
                const auto event = std::make_shared<AnalyticsEvent>();
                // The text is fixed here, so it names the player and schema of this moment,
                // whenever it is sent.
                event->json = Envelope::Text(Envelope::Of(game, playerID, OS_ANDROID, field, payload));
                storage->AddUnacknowledgedEvent(event);
            });
}
