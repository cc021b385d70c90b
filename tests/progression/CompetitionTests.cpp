/*
 * Tests the cooking competitions on two levels: scoring rules and the configuration check run on
 * hand-made data, while the other tests run in a live town through the Competitions fixture. The
 * fixture unlocks the feature and walks the usual path: store items, pick one for each place of
 * the dish, cook, let time pass, collect. Its tests share the one manager in AppInterface, so what
 * a call leaves selected or cooking is the start of the next. Time moves by the test clock (Pass,
 * PassUntil) or by game frames (game->Wait, game->Play).
 */
#include "LiveTown.h"
#include "hud/overlays/UIScript.h"
#include "progression/ProgressionWindows.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/competition/ActiveCompetitionIngredientInfo.h"
#include "progression/competition/ActiveCompetitionPrizeTierInfo.h"
#include "progression/competition/CookingCompetition.h"
#include "progression/competition/CreativeCookingManager.h"

using namespace CreativeCooking;

namespace
{
class Competitions : public LiveTown
{
protected:
    Competitions() { Contest().SetIsUnlocked(true); }

    static Managers::CreativeCookingManager& Contest() { return *AppInterface::CreativeCookingManager; }
    // Looked up anew on each call, so once a competition has ended this is the first dish of the
    // one that followed.
    static ActiveCompetitionDishInfo& Broth() { return *Contest().CurrentCompetitionDishes().front(); }
    static void Store(const std::string& name, int count)
    {
        AppInterface::StoredItemManager->AddItemID(Kind(name).uniqueId, count);
    }

    // Fills the places of the first dish in order: ingredient i goes into category i, so the list
    // may be shorter than the categories but not longer. An empty list just selects the dish.
    static void Pick(const std::vector<std::string>& ingredients)
    {
        Contest().SelectDish(Contest().CurrentCompetitionDishes().front());
        for (std::size_t i = 0; i < ingredients.size(); ++i)
        {
            // The category has to be chosen first, because SelectIngredient is told the item but
            // not the place.
            Contest().SelectCategory(Contest().SelectedDishIngredientCategories()[i]);
            Contest().SelectIngredient(Kind(ingredients[i]));
        }
    }

    // One full round for the first dish. The items go into the pantry before cooking, since
    // CookDish refuses a pot that the pantry can't fill. Passing exactly the total cooking time is
    // enough to make the dish collectable.
    void CookAndServe(const std::vector<std::string>& ingredients)
    {
        for (const std::string& name : ingredients)
            Store(name, 1);
        Pick(ingredients);
        Contest().CookDish(Broth());
        Pass(Broth().TotalCookTime());
        Contest().CollectDish(Broth());
        Gallery::CloseWindows(*game);
    }
};

// Joins the score lines in their order and ends with the total, e.g. "Completed Dish +10; Too
// sweet -20%; 8", so one comparison covers wording, order and sum.
std::string Verdict(const DishScore& score)
{
    std::string lines;
    for (const auto& [description, points] : score.descriptions)
        lines += fmt::format("{} {}; ", description, points);
    return lines + std::to_string(score.total);
}
}

