/*
 * Runs the game's state rules without a server and checks what they write. An action goes through
 * the runtime, which reads and writes JSON models through two callbacks onto a map, and the tests
 * then look into that map. Tests may also put models there beforehand to set the scene. Time is an
 * ordinary argument of the actions, so days pass without waiting.
 */
#include "backend/services/state/QSConfigs.h"
#include "backend/services/state/QSRuntime.h"
#include "backend/services/state/ScriptLoader.h"
#include "engine/content/Content.h"

#include <fstream>
#include <gtest/gtest.h>

namespace
{
/// The real rules over models that live in a map.
class Town
{
public:
    std::map<std::string, std::string> models; // by name, or name:level
    // Counts calls, not models: writing the same model twice adds two.
    int writes = 0;

    // The configuration and the user come first, which is why the runtime is an optional that is
    // filled afterwards. Its callbacks hold this, so a Town must stay where it was built and not
    // be copied or moved.
    Town()
    {
        QSConfigs::Initialize();
        QSConfigs::SetTemporaryUserId("u");
        _runtime.emplace(
            QSRuntime::Client{.getModel =
                                  [this](const std::string& model, const std::string&, const std::string& sk)
                              {
                                  const auto found = models.find(Place(model, sk));
                                  // A model that isn't there is an empty answer and no error, as
                                  // for a player who has just begun.
                                  return found == models.end() ? std::nullopt : std::optional(found->second);
                              },
                              .setModel =
                                  [this](const std::string& model, const std::string&, const std::string& sk,
                                         const std::optional<std::string>& data)
                              {
                                  ++writes;
                                  // The value() throws if a rule hands over no data, so such a
                                  // write fails the test instead of passing unseen.
                                  models[Place(model, sk)] = data.value();
                              }},
            ScriptLoader());
    }

    void Do(const std::string& action, const std::string& arguments = "{}", const std::string& stamp = "now")
    {
        // The arguments are one JSON object, sent as a list of one: "{}" becomes "[{}]". The user
        // is the one set in the constructor.
        _runtime->ExecuteAction(action, "[" + arguments + "]", "[null]", stamp, "0", "u");
    }

    /// The model or the part of it at a path like "/areaData/a".
    Json Model(const std::string& name, const std::string& path = "")
    {
        // Throws if the model was not written or the path leads nowhere. An empty path means the
        // whole model. The result is a copy, so changing it leaves the town as it was.
        return Json::parse(models.at(name)).at(Json::json_pointer(path));
    }

private:
    static std::string Place(const std::string& model, const std::string& sk)
    {
        // With the key "Home", Cloud is kept as "Cloud:Home"; with "main" it would be plain
        // "Cloud".
        return sk == "main" ? model : model + ":" + sk;
    }

    std::optional<QSRuntime> _runtime;
};
}

TEST(TownRules, ANewGameIsMadeOnceAndLaterOnlyCompleted)
{
    Town town;
    town.Do("InitializeGameStateAction", R"({"currentTs": 1000})");
    EXPECT_EQ(town.models.size(), 24u);
    EXPECT_FALSE(town.models.contains("SceneTransition"));
    EXPECT_EQ(town.Model("Energy")["nextGainTs"], 1000);

    // A Currency without gemsAmount stands for an incomplete model. The second initialisation must
    // add that field, keep the 5 gold and touch no other model, hence the single write. Energy
    // stays the same although the time has moved on to 2000.
    town.models["Currency"] = R"({"goldAmount":5})";
    const auto before = town.models;
    town.writes = 0;
    town.Do("InitializeGameStateAction", R"({"currentTs": 2000})");
    EXPECT_EQ(town.writes, 1);
    EXPECT_EQ(town.Model("Currency")["goldAmount"], 5);
    EXPECT_TRUE(town.Model("Currency").contains("gemsAmount"));
    EXPECT_EQ(town.models["Energy"], before.at("Energy"));
}

TEST(TownRules, KeepTheirWord)
{
    std::ifstream file(Content::Folder().parent_path() / "tests/content/TownRules.json");
    Town town;
    for (const Json& row : Json::parse(file, nullptr, true, true))
    {
        SCOPED_TRACE(row.dump());
        const std::string model = row[0], action = row[2];
        // Replaces the whole map, so no row sees what an earlier one left. A row holds the model's
        // name, its state, the action, its arguments and the fields expected afterwards.
        town.models = {{model, row[1].dump()}};
        town.Do(action, row[3].dump());
        // Fields that the row doesn't name are not compared. An expected null also fits a field
        // that is missing, since looking it up yields null.
        for (const auto& [name, expected] : row[4].items())
            EXPECT_EQ(town.Model(model)[name], expected);
    }
}

