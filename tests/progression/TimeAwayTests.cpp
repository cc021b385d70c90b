/*
 * Time is moved forward and back, by a skip in the running game or across a restart, and the town
 * must end up in a sensible state. The fixture starts everything that has a timer, so each test
 * covers events, contest, market, pets, draws and boosts together. Besides the states, the tests
 * count the actions sent to the data manager and look at the times of the written files. After
 * each jump they wait a few seconds, since the town needs frames to catch up.
 */
#include "LiveTown.h"
#include "items/kinds/Harvestable.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/customers/daily/DailyOrderScript.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "progression/chests/DailyLogInManager.h"
#include "progression/competition/CookingCompetition.h"
#include "progression/competition/CreativeCookingManager.h"
#include "progression/economy/EnergyManager.h"
#include "progression/events/TimedEventManager.h"
#include "progression/gacha/GachaManager.h"
#include "progression/pets/PetManager.h"
#include "progression/pets/PetParams.h"
#include "progression/pets/PetViewModel.h"
#include "progression/stats/PlayerStatsManager.h"
#include "store/market/MarketManager.h"
#include "world/FirstPlaced.h"

namespace
{
/// Everything that has a timer is unlocked and running.
class TimeAway : public LiveTown
{
protected:
    // The gift of the first pet, the cat, is taken and the dog's is left, so there is one pet with
    // a running timer and one with a gift ready. Celebrate comes last to close what the unlocking
    // and the gifts have opened.
    TimeAway()
    {
        AppInterface::MarketManager->Unlock();
        AppInterface::TimedEventManager->Unlock();
        AppInterface::CreativeCookingManager->SetIsUnlocked(true);
        AppInterface::PlayerStatsManager->ActivateSpeedBoost();
        AppInterface::GachaManager->ConsumeFreeGachaPull("banner_pets_gold");
        for (const char* pet : {"Cat", "Dog"})
            Pets().AddPet(*Kind(pet).Find<PetParams>());
        Pets().CollectPetDrops(Pets().Pets().front()->InstanceID(), {}); // the dog's gift waits
        Celebrate();
    }

    static Managers::PetManager& Pets() { return *AppInterface::PetManager; }

    // Counts the actions done while the given function runs, and no others: the counter is
    // attached just before the call and kept in a local.
    int ActionsDuring(const std::function<void()>& time)
    {
        int actions = 0;
        const auto counting = AppInterface::DataManager->ActionDone.Add([&] { ++actions; });
        time();
        return actions;
    }

    // The write time of each file under the save folder, by path. Comparing two such maps shows
    // new, removed and rewritten files alike.
    std::map<std::string, std::int64_t> LastWrites() const
    {
        std::map<std::string, std::int64_t> times;
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder))
            times[file.path()] = file.last_write_time().time_since_epoch().count();
        return times;
    }
};
}

TEST_F(TimeAway, AnIdleTownSendsNoActionAndWritesNoFile)
{
    Pass(TimeSpan::FromHours(3)); // hens and beds are full
    game->Wait(70);               // for every save that is still to come
    const auto before = LastWrites();
    // 70 seconds, so that something done once a minute would be caught.
    EXPECT_EQ(ActionsDuring([&] { game->Wait(70); }), 0);
    EXPECT_EQ(LastWrites(), before);
}

