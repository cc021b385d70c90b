/*
 * Mirrors game models in small managers and checks when their copies are renewed. Writes go
 * through DoAction to the DataManager and reads come from InternalState, which holds the typed
 * copy. Cashier can be told of changes or left to read by itself, Collector reads after its own
 * actions, and FogKeeper holds one level's clouds, from which every Cloud fetches its own entry.
 * The field names of the state types must match the keys of the models.
 */
#include "backend/services/state/AutomaticQSPersistedManager.h"
#include "backend/services/state/OfflineGame.h"
#include "backend/services/state/QSLevelPersistedManager.h"
#include "backend/services/state/QSPersistedObject.h"

namespace PersistedStateTests
{
struct Purse
{
    // No test sets this amount, so reading -1 means that nothing has been loaded yet.
    int goldAmount = -1;

    DESCRIBE(Purse, (), (goldAmount))
};

class Cashier : public QSPersistedManager<Purse>
{
public:
    // Handed to the base through ShouldAutoUpdateState; switched off, the manager misses changes
    // made by others.
    bool followsNotices = true;
    std::vector<std::pair<int, int>> changes;

    void SetGold(int amount) { DoAction("SetGoldAction", {{"amount", amount}}); }
    int Gold() const { return InternalState().goldAmount; }

    DESCRIBE(Cashier, (ObservableComponent), (Gold))

private:
    std::string StateModelName() const override { return "Currency"; }
    bool ShouldAutoUpdateState() const override { return followsNotices; }
    void DidUpdateState(const Purse& old, const Purse& now) override
    {
        changes.emplace_back(old.goldAmount, now.goldAmount);
    }
};

struct Discoveries
{
    std::vector<std::string> unlockedItemIDs;

    DESCRIBE(Discoveries, (), (unlockedItemIDs))
};

class Collector : public AutomaticQSPersistedManager<Discoveries>
{
public:
    void Unlock(const std::string& item) { DoAction("UnlockItemAction", {{"itemID", item}}); }
    std::vector<std::string> Items() const { return InternalState().unlockedItemIDs; }

    DESCRIBE(Collector, (ObservableComponent), ())

private:
    std::string StateModelName() const override { return "Compendium"; }
};

struct Fog
{
    struct Cloud
    {
        bool cleared = false;

        DESCRIBE(Cloud, (), (cleared))
    };
    // Maps the ID of a Cloud component to its state; a cloud without an entry has none yet.
    std::map<std::string, Cloud> states;

    DESCRIBE(Fog, (), (states))
};

class FogKeeper : public QSLevelPersistedManager<Fog>
{
public:
    void Clear(const std::string& cloud) { DoAction("ClearCloudAction", {{"levelID", LevelID}, {"cloudID", cloud}}); }
    // Gives a copy, which stays valid when the keeper loads its state anew, or null for an unknown
    // cloud. Both iterators must come from the same map, so InternalState has to return a
    // reference.
    std::shared_ptr<const Fog::Cloud> Find(const std::string& cloud) const
    {
        const auto found = InternalState().states.find(cloud);
        return found == InternalState().states.end() ? nullptr : std::make_shared<Fog::Cloud>(found->second);
    }

    DESCRIBE(FogKeeper, (ObservableComponent), ())

private:
    std::string StateModelName() const override { return "Cloud"; }
};

class Cloud : public QSPersistedObject<Fog::Cloud>
{
public:
    Ref<FogKeeper> keeper;
    bool beginsCleared = false;
    // Counts the fetches, to tell a fresh look from a cached one. It is mutable because
    // GetLatestState is const.
    mutable int looks = 0;

    void Clear()
    {
        keeper->Clear(ID());
        // The action changes the keeper's model, not the copy held here. Without this mark the
        // next InternalState would go on answering with the old one.
        IsStateDirty = true;
    }

    DESCRIBE(Cloud, (ObservableComponent), (keeper))

private:
    std::shared_ptr<const Fog::Cloud> GetLatestState() const override
    {
        ++looks;
        return keeper->Find(ID());
    }
    // Gives a cloud the chance to create its entry when the keeper has none. A cloud that doesn't
    // begin cleared stores nothing and reads as the default.
    void InitializeState() const override
    {
        if (beginsCleared)
            keeper->Clear(ID());
    }
};
}
using namespace PersistedStateTests;
REGISTER_TYPE(PersistedStateTests::Purse)
REGISTER_TYPE(PersistedStateTests::Cashier)
REGISTER_TYPE(PersistedStateTests::Discoveries)
REGISTER_TYPE(PersistedStateTests::Collector)
REGISTER_TYPE(PersistedStateTests::Fog)
REGISTER_TYPE(PersistedStateTests::Fog::Cloud)
REGISTER_TYPE(PersistedStateTests::FogKeeper)
REGISTER_TYPE(PersistedStateTests::Cloud)