// Additions come before the flavour's factor: 100 for the dish, 0 + 10 + 25 for stars 1, 2 and 3,
// and 30 for the combo make 165. Times 1.5 that is 247.5, and the fraction is dropped to give 247.
TEST(DishScore, AddsStarsAndCombosAndThenMultiplies)
{
    std::array<BaseItemScript, 3> items;
    Ingredients used;
    for (BaseItemScript& item : items)
    {
        used.emplace_back(&item);
        // The size has just grown, so the items get ids and stars 1, 2 and 3.
        item.uniqueId = item.starRating = int(used.size());
    }
    items[0].flavors = {FlavorType::Sweet};
    items[0].flavorPoints = {4};
    CookingCombo pair;
    pair.comboName = "Pair";
    pair.ingredients = {used[0], used[1]};
    pair.minIngredientsRequired = 2;
    pair.globalBonusPoints = 30;
    CompetitionDish dish;
    dish.basePoints = 100;
    dish.targetFlavor = FlavorType::Sweet;
    dish.targetFlavorLevel = FlavorLevel::Moderately;
    // The first list holds the highest net flavour of each level, the second the factor for each
    // step of distance from the wish. Four sweet points are above 2 and not above 5, so they count
    // as Moderately, which is the wish: distance 0, factor 1.5.
    dish.points = {{{FlavorLevel::Neutral, 0}, {FlavorLevel::Slightly, 2}, {FlavorLevel::Moderately, 5}}, {{0, 1.5f}}};
    const DishScoring rules{{&pair}, {1, 2, 3}, {0, 10, 25}};

    EXPECT_EQ(Verdict(rules.TotalPointsForDishWithIngredients(dish, used)),
              "Completed Dish +100; Ingredient bonuses +35; Average ingredient star value 2.0; Combo bonus (Pair) +30; "
              "Perfect flavor! +50%; 247");
    // The combo needs two different members, and the same item twice gives one. Its sweetness adds
    // up to 8, past the last bucket at 5, so no flavour line or factor appears. A star bonus of 0
    // gets no line either.
    EXPECT_EQ(Verdict(rules.TotalPointsForDishWithIngredients(dish, {used[0], used[0]})), "Completed Dish +100; 100")
        << "one item twice is no combo, and a flavour beyond all buckets isn't judged";
}

// Savory points count against sweet ones, and the level is read from the size of the difference.
// Sweet 5 and savory 1 leave 4, which is moderately sweet and one step above Slightly: 10 * 0.8 =
// 8. Savory 3 alone is moderately savory, two steps from Neutral: 10 * 0.7 = 7.
TEST(DishScore, TheFlavourIsJudgedByItsDistanceFromTheWish)
{
    // The fourth row lies further from the wish than the factors reach, on the other side of
    // neutral, and still gets the factor for distance 2. The last row wishes for a level without a
    // bucket and must give a verdict all the same.
    struct
    {
        int sweet, savory;
        FlavorLevel wish;
        const char *verdict, *hint;
    } const cases[] = {
        {2, 0, FlavorLevel::Slightly, "Perfect flavor! +0%; 10", "This dish is slightly sweet"},
        {5, 1, FlavorLevel::Slightly, "Too sweet -20%; 8", "This dish is moderately sweet"},
        {0, 3, FlavorLevel::Neutral, "Not sweet enough -30%; 7", "This dish is moderately savory"},
        {0, 3, FlavorLevel::Moderately, "Not sweet enough -30%; 7", "This dish is moderately savory"},
        {1, 1, FlavorLevel::Very, "Too sweet -20%; 8", "This dish is neutral"}, // no bucket has the wish
    };
    for (const auto& [sweet, savory, wish, verdict, hint] : cases)
    {
        BaseItemScript item;
        item.flavors = {FlavorType::Sweet, FlavorType::Savory};
        item.flavorPoints = {sweet, savory};
        CompetitionDish dish;
        dish.basePoints = 10;
        dish.targetFlavor = FlavorType::Sweet;
        dish.targetFlavorLevel = wish;
        dish.usesFlavorScale = true;
        dish.points = {{{FlavorLevel::Neutral, 0}, {FlavorLevel::Slightly, 2}, {FlavorLevel::Moderately, 5}},
                       {{0, 1}, {1, 0.8f}, {2, 0.7f}}};
        // A default DishScoring has no combos and no star bonuses, which leaves the base points
        // and the flavour.
        EXPECT_EQ(Verdict(DishScoring().TotalPointsForDishWithIngredients(dish, {&item})),
                  std::string("Completed Dish +10; ") + verdict);
        EXPECT_EQ(dish.HintForNetFlavorPoints(dish.NetFlavorPoints({&item})), hint);
    }
}

