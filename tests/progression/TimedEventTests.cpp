/*
 * Plays timed events in a live town: how acts turn into points, how one event gives way to the
 * next, and how stage prizes, leaderboard places and pack offers reach the player. Two plain tests
 * come first, for the points table and for a leaderboard with made-up rivals. The others share a
 * fixture that unlocks the events, moves the clock to a named event, earns points by playing or
 * directly, and then reads the manager, the saved state or the open windows. The manager shows the
 * event that fits the clock, while the saved state waits for an action to catch up, so some tests
 * compare the two.
 */
#include "LiveTown.h"
#include "engine/content/Content.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "items/rewards/DooberManager.h"
#include "kitchen/customers/NPCTrader.h"
#include "progression/ProgressionWindows.h"
#include "progression/events/ActiveEventTierInfo.h"
#include "progression/events/ScoreboardViewModel.h"
#include "progression/events/TimedEventManager.h"
#include "quests/conditions/TutorialCondition.h"
#include "store/packs/ValuePackManager.h"
#include "ui/binding/GenericView.h"
#include "ui/binding/ProgressBar.h"

namespace
{
class TimedEvents : public LiveTown
{
protected:
    TimedEvents() { Events().Unlock(); }

    static Managers::TimedEventManager& Events() { return *AppInterface::TimedEventManager; }
    // Adds points straight to the event, without a merge, trade or payment, so a test can reach a
    // stage without depending on how an act is scored.
    static void Earn(int points) { Events().AddPoints(points, nullptr, {}, TimedEvent::EventType::Debug); }
    // Returns a copy, so a state taken before the clock moves can still be compared with a later
    // one.
    static TimedEventState Stored() { return *AppInterface::DataManager->GetModel<TimedEventState>("TimedEvent"); }

    // Walks from event end to event end until the named one is on. It passes at least one end, so
    // naming the event that is already running leads to its next run, a full round later, with
    // fresh points.
    void PassToStartOf(const std::string& name)
    {
        do
            PassUntil(Events().CurrentEventEndTime());
        while (Events().CurrentEvent()->Name() != name);
        Celebrate(); // what the last one still owed
    }

    // Announces a merge of two without touching the board. Whoever listens to the event hears it,
    // but no item appears or goes.
    static void Merge() { BaseItemScript::ItemsMerged.Raise(Kind("TomatoSprout"), Kind("Tomato"), 2, {}); }
};
}

TEST(TimedEventPoints, AreRoundedOrTakenFromTheTable)
{
    // Without a table the raw value is rounded, a half going to the even number: 2.5 gives 2 and
    // 3.5 gives 4. With one, the first input not below the raw value picks the award, so 5 gives 1
    // while 5.2 moves on to the 10 and gives 7. Zero earns nothing. Beyond the table the last
    // input that has an award counts: 99 gives 7, not the 50 that has no input, and 15 gives 7
    // because the input 20 has no award of its own.
    struct
    {
        std::vector<int> inputs, awards;
        float raw;
        int points;
    } const cases[] = {{{}, {}, 2.5f, 2},           {{}, {}, 3.5f, 4},          {{5, 10}, {1, 7}, 0, 0},
                       {{5, 10}, {1, 7}, 5, 1},     {{5, 10}, {1, 7}, 5.2f, 7}, {{5, 10}, {1, 7, 50}, 99, 7},
                       {{5, 10, 20}, {1, 7}, 15, 7}};
    for (const auto& [inputs, awards, raw, points] : cases)
    {
        TimedEvent event;
        event.useTiers = true;
        event.tierInputs = inputs;
        event.tiersAndPointValues = awards;
        EXPECT_EQ(event.PointsFor(raw), points) << raw;
    }
}