TEST_F(TimeAway, AClockThatWasAheadAtOneStartShutsNothing)
{
    const TimeSpan year = TimeSpan::FromHours(365 * 24);
    const TimeSpan day = TimeSpan::FromHours(24);
    GameLevel::Current->Ground->AddItem(Kind("Stall").uniqueId, glm::ivec2(24, 23));
    // From here the clock is a year ahead. Each timer started below gets its times from that year,
    // and the second restart takes the year away again.
    game->Restart(year);
    game->Wait(3);
    ApplianceScript& skillet =
        *GameLevel::Current->Ground->AddItem(Kind("Skillet").uniqueId, std::nullopt)->Find<ApplianceScript>();
    const ApplianceScript::Recipe soup = skillet.RecipeInfos().front();
    // Stores just what one soup needs, so that the cooking can start.
    for (const auto& [ingredient, count] : RecipeInfoExt::IngredientQuantities(soup))
        AppInterface::StoredItemManager->AddItemID(ingredient->uniqueId, count);
    skillet.TryToCraft(soup);
    ASSERT_TRUE(skillet.IsCooking());
    FirstPlaced<Harvestable>(Kind("Nest"), false)->TryToCollect();
    Pets().CollectPetDrops(Pets().Pets().back()->InstanceID(), {});
    AppInterface::DailyLogInManager->CollectDayReward();
    AppInterface::GachaManager->ConsumeFreeGachaPull("banner_pets_gold");
    game->Restart(TimeSpan{-year.ticks});
    game->Wait(3);

    // Each timer may last no longer than its usual span; one still counting to the wrong year
    // would show about 365 days. The skillet and the nest are looked up again in the restarted
    // town.
    EXPECT_LE(FirstPlaced<ApplianceScript>(Kind("Skillet"), false)->TimeRemaining(), TimeSpan::FromHours(1));
    EXPECT_LE(FirstPlaced<Harvestable>(Kind("Nest"), false)->TimeRemaining(), day);
    // Setting the clock back gives nothing back either: the free pull and the day's chest stay
    // used.
    EXPECT_EQ(AppInterface::GachaManager->GetFreePullsRemaining("banner_pets_gold"), 0);
    EXPECT_LE(AppInterface::MarketManager->TimeUntilRefresh(), day);
    EXPECT_FALSE(AppInterface::DailyLogInManager->ReadyToCollect()) << "that day has had its chest";
    EXPECT_LE(FirstPlaced<DailyOrderScript>(Kind("Stall"), false)->NextResetUTC(), GameTime::Now() + day);
    const Managers::CreativeCookingManager& contest = *AppInterface::CreativeCookingManager;
    EXPECT_LE(contest.CurrentTimeRemaining(), contest.CurrentCompetition()->Duration());
    EXPECT_TRUE(contest.CurrentCompetitionDishes().front()->IsUnlocked());
    EXPECT_LE(AppInterface::TimedEventManager->CurrentEventStartTime(), GameTime::Now());
    // One day later all of them run as usual, so none is stuck until the wrong year comes round.
    Pass(day + TimeSpan::FromMinutes(1));
    EXPECT_TRUE(AppInterface::DailyLogInManager->ReadyToCollect());
    EXPECT_TRUE(AppInterface::GachaManager->IsFreePullAvailable("banner_pets_gold"));
    EXPECT_TRUE(Pets().Pets().back()->HasDropsAvailable());
}

TEST_F(TimeAway, AClockThatIsWrongForAMomentTakesNothingAndGivesNothing)
{
    MarketManager& market = *AppInterface::MarketManager;
    Managers::TimedEventManager& events = *AppInterface::TimedEventManager;
    Managers::CreativeCookingManager& contest = *AppInterface::CreativeCookingManager;
    // Points and VIP give the event and the contest something to lose when the clock jumps.
    events.AddPoints(10, nullptr, {}, TimedEvent::EventType::Debug);
    events.PurchasedVIP();
    contest.DEBUG_AddPoints(60);
    // Names, points and start time in one text, so that a single comparison shows whether an event
    // or contest was replaced or restarted.
    const auto running = [&]
    {
        return fmt::format("{} {} {}, {} {} {}", events.CurrentEvent()->Name(), events.CurrentEventPoints(),
                           events.HasPurchasedVIP(), contest.CurrentCompetition()->Name(),
                           contest.CurrentCompetitionPoints(), contest.CurrentCompetitionStartTime().ToEpoch());
    };
    const std::string before = running();
    const int gold = Gold(), gems = Gems();
    // Each round jumps away, looks, and jumps back by the same span, so the rounds don't add up.
    // The third goes back about twenty years.
    for (const int days : {-1, -365, -20 * 365, 5, 365})
    {
        SCOPED_TRACE(days);
        AvailableItemInfo gift{"Energy", "DailyEnergy"};
        market.UpdateOffer(gift);
        market.PurchaseItem(gift, {}, true);
        Pass(TimeSpan::FromHours(days * 24));
        game->Wait(2);
        // The first two seconds are for settling. Actions after that would mean that the town
        // keeps correcting itself for as long as the clock is wrong.
        EXPECT_EQ(ActionsDuring([&] { game->Wait(2); }), 0);
        market.UpdateOffer(gift);
        // The daily gift was taken just before the jump. A later day offers one again; an earlier
        // day must not.
        EXPECT_EQ(gift.amountRemaining, days > 0);
        EXPECT_LE(AppInterface::PlayerStatsManager->SpeedBoostTimeRemaining(), TimeSpan::FromHours(24));
        Pass(TimeSpan::FromHours(-days * 24));
        game->Wait(2);
        EXPECT_EQ(running(), before);
        Celebrate();
    }
    // Five rounds give each prize five chances to be paid again, yet the sum stays at 140 gold and
    // 4 gems.
    EXPECT_EQ(std::pair(Gold(), Gems()), std::pair(gold + 40 + 100, gems + 4)) << "each prize is paid once";
}