// The rows run one after another in the same town, each starting from the state the row before has
// left. MarshBake starts at hour 72 and again at 216, so the rotation repeats every 144 hours.
TEST_F(Competitions, DishesOpenDayByDayAndTimeAwaySkipsWholeCompetitions)
{
    const DateTime start = Contest().CurrentCompetitionStartTime();
    // After a year the start is hour 8712, which is 72 + 60 * 144, and the 48 hours since then
    // have opened the third dish. Setting the clock back to 0 doesn't bring SoupDays back:
    // MarshBake stays and starts again from the new time.
    struct
    {
        int hours;
        const char* competition;
        int startedAtHour, lastOpenDish;
    } const cases[] = {{23, "SoupDays", 0, 0},
                       {24, "SoupDays", 0, 1},
                       {72, "MarshBake", 72, 0},
                       {252, "MarshBake", 216, 1},
                       {365 * 24, "MarshBake", 363 * 24, 2},
                       {0, "MarshBake", 0, 0}}; // the clock was ahead
    for (const auto& [hours, competition, startedAtHour, lastOpenDish] : cases)
    {
        SCOPED_TRACE(hours);
        PassUntil(start + TimeSpan::FromHours(hours));
        EXPECT_EQ(Contest().CurrentCompetition()->Name(), competition);
        EXPECT_EQ(Contest().CurrentCompetitionStartTime(), start + TimeSpan::FromHours(startedAtHour));
        EXPECT_EQ(Contest().CurrentDishIndexUnlocked(), lastOpenDish);
    }
}

// Goes through the windows as a player would, by the texts on their buttons. The waits leave time
// for windows to open and close, so a changed animation or wording can break the script.
TEST_F(Competitions, APlayerCooksFinishesEarlyServesAndClaims)
{
    const Logged errors(LogLevel::Error);
    Store("Tomato", 1);
    Store("Potato", 1);
    BaseItemScript& tent = *GameLevel::Current->Ground->GetItemsWithId(Kind("CompetitionTent").uniqueId, false).front();
    tent.UI()->TapAction();
    game->Play(R"(wait 0.5
        tap "Got it!"
        wait 0.3
        tap "Take part"
        wait 0.5
        tap "Got it!"
        wait 0.3
        tap Vegetable
        wait 0.1
        tap Tomato
        wait 0.1
        tap Base
        wait 0.1
        tap Potato
        wait 0.1)");
    EXPECT_TRUE(tent.UI()->CostUIInstance()) << "an untried dish calls";
    game->Play("tap \"Cook it!\"\nwait 0.2");
    EXPECT_EQ(InPantry("Tomato"), 0);
    EXPECT_TRUE(tent.UI()->ProgressTimerUIInstance());

    // The dish is finished for a payment instead of by waiting, then served and judged.
    game->Play("tap \"Finish now\"\nwait 0.4\ntap Pay\nwait 0.4\ntap \"Serve it!\"\nwait 4\ntap Lovely!\nwait 0.3");
    EXPECT_EQ(Contest().CurrentCompetitionPoints(), 127);
    EXPECT_FALSE(tent.UI()->ProgressTimerUIInstance());

    // Read after the payment, so that the prize is the one thing that changes the gold below.
    const int gold = Gold();
    game->Play("tap Claim");
    Celebrate();
    EXPECT_EQ(errors.Text(), "");
    // After a restart the first prize has to be remembered as claimed: claiming it again pays
    // nothing. The second can't be claimed with 127 points, so the gold rises by 100 in all.
    Open();
    Contest().ClaimReward(0);
    Contest().ClaimReward(1);
    Celebrate();
    EXPECT_EQ(Gold(), gold + 100);
    EXPECT_FALSE(Contest().IsRewardClaimed(1));
}

// The first pot scores 210 and the second 48. The points of the competition keep the better one,
// while both attempts are recorded, the newest in front.
TEST_F(Competitions, TheBestScoreStaysAndAnEmptyPotIsNotJudged)
{
    CookAndServe({"Tomato", "Corn", "Bread"});
    CookAndServe({"Carrot", "Milk"});
    // Nothing is in the pot now. If this call were judged, a third attempt would appear.
    Contest().CollectDish(Broth());
    EXPECT_EQ(Contest().CurrentCompetitionPoints(), 210);
    ASSERT_EQ(Broth().State().previousAttempts.size(), 2u);
    EXPECT_EQ(Broth().State().previousAttempts.front().totalPoints, 48);
}