TEST(Leaderboard, RivalsAreTheSameEachTimeAndWinTies)
{
    // Builds a fresh board on each call, so equal arguments must give equal rivals. The player is
    // the only real entry, and a standing reward is set for the places up to 3.
    const auto board = [](int playerScore, float progress, int round)
    {
        ScoreboardData data{"FakeEvent12", {{"local", playerScore}}};
        data.AddFakeData(progress, 50, 100, 1000, round);
        auto shown = std::make_unique<ScoreboardViewModel>(std::vector<EventProgression::StandingReward>{{3, {}}});
        shown->SetData(data, {"a", "b", "c", "d", "e", "f", "g", "h", "i", "j"});
        return shown;
    };
    // The last argument is the step to which scores are rounded: the same rival has 275 in steps
    // of 1 and 300 in steps of 100.
    EXPECT_EQ(board(0, 0.5f, 1)->Entries[24]->Score, 275);
    EXPECT_EQ(board(0, 0.5f, 100)->Entries[24]->Score, 300);
    EXPECT_EQ(board(0, 0.5f, 1)->Entries[48]->UserID, "fake627005430");
    EXPECT_EQ(board(0, 0.5f, 1)->Entries[48]->DisplayName, "c");

    // At progress 0 the rivals have no points, so a player with 0 ties with them all and comes
    // last of 50, while a single point is enough for the first place. At the end the best rival
    // has 1000, and a player with 1000 stands second.
    EXPECT_EQ(board(0, 0, 1)->LocalPlayerPlace(), 50);
    EXPECT_EQ(board(1, 0, 1)->LocalPlayerPlace(), 1);
    EXPECT_EQ(board(1000, 1, 1)->LocalPlayerPlace(), 2);
    // Entries count from 0, so index 2 is the third place, the last with a reward.
    EXPECT_TRUE(board(0, 1, 1)->Entries[2]->HasReward);
    EXPECT_FALSE(board(0, 1, 1)->Entries[3]->HasReward);
}

TEST_F(TimedEvents, NoTwoRivalsShareAName)
{
    Events().RefreshScoreboard();
    std::set<std::string> names;
    // The insertion fails on a name already seen, and the message then tells which one. The 50
    // names include the player's own row.
    for (const auto& entry : Events().ScoreboardViewModel()->Entries)
        EXPECT_TRUE(names.insert(entry->DisplayName).second) << entry->DisplayName;
    EXPECT_EQ(names.size(), 50);
}

TEST_F(TimedEvents, WhatIsShownAfterTimeAwayIsWhatTheScriptStarts)
{
    // Each round goes on from the state the one before has saved. The list holds the very moment
    // of the end, a short delay, and absences long enough to skip whole events.
    for (const int hoursAfterEnd : {0, 1, 72, 96, 7 * 24, 365 * 24})
    {
        SCOPED_TRACE(hoursAfterEnd);
        const TimedEventState before = Stored();
        PassUntil(Events().CurrentEventEndTime() + TimeSpan::FromHours(hoursAfterEnd));
        // Works out from the old state alone what the start action should save for this moment, to
        // be held against what the manager shows and later against what is saved.
        const TimedEventState foreseen = before.RolledOver(GameTime::Now().ToEpoch(), Events().eventOrder);
        EXPECT_EQ(Events().CurrentEventStartTime().ToEpoch(), foreseen.currentEventStartTs);
        EXPECT_EQ(ToJson(Stored()), ToJson(before)) << "showing it needs no action";
        // The start belongs to the event and the end doesn't: at 0 hours after the end the next
        // event must already be showing.
        EXPECT_LE(Events().CurrentEventStartTime(), GameTime::Now());
        EXPECT_GT(Events().CurrentEventEndTime(), GameTime::Now());

        Events().UpdateCurrentEvent();
        EXPECT_EQ(ToJson(Stored()), ToJson(foreseen));
    }
}

TEST_F(TimedEvents, OnlyWhatTheActiveEventAsksForEarnsPoints)
{
    PassToStartOf("ClearTheMarsh");
    Merge();
    game->Play("tap Weeds\nwait 0.2\ntap Weeds\nwait 2.5");  // for 2 energy
    // The sum below follows the acts: 4 for the merge, 2 for the energy spent on the weeds and 8
    // for the area paid with energy. The area paid with gold adds nothing in this event.
    for (const char* cloud : {"MarketCorner", "HerbGarden"}) // for gold, for 8 energy
        game->Play(fmt::format("look {0}\nwait 1\ntap {0}\nwait 1\ntap Buttons/Pay\nwait 3", cloud));
    EXPECT_EQ(Events().CurrentEventPoints(), 4 + 2 + 8); // a merge of two counts, too

    PassToStartOf("RushHour");
    ASSERT_FALSE(NPCTrader::Customers().empty());
    NPCTrader& customer = *NPCTrader::Customers().front();
    customer.SetDesiredItem(Kind("Skewer")); // worth 60 gold
    // The trade is only announced, so no Skewer has to be cooked or handed over. Its 60 gold make
    // 15 points.
    NPCTrader::TradeMade.Raise(customer);
    EXPECT_EQ(Events().CurrentEventPoints(), 15);

    PassToStartOf("MergeMania");
    game->Play("look TomatoSprout\nwait 1\ndrag TomatoSprout TomatoSprout#2\nwait 1");
    EXPECT_EQ(Events().CurrentEventPoints(), 3);
    // Between the inactive time and the end the event is still the current one and keeps its 3
    // points, but a merge no longer adds to them.
    PassUntil(Events().CurrentEventInactiveTime());
    Merge();
    EXPECT_EQ(Events().CurrentEventPoints(), 3);

    PassToStartOf("MergeMania");
    // The skip lands in the next run of the same event, so a matching name isn't enough to tell
    // the runs apart. The merge has to start the new run first and then count for it.
    game->Skip(TimeSpan::FromHours(12 * 24)); // once round, and the merge is the first to notice
    Merge();
    EXPECT_EQ(Events().CurrentEventPoints(), 6);
}