TEST(TownRules, SpentGemsCount)
{
    Town town;
    town.models["Currency"] = R"({"goldAmount": 0, "gemsAmount": 30})";
    // From 30 to 20 spends 10. The rise to 50 that follows must not count as spending, nor take
    // anything off the total.
    town.Do("SetGemsAction", R"({"amount": 20})");
    town.Do("SetGemsAction", R"({"amount": 50})");
    EXPECT_EQ(town.Model("Currency")["gemsAmount"], 50);
    EXPECT_EQ(town.Model("Stats")["totalGemsSpent"], 10);
}

TEST(TownRules, EachLevelHasItsOwnClouds)
{
    Town town;
    town.Do("ClearCloudAction", R"({"levelID": "Home", "cloudID": "c"})");
    town.Do("ShowPostUnlockCloudAction", R"({"levelID": "Expedition1", "cloudSwitchID": "s"})");
    EXPECT_EQ(town.Model("Cloud:Home")["states"]["c"]["cleared"], true);
    EXPECT_TRUE(town.Model("Cloud:Home")["switchStates"].empty());
    EXPECT_EQ(town.Model("Cloud:Expedition1")["switchStates"]["s"]["showingPostUnlock"], true);
}

TEST(TownRules, IdleCustomersTipInTurnUntilEnoughWait)
{
    Town town;
    // Counts over both areas, because the limit on waiting rewards is shared by them.
    const auto ready = [&]
    {
        int count = 0;
        for (const Json& area : town.Model("IdleCustomers", "/areaData"))
            for (const Json& customer : area["customers"])
                count += customer["rewardReady"] == true;
        return count;
    };
    town.Do("InitializeIdleCustomerAreaAction", R"({"areaName": "a", "nextRewardTs": 300})");
    town.Do("InitializeIdleCustomerAreaAction", R"({"areaName": "b", "nextRewardTs": 900})");
    // Odd numbers go to a and even ones to b, three customers each.
    for (int id = 1; id <= 6; ++id)
        town.Do("SpawnIdleCustomerAction",
                fmt::format(R"({{"areaName": "{}", "instanceID": {}, "modelIndex": 0}})", id % 2 ? "a" : "b", id));
    // The area that comes later with 900 must not push back the 300 of the first.
    EXPECT_EQ(town.Model("IdleCustomers")["nextRewardTs"], 300);

    const auto reward = [&](int now)
    {
        town.Do("AddIdleCustomerRewardsAction",
                fmt::format(R"({{"rewardTimeIncrement": 300.2, "currentTs": {}, "maxReadyCount": 4}})", now));
        return town.Model("IdleCustomers")["nextRewardTs"].get<int>();
    };
    // 300 + 300.2 is 600.2, and the fraction is dropped.
    EXPECT_EQ(reward(300), 600);
    EXPECT_EQ(ready(), 1);
    // A long absence is caught up in steps of 300: 600 + 332 * 300 = 100200 is the first time
    // after 100000. Carrying the fraction along would give 100266 instead.
    EXPECT_EQ(reward(100000), 100200);
    // Hundreds of steps have passed, yet the limit of 4 holds and two of the six customers still
    // have no reward.
    EXPECT_EQ(ready(), 4);

    // Claims one reward: after it ready() is 3 and the condition fails for the rest. One is sure
    // to be found in a, since b has three customers and four are ready. The loop walks over a
    // copy, so the action may change the model meanwhile.
    for (const Json& customer : town.Model("IdleCustomers", "/areaData/a/customers"))
        if (customer["rewardReady"] == true && ready() == 4)
            town.Do("ClaimIdleCustomerRewardAction",
                    fmt::format(R"({{"areaName": "a", "instanceID": {}, "nextRewardTs": 200000, "maxReadyCount": 4}})",
                                customer["instanceID"].dump()));
    EXPECT_EQ(ready(), 3);
    // The claim ends the full state, so the clock starts again from the time it brings and not
    // from the old 100200.
    EXPECT_EQ(town.Model("IdleCustomers")["nextRewardTs"], 200000);
}