// The dish is cooked but not collected before the competition ends. Moving on to the next
// competition must still judge it and hand out the 100 gold.
TEST_F(Competitions, ADishThatNobodyCameForWinsItsPrizesAllTheSame)
{
    for (const char* name : {"Tomato", "Corn", "Bread"})
        Store(name, 1);
    Pick({"Tomato", "Corn", "Bread"});
    Contest().CookDish(Broth());
    const int gold = Gold();
    PassUntil(Contest().CurrentCompetitionEndTime() + TimeSpan::FromHours(1));
    Celebrate();
    EXPECT_EQ(Contest().CurrentCompetition()->Name(), "MarshBake");
    EXPECT_EQ(Gold(), gold + 100);
}

// A picked item is reserved for its place. With the one Corn in the first place, the list for the
// second shows Corn:0, while both Potatoes are free. What is owned comes first in the list.
TEST_F(Competitions, OneStoredItemFillsOnePlace)
{
    Store("Corn", 1);
    Store("Potato", 2);
    Pick({"Corn"});
    Contest().SelectCategory(Contest().SelectedDishIngredientCategories()[1]);
    std::string list;
    for (const auto& entry : Contest().SelectedCategoryIngredients())
        list += fmt::format("{}:{} ", entry->Ingredient->Name(), entry->QuantityOwned);
    EXPECT_EQ(list, "Potato:2 Corn:0 Egg:0 Flour:0 Milk:0 ");

    // The first pot needs two Corn where one is stored, and the second leaves a required place
    // empty. The second also shows that the Corn picked before doesn't linger in the other place,
    // since Potato with Corn could be cooked.
    for (const std::vector<std::string>& picks : {std::vector<std::string>{"Corn", "Corn"}, {"Potato"}})
    {
        Pick(picks);
        Contest().CookDish(Broth());
        EXPECT_FALSE(Broth().IsCooking());
    }
    EXPECT_EQ(InPantry("Corn") + InPantry("Potato"), 3);
}

// Cooking is asked for 30 seconds before the end and confirmed after 60 more have been skipped.
// The answer must be checked against the state at that moment, not the one in which the question
// was put.
TEST_F(Competitions, NothingLeavesThePantryForACompetitionThatEndsUnderAQuestion)
{
    Store("Potato", 2);
    // The introduction is shown and closed beforehand so that it doesn't lie over the cooking
    // window when the script starts to tap.
    Contest().TryShowMainInfoPopup();
    Gallery::CloseWindows(*game);
    PassUntil(Contest().CurrentCompetitionEndTime() - TimeSpan::FromSeconds(30));
    Pick({"Potato", "Potato"});
    ShowCreativeCookingWindow();
    game->Play("wait 0.4\ntap \"Cook it!\"\nwait 0.4\nskip 60\nwait 0.1\ntap Yes\nwait 0.2");
    EXPECT_FALSE(Contest().HasSelectedDish());
    EXPECT_FALSE(Broth().IsCooking());
    EXPECT_EQ(InPantry("Potato"), 2);
}

// The payment window is opened by a dish that is still cooking, and has to close by itself when
// the competition ends beneath it.
TEST_F(Competitions, NothingIsPaidToFinishADishWhoseCompetitionIsOver)
{
    Store("Potato", 2);
    PassUntil(Contest().CurrentCompetitionEndTime() - TimeSpan::FromSeconds(30));
    // Two hours keep the dish cooking past the end of the competition, 30 seconds away. A dish
    // that was done by then would test something else.
    Broth().Dish->cookTimeHMS = {2, 0, 0};
    Pick({"Potato", "Potato"});
    Contest().CookDish(Broth());
    Contest().ExpediteDish(Broth());
    game->Wait(0.4f);
    ASSERT_TRUE(IsOpen("Payment"));
    Pass(TimeSpan::FromSeconds(60));
    game->Wait(0.5f);
    EXPECT_FALSE(IsOpen("Payment"));
}