TEST_F(TimedEvents, EachPrizeIsPaidOnceAndThePassMayComeLate)
{
    PassToStartOf("MergeMania");
    const int gold = Gold(), gems = Gems();
    Earn(10);
    // Tries a stage that is reached, its second prize for owners of the pass, a stage not yet
    // reached and one that doesn't exist. Before the pass is bought only the first of them pays.
    const auto claimAll = [&]
    {
        for (const auto& [tier, vip] : {std::pair(0, false), {0, true}, {1, false}, {99, false}})
            Events().ClaimReward(tier, vip);
        Celebrate();
    };
    claimAll();
    EXPECT_EQ(Gold(), gold + 40);
    EXPECT_EQ(Gems(), gems);
    EXPECT_FALSE(Events().HasUnclaimedRewards());

    // Grants just the price of the pass. Buying it uses these gems up, so the 4 gems more at the
    // end come from the prize alone.
    Purchasing::Reward{.gemsAmount = Events().CurrentEvent()->vipCost.currencyCost}.GrantContents({}, false, false);
    ShowTimedEventWindow();
    game->Play("wait 0.4\ntap Offer/Buy\nwait 0.4\ntap Pay\nwait 0.4");
    EXPECT_TRUE(Events().HasUnclaimedRewards());
    claimAll();
    Open();
    // This goes back to before the event's start. The event must stay and its prizes must stay
    // claimed, or they could be taken again.
    game->Skip(-TimeSpan::FromHours(48)); // a clock set back
    claimAll();
    EXPECT_EQ(Events().CurrentEvent()->Name(), "MergeMania");
    EXPECT_EQ(Gold(), gold + 40);
    EXPECT_EQ(Gems(), gems + 4);
}

TEST_F(TimedEvents, OnTheDayOfRestTheTaskAndTheTicketSayWhatIsLeft)
{
    const auto& task =
        Instantiate(*Content::Template("Quests/MarshGames").FindChild("Prize")->Find<TutorialCondition>());
    // Opens the ticket's window from the event's window and returns the text of whichever of the
    // two labels is active, so a wrong or doubled label shows up in the comparison.
    const auto question = [this]
    {
        ShowTimedEventWindow();
        game->Play("wait 1\ntap Ticket/Offer/Buy\nwait 1");
        const SceneObject& window = AppInterface::UIManager->GetMenuWithName("GoldenTicketWindow")->Object();
        std::string shown;
        for (const char* text : {"Frame/Question", "Frame/Rest"})
            if (window.FindChild(text)->IsActive())
                shown += window.FindChild(text)->Find<Label>()->text;
        Gallery::CloseWindows(*game);
        return shown;
    };
    const std::string earn = "Earn points in the games and take a prize.";
    // Just enough for the next stage, so that one prize waits unclaimed.
    Earn(Events().PointsForNextTier());
    EXPECT_EQ(task.NextStep(), earn);
    EXPECT_EQ(question(), "A second prize at every stage of this event.");

    // Ten hours before the end the games are over but the prize can still be claimed, so the task
    // goes on asking for it while the ticket already says that the event is over.
    PassUntil(Events().CurrentEventEndTime() - TimeSpan::FromHours(10));
    EXPECT_EQ(task.NextStep(), earn) << "one can still be taken";
    EXPECT_THAT(question(), testing::StartsWith("This event is over."));
    Events().ClaimReward(0, false);
    Celebrate();
    // The windows and the celebration have used some seconds of the ten hours, which leaves 9h
    // 59m.
    EXPECT_THAT(task.NextStep(), testing::StartsWith("The next games begin in 9h 59m"));
}