TEST(TownRules, TimedEventsFollowTheCalendar)
{
    Town town;
    constexpr int day = 86400;
    const auto send = [&](const char* action, int now)
    {
        // Both events take 3 + 1 = 4 days, so a round takes 8 and begins at the epoch. Doubled
        // braces are how fmt writes a single one.
        town.Do(action, fmt::format(R"({{"currentTs": {}, "epoch": 0, "events": [
            {{"name": "A", "daysActive": 3, "daysInactive": 1, "valuePacks": [{{"name": "cheap"}}, {{"name": "dear"}}],
              "progression": {{"stages": [{{"requiredPoints": 5}}, {{"requiredPoints": 9}}]}}}},
            {{"name": "B", "daysActive": 3, "daysInactive": 1, "valuePacks": [],
              "progression": {{"stages": []}}}}]}})",
                                    now));
        return town.Model("TimedEvent");
    };
    // Day 10 is day 2 of the second round, so A runs from day 8, rests from day 11 and ends with
    // day 12. Its instance is 2, as A and B of the first round were 0 and 1.
    Json state = send("UnlockTimedEventsAction", 10 * day);
    EXPECT_EQ(state["currentEventIndex"], 0);
    EXPECT_EQ(state["currentEventStartTs"], 8 * day);
    EXPECT_EQ(state["currentEventInactiveTs"], 11 * day);
    EXPECT_EQ(state["currentEventEndTs"], 12 * day);
    EXPECT_EQ(state["currentEventInstanceID"], 2);

    // 7 points reach the first stage, which wants 5, but not the second, which wants 9.
    town.Do("AddPointsForTimedEventAction", R"({"points": 7})");
    town.Do("ClaimRewardForTimedEventAction", R"({"tierIndex": 0, "isVIP": true})");
    town.Do("PurchaseValuePackForTimedEventAction");
    // One second before the end nothing may be reset; at the end itself, below, the event is over.
    state = send("StartTimedEventAction", 12 * day - 1);
    EXPECT_EQ(state["currentEventPoints"], 7) << "the event still runs";
    EXPECT_EQ(state["currentVIPPrizeTiersClaimed"], Json::parse("[true, false]"));

    state = send("StartTimedEventAction", 12 * day);
    EXPECT_EQ(state["currentEventIndex"], 1) << "an event that ends now is over";
    EXPECT_EQ(state["currentEventPoints"], 0);
    EXPECT_EQ(state["eventValuePackLevels"]["A"], 1) << "who buys is offered more";
    // Days 16 and 24 both begin a round, so A comes again each time. The A of day 16 passes
    // without a purchase, and its level falls once the one of day 24 begins.
    state = send("StartTimedEventAction", 16 * day);
    state = send("StartTimedEventAction", 24 * day);
    EXPECT_EQ(state["eventValuePackLevels"]["A"], 0) << "who doesn't is offered less";
}

TEST(TownRules, TheMarketFillsItsShelfByChanceAndKeepsPromises)
{
    // Three places: one is certain for "sure", and a, b, c and d compete for the other two.
    // "locked" must stay away although it is marked as always available.
    const std::string goods = R"({"nowTs": 50, "categories": {"food": {"maxItemsAvailable": 3, "items": [
        {"itemName": "locked", "unlocked": false, "alwaysAvailable": true, "stockPerDay": 1},
        {"itemName": "a", "unlocked": true, "alwaysAvailable": false, "stockPerDay": -1},
        {"itemName": "b", "unlocked": true, "alwaysAvailable": false, "stockPerDay": 2},
        {"itemName": "c", "unlocked": true, "alwaysAvailable": false, "stockPerDay": 2},
        {"itemName": "d", "unlocked": true, "alwaysAvailable": false, "stockPerDay": 2},
        {"itemName": "sure", "unlocked": true, "alwaysAvailable": true, "stockPerDay": 2}]}}})";
    Town town;
    const auto shelf = [&](const char* stamp)
    {
        town.Do("RefreshMarketAction", goods, stamp);
        std::set<std::string> names;
        for (const Json& offer : town.Model("Market", "/availableItemsPerCategory/food"))
            names.insert(offer["itemName"]);
        return names;
    };
    std::set<std::set<std::string>> shelves;
    for (const char* stamp : {"1", "2", "3", "4", "5", "6", "7", "8"})
    {
        const auto names = shelf(stamp);
        EXPECT_EQ(names.size(), 3u);
        EXPECT_TRUE(names.contains("sure") && !names.contains("locked"));
        // The same stamp must give the same shelf, so chance may come from the stamp but not from
        // a generator that runs on between calls.
        EXPECT_EQ(names, shelf(stamp)) << "the server must come to the same result";
        shelves.insert(names);
    }
    // Without this, a rule that ignored the stamp and filled the shelf alike each time would pass.
    EXPECT_GT(shelves.size(), 1u);

    // Once d is promised for free, it must survive the refreshes with new stamps, or the promise
    // would be lost by chance.
    town.Do("MakeItemTemporarilyFreeAction", R"({"category": "food", "item": "d"})");
    for (const char* stamp : {"1", "2", "3", "4"})
        EXPECT_TRUE(shelf(stamp).contains("d"));
    town.Do("PurchaseItemAction", R"({"category": "food", "item": "d"})");
    // Buying what isn't on offer must do no harm; after both purchases no offer may still be
    // marked as free.
    town.Do("PurchaseItemAction", R"({"category": "food", "item": "not there"})");
    for (const Json& offer : town.Model("Market", "/availableItemsPerCategory/food"))
        EXPECT_EQ(offer["nextOneIsFree"], false);
}