using PersistedState = OfflineGame;

TEST_F(PersistedState, AManagerMirrorsItsModel)
{
    for (const bool followsNotices : {true, false})
    {
        SCOPED_TRACE(followsNotices);
        Cashier& cashier = SceneObject::Create("Cashier").Add<Cashier>();
        cashier.followsNotices = followsNotices;
        EXPECT_EQ(cashier.Gold(), -1);
        Do("SetGoldAction", {{"amount", 5}});
        cashier.Initialize();
        EXPECT_EQ(cashier.Gold(), 5);

        cashier.SetGold(7);
        EXPECT_EQ(cashier.Gold(), 7) << "its own action";
        Do("SetGoldAction", {{"amount", 8}});
        EXPECT_EQ(cashier.Gold(), followsNotices ? 8 : 7) << "somebody else's action";
        using Changes = std::vector<std::pair<int, int>>;
        // Loading 5 in Initialize is not reported as a change. With notices, the steps from 5 to 7
        // and from 7 to 8 are; without them, not even its own action is, though Gold shows 7.
        EXPECT_EQ(cashier.changes, followsNotices ? (Changes{{5, 7}, {7, 8}}) : Changes());
    }
}

TEST_F(PersistedState, AManagerThatNobodyTellsReadsAfterItsOwnActions)
{
    Do("UnlockItemAction", {{"itemID", "Egg"}});
    Collector& collector = SceneObject::Create("Collector").Add<Collector>();
    // Nobody has called Initialize: the first read fetches the state by itself, including what was
    // unlocked before the collector existed.
    EXPECT_THAT(collector.Items(), testing::ElementsAre("Egg"));
    collector.Unlock("Milk");
    EXPECT_THAT(collector.Items(), testing::ElementsAre("Egg", "Milk"));
}

TEST_F(PersistedState, AnObjectFetchesItsPartWhenItMayHaveChanged)
{
    SceneObject& level = SceneObject::Create("Level");
    FogKeeper& keeper = level.Add<FogKeeper>();
    keeper.InitializeLevel("Home");
    Cloud& cloud = SceneObject::Create("Cloud07", &level).Add<Cloud>();
    cloud.keeper = &keeper;
    // The ID is built from the names of the scene objects and the type, so renaming either would
    // cut a cloud off from its stored state.
    EXPECT_EQ(cloud.ID(), "Level/Cloud07/_Cloud");
    EXPECT_FALSE(cloud.InternalState().cleared);

    cloud.Clear();
    EXPECT_TRUE(cloud.InternalState().cleared);
    // The read above has fetched the cleared state; another one must leave the counter where it
    // is.
    const int looks = cloud.looks;
    EXPECT_TRUE(cloud.InternalState().cleared);
    EXPECT_EQ(cloud.looks, looks) << "nothing has changed since";

    Cloud& thin = SceneObject::Create("Cloud08", &level).Add<Cloud>();
    thin.keeper = &keeper;
    thin.beginsCleared = true;
    // Finds no entry, so InitializeState sends the clearing action. The result is ignored here;
    // what counts is that the next read sees it.
    thin.InternalState();
    EXPECT_TRUE(thin.InternalState().cleared) << "its first look has made its state";
    // Replaces the cloud's copy and leaves the keeper alone, which is why UpdateLatestState brings
    // the cleared state back.
    thin.LoadState(std::make_shared<Fog::Cloud>());
    EXPECT_FALSE(thin.InternalState().cleared) << "told by somebody else";
    thin.UpdateLatestState();
    EXPECT_TRUE(thin.InternalState().cleared);

    keeper.InitializeLevel("Expedition1");
    // Clears the cloud in Home while the keeper stands in Expedition1, so the entry must not show
    // up there.
    Do("ClearCloudAction", {{"levelID", "Home"}, {"cloudID", cloud.ID()}});
    EXPECT_EQ(keeper.Find(cloud.ID()), nullptr) << "another level has clouds of its own";
}
