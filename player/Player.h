#pragma once

#include "Mouse.h"
#include "Supplies.h"
#include "engine/core/DateTime.h"
#include "engine/core/Ref.h"
#include "store/StoreCost.h"

#include <map>
#include <optional>

class Consumable;
class SceneManifestEntry;
class TapToClear;
class TutorialCondition;
namespace Quests
{
class Quest;
}

/// Somebody who plays the story with the mouse, knowing only what the game shows: hands, quest steps, prices, wishes
/// and where things come from. They spend no gems and no money, and watch no video.
///
/// What they make of windows and hands is in PlayerGuided.cpp, of a quest's steps in PlayerTasks.cpp, of prices in
/// PlayerMeans.cpp, and what they do meanwhile in PlayerChores.cpp. Each function there makes a move or a few, and is
/// false when it had none to make.
class Player
{
public:
    struct Chapter
    {
        const char* name;
        const char* lastQuest;
    };
    static constexpr const char* feast = "TheFeast";
    static constexpr Chapter chapters[] = {{"The first soup", "TutorialManager"},
                                           {"Market street", "RoadToTheCove"},
                                           {"Crab Cove", "ChipsForEbb"},
                                           {"The oven", "APrettyStreet"},
                                           {"The feast", feast},
                                           {"The days after", "TheLastFog"}};

    explicit Player(DrivenGame& game) : mouse(game), _game(game) {}
    virtual ~Player() = default;

    /// From wherever the town is, until this quest is collected. Throws, and says where, when the story doesn't go on.
    void PlayThrough(const std::string& quest);
    /// A short look each day, in place of long evenings.
    void LookInDaily() { _bedtime = _secondsOfAnEvening = 20 * 60; }
    /// The next thing. False when there is nothing to do but wait.
    bool Move();
    /// Only what a dialog, a window or a hand asks for.
    bool FollowTheGame();
    /// False when one stays.
    bool LeaveAllWindows();
    void QuitAndReturn(TimeSpan away = {});
    /// The level, the window and the step of each quest.
    static std::string Whereabouts();

    Mouse mouse;
    // With nothing at all to do. They are no part of the mouse's seconds.
    double secondsWaited = 0, longestWait = 0;
    /// Played or waited, while a task cost more than they had.
    std::map<Purchasing::CostType, double> secondsShortOf;
    int nights = 0;
    /// What they have done beside the story, and seen to work: "draw on day 20455".
    std::set<std::string> deeds;

protected:
    /// What somebody of another temper does before they care for the quests. False when nothing tempts them.
    virtual bool Whim() { return false; }
    bool Travel(const SceneManifestEntry* level); // none: home
    bool Pay(const TapToClear& cloud);
    bool CatchKite();
    bool OpenMarket(const std::string& tab);

private:
    double _secondsOfAnEvening = 45 * 60;

    double SecondsAtTheScreen() const { return mouse.SecondsPlayed() + secondsWaited; }
    void TakeTurn();
    void Wait();
    void CallItADaySoon();
    void Sleep();
    void Did(const std::string& deed);
    /// True once in so many minutes.
    bool IsTimeFor(const std::string& errand, double minutes);

    bool ReadDialog();
    bool AnswerWindow();
    bool FollowPointer();
    bool FollowHand();
    bool IsStillNew(Referable& hint);

    bool WorkOn(Quests::Quest& quest);
    bool AskTheWay(const Quests::Quest& quest);
    bool ClearAway(const Consumable& obstacle);
    bool ClearFog(TutorialCondition& task);
    bool Repair(TutorialCondition& task);
    bool Trade(TutorialCondition& task);
    bool OpenWindow(const Quests::Quest& quest, TutorialCondition& task);
    bool Improve(TutorialCondition& task);
    bool Decorate(TutorialCondition& task);
    bool Compete();

    bool Obtain(const Purchasing::StoreCost& price);
    bool Buy(const std::string& pack);
    bool BuyEnergy();
    bool Shop();
    bool VisitMarket();

    bool TakeWhatIsReady();
    bool KeepBusy();
    bool TakeDishes();
    bool Serve();
    bool MayGive(const BaseItemScript& dish);
    void KeepWhatIsPromised(const BaseItemScript& dish);
    bool CookForGuests();
    bool FillDailyOrders();
    bool TakeDailyChest();
    bool OpenChests();
    bool ClaimDiscoveries();
    bool ClaimEventPrizes();
    bool FeedPet();
    bool DrawForFree();
    bool Explore();
    bool MergeLeftovers(bool ingredients);
    bool ClearObstacles();
    bool Harvest();
    bool Tidy();

    DrivenGame& _game;
    Supplies _supplies{mouse};
    std::optional<Purchasing::StoreCost> _fetching; // from home, for a task elsewhere
    std::set<std::string> _readTasks;
    std::map<std::string, DateTime> _errands;
    std::vector<std::pair<Ref<Referable>, int>> _followedHints;
    double _waitingFor = 0;
    double _bedtime = _secondsOfAnEvening; // at the screen
    int _unguidedFor = 0;                  // seconds of the tutorial
    int _puzzledFor = 0;                   // looks at a window without a button
};