// The tent shows the dish through the general IProgressSource interface, so finishing by that
// route must change the dish itself and open the window where it is served.
TEST_F(Competitions, TheTentsTimerFinishesTheDishAndLeadsToTheJudge)
{
    Store("Potato", 2);
    Pick({"Potato", "Potato"});
    Contest().CookDish(Broth());
    auto& timer = *GameLevel::Current->Ground->GetItemsWithId(Kind("CompetitionTent").uniqueId, false)
                       .front()
                       ->Find<IProgressSource>();
    EXPECT_EQ(timer.TimeRemaining(), Broth().CookTimeRemaining());
    EXPECT_FALSE(timer.IsCompleted());
    timer.CompleteNow();
    EXPECT_TRUE(Broth().ShowReadyButton());
    EXPECT_TRUE(IsOpen("CreativeCookingWindow"));
    game->Wait(0.1f);
    // Readiness must not be worked out from the clock alone, or going back a day would put the
    // dish back on the fire.
    Pass(TimeSpan::FromHours(-24));
    EXPECT_TRUE(Broth().ShowReadyButton()) << "what was done stays done when the clock is set back";
}

// Saved state can be older than the content. The rotation may have become shorter than the saved
// position, and the saved lists may have fewer entries than there are dishes and prizes.
TEST_F(Competitions, AnUpdateMayShortenTheRotationOrLengthenACompetition)
{
    Contest().DEBUG_NextCompetition();
    Contest().competitions.pop_back();
    game->Wait(0.1f);
    ASSERT_TRUE(Contest().CurrentCompetition());

    // As if the state had been made for one dish and no prize.
    AppInterface::DataManager->DoAction("InitializeCurrentCompetitionDishStatesAction", {{"value", 1}});
    // No prize has an entry now, so claiming the third has to make room for it first.
    AppInterface::DataManager->DoAction("SetCurrentPrizeTiersClaimedAction", {{"value", Json::array()}});
    const Logged errors(LogLevel::Error);
    const int gems = Gems();
    Contest().DEBUG_AddPoints(300);
    Pass(TimeSpan::FromHours(50));
    // The second call must find the prize claimed: 5 gems are paid once. The earlier prizes have
    // been reached but not claimed, which is why rewards are still waiting.
    Contest().ClaimReward(2);
    Contest().ClaimReward(2);
    Celebrate();
    EXPECT_EQ(Gems(), gems + 5);
    EXPECT_TRUE(Contest().HasUnclaimedRewards());
    EXPECT_FALSE(Contest().CurrentCompetitionDishes()[1]->IsUnlocked());
    EXPECT_EQ(errors.Text(), "");
}

// The fourth prize isn't a fixed item: claiming it yields a ribbon not yet won. When none is left,
// the prize still counts as claimed but puts nothing on the board and logs no error.
TEST_F(Competitions, APlaceholderAmongThePrizesBecomesARealItem)
{
    Contest().DEBUG_AddPoints(450);
    Contest().ClaimReward(3);
    Celebrate();
    EXPECT_TRUE(Kind("Ribbon").IsDiscovered());

    const Logged errors(LogLevel::Error);
    AppInterface::CompendiumManager->BulkGainedItems({Kind("RibbonTrophy").uniqueId, Kind("RibbonCrown").uniqueId});
    const int ribbons = OnBoard("Ribbon");
    // Takes the points and claims back so that the same prize can be claimed again, now with the
    // whole set won.
    Contest().DEBUG_ResetProgress();
    Contest().DEBUG_AddPoints(450);
    Contest().ClaimReward(3);
    Celebrate();
    EXPECT_TRUE(Contest().IsRewardClaimed(3));
    EXPECT_EQ(OnBoard("Ribbon"), ribbons) << "with all trophies won it stands for nothing";
    EXPECT_EQ(errors.Text(), "");
}

// The pantry changes behind a list that was already built. Opening the window has to count again,
// which brings the Egg to the front with 2.
TEST_F(Competitions, ItsWindowCountsThePantryAnewWheneverItOpens)
{
    Contest().TryShowMainInfoPopup();
    Gallery::CloseWindows(*game);
    Store("Corn", 1);
    Pick({"Corn"});
    Contest().SelectCategory(Contest().SelectedDishIngredientCategories()[1]);
    AppInterface::StoredItemManager->RemoveItemID(Kind("Corn").uniqueId, 1);
    Store("Egg", 2);
    ShowCreativeCookingWindow();
    game->Wait(0.4f);
    EXPECT_EQ(Contest().SelectedCategoryIngredients().front()->Ingredient->Name(), "Egg");
    EXPECT_EQ(Contest().SelectedCategoryIngredients().front()->QuantityOwned, 2);
    EXPECT_FALSE(Contest().CanCookSelectedDish()) << "the corn is gone";
}

