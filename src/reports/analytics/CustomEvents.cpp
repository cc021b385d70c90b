/*
 * Turns what happens in the game into named custom events with their fields and passes them to
 * LogCustomEvent. Small helpers give items, currencies and spent items one shape, so overloads
 * that take an item and those that take only a description send the same fields. Spent currency
 * has a second way out: a large amount also goes to the logger of the analytics platform. Several
 * reports read the game's managers through AppInterface, so they may be called only once those
 * exist.
 */
#include "reports/analytics/CustomEvents.h"

#include "engine/core/Types.h"
#include "engine/platform/SystemInfo.h"
#include "frame/AppInterface.h"
#include "frame/levels/SceneManifest.h"
#include "frame/util/StringUtils.h"
#include "items/model/BaseItemScript.h"
#include "items/storage/ItemStorageCategory.h"
#include "items/storage/StoredItemManager.h"
#include "params/dlc/IDLCManager.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "progression/pets/PetManager.h"
#include "progression/pets/PetViewModel.h"
#include "quests/Quest.h"
#include "reports/analytics/AnalyticsPlatformEventLogger.h"
#include "reports/analytics/Envelope.h"
#include "world/GameLevel.h"
#include "world/travel/SceneTransitionManager.h"

using Events = AnalyticsEventService::CustomEvents;

namespace
{
// No item becomes -1 here and an empty text in DescriptionOf, so a report has the same fields with
// and without an item.
int IdOf(const BaseItemScript* item)
{
    return item ? item->uniqueId : -1;
}

std::string DescriptionOf(const BaseItemScript* item)
{
    return item ? item->displayName : std::string();
}

// Takes id and description apart instead of an item, because one way of spending has only a
// description to give. Gains and spendings share these fields and differ in the name of their
// event.
Json CurrencyFields(const std::string& source, int itemId, const std::string& description, const std::string& currency,
                    int amount, int index)
{
    return {{"source", source},     {"item_id", itemId}, {"item_desc", description},
            {"currency", currency}, {"amount", amount},  {"index", index}};
}

// The collector hears of each spending, the analytics platform only of those from 20 upwards: 20
// is sent to both, 19 to the collector alone. The amount is expected as a positive number, since a
// negative one would never count as large.
void LogSpentCurrency(const Json& fields)
{
    constexpr int largeAmount = 20; // of any currency
    AnalyticsEventService::LogCustomEvent("currency_spent", fields);
    // The event has one name for all currencies, and its currency field tells them apart. The
    // platform's logger takes the fields by value, so the stamps it adds don't reach this object.
    if (fields["amount"] >= largeAmount && AppInterface::AnalyticsPlatformEventLogger)
        AppInterface::AnalyticsPlatformEventLogger->LogPlatformCustomEvent("gems20", fields);
}

// The target comes as id and text, so that it can be an item or something that is only described.
// The used item is a pointer in both cases and may be null.
void LogSpentItem(const std::string& source, const BaseItemScript* usedItem, int targetId,
                  const std::string& targetDescription, int amount, int index)
{
    AnalyticsEventService::LogCustomEvent("item_spent", {{"source", source},
                                                         {"used_item_id", IdOf(usedItem)},
                                                         {"used_item_desc", DescriptionOf(usedItem)},
                                                         {"target_item_id", targetId},
                                                         {"target_item_desc", targetDescription},
                                                         {"amount", amount},
                                                         {"index", index}});
}
}

// The quest is identified by a hash of its ID, with the display name beside it for reading. Step
// and completion are read at the time of the call, so report after the quest has moved on.
void Events::LogQuestProgress(const Quests::Quest& quest)
{
    LogCustomEvent("quest_progress", {{"quest_id", StringUtils::StringHash(quest.ID())},
                                      {"quest_name", quest.displayName},
                                      {"current_step", quest.CurrentStep()},
                                      {"step_count", quest.StepCount()},
                                      {"completed", quest.IsCompleted()}});
}

