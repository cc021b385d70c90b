/*
 * Gives features one function for each custom event, so they pass their own objects and numbers
 * and needn't know the names of the fields. The functions are static and keep nothing between
 * calls; what the arguments don't tell is read from the game's managers at that moment. The game's
 * types are only declared here, so a caller includes the headers of those it uses.
 */
#pragma once

#include "engine/core/OrderedMap.h"
#include "reports/analytics/AnalyticsEventService.h"

class BaseItemScript;
class SceneManifestEntry;
class TimedEvent;

namespace CreativeCooking
{
class CompetitionDish;
class CookingCompetition;
}

namespace Quests
{
class Quest;
}

/// The reports that features send, each with its fields. `source` names the component that caused the change, `index`
/// counts what happened where somebody counts. Items may be none.
class AnalyticsEventService::CustomEvents
{
public:
    // Takes the level from PlayerLevelManager, so call it after the level has risen.
    static void LogLevelReached();
    static void LogExpeditionUnlocked(const SceneManifestEntry& expedition);
    static void LogQuestProgress(const Quests::Quest& quest);

    // An index of -1 means that the caller doesn't count.
    static void LogCurrencyGained(const std::string& source, const BaseItemScript* item, const std::string& currency,
                                  int amount, int index = -1);
    // Give the amount as a positive number; from 20 upwards it is also reported to the analytics
    // platform.
    static void LogCurrencySpent(const std::string& source, const BaseItemScript* item, const std::string& currency,
                                 int amount, int index = -1);
    // A text as the second argument selects this one, for spendings without an item.
    static void LogCurrencySpent(const std::string& source, const std::string& description, const std::string& currency,
                                 int amount, int index = -1);
    // Reads the balances itself, so call it after the change that it should show.
    static void LogCurrencyBalances();

    static void LogItemGained(const std::string& source, const BaseItemScript* fromItem,
                              const BaseItemScript* gainedItem, int amount, int index = -1);
    static void LogItemSpent(const std::string& source, const BaseItemScript* usedItem,
                             const BaseItemScript* targetItem, int amount, int index = -1);
    // For a target that has only a description, such as one that is no item.
    static void LogItemSpent(const std::string& source, const BaseItemScript* usedItem,
                             const std::string& targetDescription, int amount, int index = -1);

    // Takes only the instance and looks up the rest; an instance that isn't found sends nothing.
    static void LogPet(std::int64_t instanceID);
    static void LogReputationChanged(const std::string& reputationIdentifier, int reputationDelta, int newReputation);

    // Either event may be null and is then sent as a JSON null.
    static void LogEventStarted(const TimedEvent* prevEvent, const TimedEvent* curEvent);
    // The text in desc is used only when item is null.
    static void LogEventProgress(const TimedEvent* curEvent, int progressGained, int tierCompleted,
                                 const std::string& eventType, const BaseItemScript* item, const std::string& desc);
    static void LogCompetitionStarted(const CreativeCooking::CookingCompetition* competition);
    // Competition and dish may each be null.
    static void LogCompetitionDishStarted(const CreativeCooking::CookingCompetition* competition,
                                          const CreativeCooking::CompetitionDish* dish);
    // The ingredients must not be null, as their ids are read without a test. The list may be
    // empty.
    static void LogCompetitionDishCollected(const CreativeCooking::CookingCompetition* competition,
                                            const CreativeCooking::CompetitionDish* dish, int pointsAwarded,
                                            const std::vector<Ref<BaseItemScript>>& ingredientsUsed);

    static void LogAssociatedNewUser(const std::string& firstLaunchTempUserHash);
    // The status is the platform's own text, and connected tells whether it was the one that
    // allows use.
    static void LogPlatformConnection(const std::string& dependencyStatus, bool connected);

    /// All in seconds, the steps by their class.
    static void LogStartupTime(bool isResuming, double startupTime,
                               const OrderedMap<std::string, double>& stepExecutionTimes);
    // Unlike the startup time, this is in milliseconds.
    static void LogSceneLoadTime(const std::string& sceneName, double timeInMilliseconds, bool isRunningTransitions);
    /// Of a level that isn't part of the installed game.
    static void LogDownloadableSceneLoadFinished(const std::string& sceneName, double timeInMilliseconds,
                                                 bool didTimeOut, const std::string& operationStatus,
                                                 const std::string& operationException, int sceneRequestCount);
};