// Tapping an ingredient that isn't owned leads to its source: the compendium when there is none in
// town, the plant it hangs on, or the appliance that makes it.
TEST_F(Competitions, AMissingIngredientLeadsToWhereItComesFrom)
{
    Contest().TryShowMainInfoPopup();
    Gallery::CloseWindows(*game);
    GameLevel::Current->Ground->AddItem(Kind("Oven").uniqueId, glm::ivec2(22, 24));
    Pick({});
    ShowCreativeCookingWindow();
    game->Play("wait 0.4\ntap Vegetable\nwait 0.1\ntap Corn\nwait 0.4");
    EXPECT_TRUE(IsOpen("Compendium")) << "no appliance makes it, and none lies here";
    game->Play("key escape\nwait 0.4\ntap Tomato\nwait 1");
    EXPECT_FALSE(IsOpen("Compendium") || IsOpen("CreativeCooking")) << "it hangs on a plant";
    ShowCreativeCookingWindow();
    // For Bread a question comes first, and Yes leads to the oven placed above.
    game->Play("wait 0.4\ntap Garnish\nwait 0.1\ntap Bread\nwait 0.4\ntap Yes\nwait 1");
    EXPECT_FALSE(IsOpen("CreativeCooking"));
    EXPECT_TRUE(IsOpen("OvenWindow"));
}

// Checks the shipped content by trying every choice of one ingredient for each category, whatever
// the pantry holds. The best pot of each dish must also be the one with the perfect flavour, and
// the best pots together must reach the last prize.
TEST_F(Competitions, EveryJudgeCanBePleasedAndEveryLadderClimbed)
{
    for (const auto& competition : Contest().competitions)
    {
        int sum = 0;
        for (const auto& dish : competition->dishes)
        {
            // Starts with one empty pot and multiplies: each category replaces every pot by one
            // copy for each of its ingredients, so categories of 3 and 4 ingredients give 12 pots.
            // std::exchange hands over the old pots and leaves the list empty for the new ones.
            std::vector<Ingredients> pots{{}};
            for (const auto& category : dish->ingredientCategories)
                for (const Ingredients& pot : std::exchange(pots, {}))
                    for (const auto& ingredient : category->validIngredients)
                        pots.emplace_back(pot).push_back(ingredient);
            DishScore best;
            for (const Ingredients& pot : pots)
                if (DishScore score = Contest().scoring.TotalPointsForDishWithIngredients(*dish, pot);
                    score.total > best.total)
                    best = std::move(score);
            // The flavour is judged last, so its line is the last one.
            EXPECT_EQ(best.descriptions.back().description, "Perfect flavour!") << dish->dishName;
            sum += best.total;
        }
        EXPECT_GE(sum, competition->prizeProgression->stages.back().requiredPoints) << competition->competitionName;
    }
}

// Not all mistakes weigh the same: a bad point cutoff is logged but the competition is held, while
// a length of no days or an empty dish slot rules it out.
TEST(CompetitionContent, OneThatLacksADishOrADayIsNotHeld)
{
    const Logged errors(LogLevel::Error);
    EventProgression prizes;
    CompetitionDish dish;
    CookingCompetition competition;
    competition.prizeProgression = &prizes;
    competition.dishes = {&dish};
    competition.dishDayStarts = {0};
    dish.points.pointCutoffs[2].maxPointCutoff = 1;
    EXPECT_TRUE(competition.CheckConfiguration());
    EXPECT_EQ(errors.Count("improperly configured point cutoff at index 2"), 1);
    competition.durationDays = 0;
    EXPECT_FALSE(competition.CheckConfiguration());
    // Made valid again so that the missing dish is the sole reason for the refusal.
    competition.durationDays = 1;
    competition.dishes = {nullptr};
    EXPECT_FALSE(competition.CheckConfiguration());
}