void Events::LogLevelReached()
{
    const auto* levels = AppInterface::SceneTransitionManager.Get();
    // The transition manager or its current scene may be absent, and the location is then -1. The
    // level is read without such a test, so PlayerLevelManager has to exist.
    LogCustomEvent("level_reached",
                   {{"level", AppInterface::PlayerLevelManager->CurrentLevel()},
                    {"current_location_id", levels && levels->CurrentScene ? levels->CurrentScene->unlockIndex : -1}});
}

// Sends the unlockIndex as the id, as LogLevelReached does for the current location. The player's
// level is the one at the time of the call.
void Events::LogExpeditionUnlocked(const SceneManifestEntry& expedition)
{
    LogCustomEvent("expedition_unlocked", {{"expedition_name", expedition.displayName},
                                           {"expedition_id", expedition.unlockIndex},
                                           {"player_level", AppInterface::PlayerLevelManager->CurrentLevel()}});
}

// Gains go to the collector alone, however large they are; only spending passes through the test
// for large amounts.
void Events::LogCurrencyGained(const std::string& source, const BaseItemScript* item, const std::string& currency,
                               int amount, int index)
{
    LogCustomEvent("currency_gained", CurrencyFields(source, IdOf(item), DescriptionOf(item), currency, amount, index));
}

// Both id and description come from the item, so a null item is sent as -1 with an empty
// description. Use the overload with a text when there is something to say without an item.
void Events::LogCurrencySpent(const std::string& source, const BaseItemScript* item, const std::string& currency,
                              int amount, int index)
{
    LogSpentCurrency(CurrencyFields(source, IdOf(item), DescriptionOf(item), currency, amount, index));
}

// For a spending that no item stands for: the id is -1, and the caller's text takes the place of
// the item's name.
void Events::LogCurrencySpent(const std::string& source, const std::string& description, const std::string& currency,
                              int amount, int index)
{
    LogSpentCurrency(CurrencyFields(source, IdOf(nullptr), description, currency, amount, index));
}

// A snapshot of what the player owns at the time of the call. The same storage category gives both
// the limit and the count, so used_storage can be set against max_storage. All three managers and
// the main storage limit have to exist.
void Events::LogCurrencyBalances()
{
    const StoredItemManager& pantry = *AppInterface::StoredItemManager;
    const ItemStorageCategoryLimit& limit = *pantry.mainStorageLimit;
    LogCustomEvent("currency_balance", {{"gold", AppInterface::CurrencyManager->goldAmount()},
                                        {"gems", AppInterface::CurrencyManager->gemsAmount()},
                                        {"energy", AppInterface::EnergyManager->CurrentEnergy()},
                                        {"max_storage", limit.maxStored.Value()},
                                        {"used_storage", pantry.GetItemCountForCategory(limit)}});
}

// The two items are tested separately. A gain that came from no item has the from_item_id -1 and
// an empty from_item_desc, while the gained item is still named.
void Events::LogItemGained(const std::string& source, const BaseItemScript* fromItem, const BaseItemScript* gainedItem,
                           int amount, int index)
{
    LogCustomEvent("item_gained", {{"source", source},
                                   {"from_item_id", IdOf(fromItem)},
                                   {"from_item_desc", DescriptionOf(fromItem)},
                                   {"gained_item_id", IdOf(gainedItem)},
                                   {"gained_item_desc", DescriptionOf(gainedItem)},
                                   {"amount", amount},
                                   {"index", index}});
}

// Splits the target into id and name, so a null target is sent as -1 with an empty description.
void Events::LogItemSpent(const std::string& source, const BaseItemScript* usedItem, const BaseItemScript* targetItem,
                          int amount, int index)
{
    LogSpentItem(source, usedItem, IdOf(targetItem), DescriptionOf(targetItem), amount, index);
}

// For a target that isn't an item: the id is -1, and only the text says what the used item went
// into.
void Events::LogItemSpent(const std::string& source, const BaseItemScript* usedItem,
                          const std::string& targetDescription, int amount, int index)
{
    LogSpentItem(source, usedItem, IdOf(nullptr), targetDescription, amount, index);
}