TEST_F(TimeAway, TheDailyChestFillsMeanwhileAndKeepsItsDay)
{
    EXPECT_TRUE(AppInterface::DailyLogInManager->ReadyToCollect()) << "the first one waits";
    AppInterface::DailyLogInManager->CollectDayReward();
    // The hours are steps, each from the clock before: they lead to -1, -1, 18, 20 and 120 hours
    // after the taking. The chest is thus not ready at 18 but is at 20, and the days passed by
    // don't count as collected.
    for (const auto& [hours, isReady] : {std::pair(-1, false), {0, false}, {19, false}, {2, true}, {100, true}})
    {
        SCOPED_TRACE(hours);
        game->Restart(TimeSpan::FromHours(hours));
        game->Wait(3);
        EXPECT_EQ(AppInterface::DailyLogInManager->ReadyToCollect(), isReady);
        EXPECT_EQ(AppInterface::DailyLogInManager->DailyLogInsCollected(), 1);
    }
}

TEST_F(TimeAway, AYearIsCaughtUpWithInAFewActions)
{
    const Logged errors(LogLevel::Error);
    EnergyManager& energy = *AppInterface::EnergyManager;
    // Energy starts from zero, so the full bar below shows that the year was counted, and also
    // that it stopped at the maximum.
    energy.ConsumeEnergy(energy.CurrentEnergy());
    const int gold = Gold(), gems = Gems();

    // The limit is far below 365, so the days can't be played through one by one. The next check
    // shows that nothing is left to do afterwards.
    const int actions = ActionsDuring(
        [&]
        {
            game->Skip(TimeSpan::FromHours(365 * 24));
            game->Wait(3);
        });
    EXPECT_LE(actions, 25); // half of them lay the table for the competition
    EXPECT_EQ(ActionsDuring([&] { game->Wait(5); }), 0);

    EXPECT_EQ(energy.CurrentEnergy(), energy.ActualMaxEnergy());
    EXPECT_FALSE(AppInterface::PlayerStatsManager->SpeedBoostActive());
    EXPECT_LE(AppInterface::TimedEventManager->CurrentEventStartTime(), GameTime::Now());
    EXPECT_GT(AppInterface::TimedEventManager->CurrentEventEndTime(), GameTime::Now());
    EXPECT_GT(AppInterface::CreativeCookingManager->CurrentTimeRemaining(), TimeSpan());
    // A year brings back the one free pull used in the fixture, not one for each day.
    EXPECT_EQ(AppInterface::GachaManager->GetFreePullsRemaining("banner_pets_gold"), 1);
    EXPECT_TRUE(Pets().Pets().front()->HasDropsAvailable());
    // Time alone neither pays nor costs: the cat's gift waits to be taken, and gold and gems are
    // unchanged.
    EXPECT_EQ(std::pair(Gold(), Gems()), std::pair(gold, gems));
    EXPECT_EQ(errors.Text(), "");
}