TEST_F(TimedEvents, APlaceIsPaidOnceAfterTheActiveDaysAndNeverForNothing)
{
    PassToStartOf("RushHour");
    const int gems = Gems();
    Earn(5000);
    Events().RefreshScoreboard();
    EXPECT_FALSE(Events().CanClaimStandingReward());

    PassUntil(Events().CurrentEventInactiveTime());
    ShowTimedEventWindow();
    game->Play("wait 0.4\ntap LeaderboardTab\nwait 0.2\ntap \"Claim your prize\"");
    // A second claim after the one in the window. The 30 gems must come once.
    Events().ClaimStandingReward();
    Celebrate();
    EXPECT_EQ(Gems(), gems + 30);

    // Four days on, a later event is in its own quiet days. No points were earned in it, so its
    // leaderboard owes nothing.
    Pass(TimeSpan::FromHours(4 * 24));
    EXPECT_FALSE(Events().CurrentEventIsActive());
    EXPECT_FALSE(Events().HasUnclaimedRewards());
}

TEST_F(TimedEvents, WhoIsAwayWhenItEndsFindsThePrizesAtTheNextStart)
{
    PassToStartOf("MergeMania");
    Earn(100);
    const int gold = Gold(), chests = OnBoard("WoodenChest");
    // The first start pays what the ended event still owed. The second, another 14 days later,
    // must find the same gold and chests.
    for (int start = 0; start < 2; ++start)
    {
        game->Restart(TimeSpan::FromHours(14 * 24));
        game->Wait(2);
        Celebrate();
        EXPECT_EQ(Gold(), gold + 40);
        EXPECT_EQ(OnBoard("WoodenChest"), chests + 1);
    }
}

TEST_F(TimedEvents, ThePlayersRowClimbsFromWhereItWasLastSeen)
{
    PassToStartOf("RushHour");
    // After 36 hours the rivals have points too, so the player's 300 lead to a place somewhere up
    // the board.
    Pass(TimeSpan::FromHours(36));
    Earn(300);
    // Finds the row bound to the local player among the live views and takes its position among
    // its siblings as the place, counted from 1. It returns 0 if no such row is shown.
    const auto playersRow = []
    {
        for (const auto* view : AppInterface::UIManager->Object().FindAllBelow<GenericViewBase>(false))
            if (const auto* entry = view->ManualTarget().As<ScoreboardEntryViewModel>(); entry && entry->IsLocalPlayer)
                return view->Object().SiblingIndex() + 1;
        return 0;
    };
    for (const bool isFirstLook : {true, false})
    {
        ShowTimedEventWindow();
        const int place = Events().ScoreboardViewModel()->LocalPlayerPlace();
        game->Play("wait 0.4\ntap LeaderboardTab\nwait 1");
        // On the first look the row starts at the bottom, place 50, and climbs within the next
        // seconds. On the second it stands at its place from the start, as there is nothing new to
        // show.
        EXPECT_EQ(playersRow(), isFirstLook ? 50 : place);
        game->Wait(2.5f);
        EXPECT_EQ(playersRow(), place);
        EXPECT_LT(place, 25);
        Gallery::CloseWindows(*game);
    }
}

TEST_F(TimedEvents, ABoughtPackCountsForTheEventThatIsShown)
{
    PassToStartOf("RushHour");
    const TimedEvent& event = *Events().CurrentEvent();
    AppInterface::ValuePackManager->GrantValuePack(*event.valuePacks[0]);
    // Nothing has been done since the event began, so the purchase itself must bring the saved
    // state up to the shown event.
    EXPECT_EQ(Stored().CurrentEvent(Events().eventOrder), &event);

    PassToStartOf("RushHour");
    EXPECT_NE(AppInterface::ValuePackManager->GetValuePackOfferStart(*event.valuePacks[1]), DateTime());
    Open();
    EXPECT_FALSE(IsOpen("ValuePack"));
    game->Play("tap TomatoSprout\nwait 1");
    EXPECT_FALSE(IsOpen("ValuePack")) << "the next tap is the town's";
    game->Wait(1.5f);
    AppInterface::DooberManager->SpawnGoldDoobers(glm::vec3(22, 0, 22), 0, 30);
    game->Wait(1);
    EXPECT_FALSE(IsOpen("ValuePack")) << "the tip is on its way";
    game->Wait(4);
    EXPECT_TRUE(IsOpen("ValuePack")) << "it is offered in the next run";
    Open();
    game->Play("tap TomatoSprout\nwait 4");
    EXPECT_FALSE(IsOpen("ValuePack")) << "but not in every one";
}

