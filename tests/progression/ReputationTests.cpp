/*
 * A reputation's value is turned into a title and a progress bar, and titles serve as
 * requirements. The manager is given one reputation and makes the view model that the tests look
 * at. The bar has a value of its own, the last one seen, which catches up with the real value step
 * by step. Rewards raise the real value, and requirements compare it with a title's threshold.
 */
#include "Logged.h"
#include "engine/content/Content.h"
#include "progression/EconomyGame.h"
#include "progression/reputation/Reputation.h"
#include "progression/reputation/ReputationManager.h"
#include "progression/reputation/ReputationProgressViewModel.h"
#include "progression/reputation/ReputationRequirement.h"
#include "progression/reputation/ReputationReward.h"
#include "progression/stats/MutableValueStat.h"

namespace
{
/// The cove's titles come at 0, 30, 100 and 250 of 500.
class GoodName : public EconomyGame
{
protected:
    GoodName()
    {
        // The list is filled before Initialize, after which the view model for the cove can be
        // read.
        AppInterface::ReputationManager = &SceneObject::Create("Manager").Add<ReputationManager>();
        AppInterface::ReputationManager->reputations = {&cove};
        AppInterface::ReputationManager->Initialize();
    }

    static StringData* Title(const std::string& name)
    {
        return &Content::Asset<StringData>("Reputations/Titles/" + name);
    }
    static ReputationProgressViewModel& Shown() { return *AppInterface::ReputationManager->viewModels.front(); }

    // A reference to the loaded asset, not a copy: what a test changes in it must be put back.
    Reputation& cove = Content::Asset<Reputation>("Reputations/FriendOfTheCove");
};
}

TEST_F(GoodName, OnAThresholdTheTitleIsNewAndTheBarIsFull)
{
    // At exactly 100 the new title is there, while the bar still shows 30 to 100 and so is full;
    // at 120 it shows 100 to 250. Beyond the maximum, at 600, the last range stays.
    const struct
    {
        float seen;
        const char* title;
        float lower, upper;
    } cases[] = {{0, "StrangerToTheCove", 0, 30},
                 {100, "FriendOfTheCove", 30, 100},
                 {120, "FriendOfTheCove", 100, 250},
                 {600, "PrideOfTheCove", 250, 500}};
    for (const auto& [seen, title, lower, upper] : cases)
    {
        SCOPED_TRACE(seen);
        Shown().lastSeenStatValue = seen;
        EXPECT_EQ(Shown().ReputationTitle(), Title(title));
        EXPECT_EQ(Shown().ProgressRange().lower, lower);
        EXPECT_EQ(Shown().ProgressRange().upper, upper);
    }
}

TEST_F(GoodName, TheBarCatchesUpAlsoAboveALastThresholdAtTheMaximum)
{
    // The maximum now equals the last threshold, so the last range has no width and a plain
    // division by it would not be finite.
    cove.maxValue = 250;
    // Up, beyond the maximum and down again: the seen value must reach 300 as well as 40.
    for (const int value : {20, 300, 40})
    {
        SCOPED_TRACE(value);
        cove.SetMutableValue(value);
        int steps = 0;
        // The limit of 100 steps turns a bar that never arrives into a failed test instead of an
        // endless loop.
        for (; Shown().NeedUpdate() && steps < 100; ++steps)
        {
            Shown().CatchUp(0.1f);
            EXPECT_TRUE(std::isfinite(Shown().ProgressPercentage()));
        }
        EXPECT_GT(steps, 0);
        EXPECT_EQ(Shown().lastSeenStatValue, float(value));
    }
    cove.maxValue = 500;
}

TEST_F(GoodName, RewardsMeetARequirementButNeverAForeignTitle)
{
    const ReputationRequirement friendship{&cove, Title("FriendOfTheCove")}, foreign{&cove, Title("KnownInTheHollow")};
    // 99 points are one short of the title's 100; the next point meets it exactly, which is
    // enough. The title of another reputation stays unmet whatever the cove's value is.
    ReputationReward{&cove, 99}.GrantReward();
    EXPECT_FALSE(friendship.IsSatisfied());
    ReputationReward{&cove, 1}.GrantReward();
    EXPECT_TRUE(friendship.IsSatisfied());
    EXPECT_FALSE(foreign.IsSatisfied());
}

TEST_F(GoodName, ACopyStandsForTheRegisteredOneAndAStrangerForItself)
{
    // The copy shares nothing but the name with the cove, so the name is what finds the registered
    // one.
    Reputation copy;
    copy.SetName(cove.Name());
    Reputation& hollow = Content::Asset<Reputation>("Reputations/FriendOfTheHollow");
    std::vector<ReputationRequirement> wanted = {{&copy, Title("KnownInTheCove")},
                                                 {&hollow, Title("StrangerToTheHollow")}};
    Logged logged;
    ReputationRequirementUtil::ReplaceWithRegisteredReputations(wanted);
    EXPECT_EQ(wanted[0].reputation.Get(), &cove);
    // The hollow isn't registered. Its requirement keeps its own reputation and can still be met,
    // at the price of one log line.
    EXPECT_TRUE(wanted[1].IsSatisfied());
    EXPECT_EQ(logged.Count("Unable to find registered reputation with FriendOfTheHollow"), 1);
}