void Events::LogPet(std::int64_t instanceID)
{
    // Nothing is sent when no view model is found for the instance. Level index 0 is reported as
    // gained, 1 and above as level_up, so call this after the pet's level has changed.
    if (const auto pet = AppInterface::PetManager->GetPetViewModel(instanceID))
        LogCustomEvent("pet_action", {{"action", pet->LevelIndex() > 0 ? "level_up" : "gained"},
                                      {"pet_name", pet->Item()->Name()},
                                      {"pet_instance", instanceID},
                                      {"level", pet->Level()}});
}

void Events::LogReputationChanged(const std::string& reputationIdentifier, int reputationDelta, int newReputation)
{
    LogCustomEvent("reputation_changed", {{"reputation_id", reputationIdentifier},
                                          {"reputation_delta", reputationDelta},
                                          {"new_reputation", newReputation}});
}

// Links the hash to the identifier that Envelope keeps for this installation. The identifier is
// created by this call if there is none yet.
void Events::LogAssociatedNewUser(const std::string& firstLaunchTempUserHash)
{
    LogCustomEvent("CrashReportTempUser", {{"FirstLaunchTempUserHash", firstLaunchTempUserHash},
                                           {"DeviceUniqueIdentifier", Envelope::DeviceUniqueIdentifier()}});
}

// CheckPlatformConnectionAsync sends this after a failed check as well. It goes to the collector,
// so it doesn't depend on the platform that it reports on.
void Events::LogPlatformConnection(const std::string& dependencyStatus, bool connected)
{
    LogCustomEvent("skelda_conn", {{"dependency_status", dependencyStatus}, {"connected", connected}});
}

void Events::LogStartupTime(bool isResuming, double startupTime,
                            const OrderedMap<std::string, double>& stepExecutionTimes)
{
    // The step times form the base, and the fixed fields are set afterwards. A step with the name
    // "time" would therefore be replaced by the total.
    Json fields = ToJson(stepExecutionTimes);
    fields["time"] = startupTime;
    fields["hw_ver"] = SystemInfo::Current().deviceModel;
    fields["item_count"] = GameLevel::ItemCount();
    fields["is_resuming"] = isResuming;
    // The field has to be present even with a provisional value, because
    // UpdateDeferredServiceParameters replaces it only where it finds one.
    fields["is_new_user"] = true; // known only when it is sent
    LogCustomEvent("startup_time", fields);
}

// The time comes in milliseconds, whereas LogStartupTime takes seconds. The item count is read
// when the report is made, not when the loading began.
void Events::LogSceneLoadTime(const std::string& sceneName, double timeInMilliseconds, bool isRunningTransitions)
{
    LogCustomEvent("scene_load_times", {{"scene_name", sceneName},
                                        {"load_time_milliseconds", timeInMilliseconds},
                                        {"hw_ver", SystemInfo::Current().deviceModel},
                                        {"item_count", GameLevel::ItemCount()},
                                        {"is_running_transitions", isRunningTransitions}});
}

void Events::LogDownloadableSceneLoadFinished(const std::string& sceneName, double timeInMilliseconds, bool didTimeOut,
                                              const std::string& operationStatus, const std::string& operationException,
                                              int sceneRequestCount)
{
    // Without a manager or a config the report names the local mode, the development stage and an
    // empty version, so its fields stay the same. The manager is tested first, as it is needed to
    // ask for the config.
    const IDLCConfig* config = AppInterface::DLCManager ? AppInterface::DLCManager->CurrentConfig() : nullptr;
    LogCustomEvent("addressable_scene_load_times",
                   {{"hw_ver", SystemInfo::Current().deviceModel},
                    {"scene_name", sceneName},
                    {"load_time_milliseconds", timeInMilliseconds},
                    {"did_time_out", didTimeOut},
                    {"request_count", sceneRequestCount},
                    {"operation_status", operationStatus},
                    {"operation_exception", operationException},
                    {"pryx_mode", ToJson(config ? config->Mode() : DLCMode::Local)},
                    {"pryx_stage", ToJson(config ? config->Stage() : DLCStage::Development)},
                    {"pryx_version", config ? config->Version() : std::string()}});
}