TEST_F(TimedEvents, AnEventThatAnUpdateDroppedGivesWayToAnother)
{
    PassToStartOf("ClearTheMarsh");
    Earn(50);
    // Takes the running event out of the list, which works because ClearTheMarsh is the last in
    // the order. The 50 points must not pass to the event that takes over, and the ladder must be
    // built anew from that event's stages.
    Events().eventOrder.pop_back();
    game->Wait(0.1f);
    ASSERT_TRUE(Events().CurrentEvent());
    EXPECT_EQ(Events().CurrentEventPoints(), 0);
    EXPECT_EQ(Events().CurrentEventTiers()[0]->Stage.normalReward.DisplayName(),
              Events().CurrentEvent()->progression->stages[0].normalReward.DisplayName());
}

TEST_F(TimedEvents, AnEventThatStartedElsewhereBringsItsOwnLadderAndPoints)
{
    PassToStartOf("MergeMania");
    Earn(10);
    Json events = Json::array();
    for (const auto& event : Events().eventOrder)
        events.push_back(event->ToDict());
    // Runs the start action directly with the end of the current event as its time, while the
    // clock still stands in MergeMania. The manager has to follow the saved state: new stages,
    // none of the 10 points, and nothing for a merge, which RushHour doesn't count.
    AppInterface::DataManager->DoAction("StartTimedEventAction",
                                        {{"currentTs", Stored().currentEventEndTs},
                                         {"epoch", TimedEventState::EventEpochGameTime.ToEpoch()},
                                         {"events", events}});
    ASSERT_EQ(Events().CurrentEvent()->Name(), "RushHour");
    EXPECT_EQ(Events().CurrentEventTiers().back()->Stage.requiredPoints,
              Events().CurrentEvent()->progression->stages.back().requiredPoints);
    Merge();
    EXPECT_EQ(Events().CurrentEventPoints(), 0);
}

TEST_F(TimedEvents, TheLadderOpensAtTheFirstPrizeThatWaits)
{
    PassToStartOf("MergeMania");
    const auto opensAt = [&]
    {
        const DefaultMenu& window = *ShowTimedEventWindow();
        game->Wait(0.5f);
        const float place = window.Object().FindChild("Frame/Prizes/View")->Find<ScrollView>()->NormalizedPosition().x;
        Gallery::CloseWindows(*game);
        return place;
    };
    // Reaches the first four stages at once. With nothing claimed the ladder opens at its left
    // end, position 0, and after three claims at the fourth prize.
    Earn(Events().CurrentEventTiers()[3]->Stage.requiredPoints);
    EXPECT_NEAR(opensAt(), 0, 0.01f);
    for (int tier = 0; tier < 3; ++tier)
        Events().ClaimReward(tier, false);
    Celebrate();
    EXPECT_GT(opensAt(), 0.1f) << "the prizes of a pass that isn't bought don't wait";
    // With the pass the second prizes of the reached stages wait as well, from the first stage on,
    // so the ladder opens at its left end again.
    Events().PurchasedVIP();
    EXPECT_NEAR(opensAt(), 0, 0.01f);
}

TEST_F(TimedEvents, ANewEventsBarNeverDrains)
{
    // Reads the bar shortly after opening and again once its animation has had time to end.
    const auto openWith = [&](int points)
    {
        Earn(points);
        const DefaultMenu& window = *ShowTimedEventWindow();
        const auto& bar = *window.Object().FindChild("Frame/Prizes/View/Content/Track")->Find<ProgressBar>();
        game->Wait(0.3f);
        const float atFirst = bar.FillAmount();
        game->Wait(4);
        const float atLast = bar.FillAmount();
        Gallery::CloseWindows(*game);
        return std::pair(atFirst, atLast);
    };
    PassToStartOf("MergeMania");
    EXPECT_GT(openWith(100).second, 0.3f);
    PassToStartOf("RushHour");
    // The bar was well filled in the event before. An animation from that old value would show
    // here as a first reading above 0.
    EXPECT_EQ(openWith(0), std::pair(0.f, 0.f));
    const auto [atFirst, atLast] = openWith(30);
    EXPECT_LT(atFirst, atLast);
}
