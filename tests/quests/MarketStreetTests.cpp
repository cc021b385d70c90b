/*
 * Plays a whole chapter from a new town by tapping, as a player would, and collects its quests one
 * after the other. The helpers each do one errand, such as clearing fog, harvesting, cooking or
 * serving, and mostly end in Settle() so that the next tap meets a quiet screen. The order of the
 * errands matters, since each stage uses what earlier ones opened or put into the pantry. Time for
 * growing and cooking is skipped, not waited for.
 */
#include "Logged.h"
#include "engine/scene/ObjectUniqueName.h"
#include "kitchen/customers/NPCTrader.h"
#include "progression/compendium/CompendiumManager.h"
#include "quests/QuestManager.h"
#include "quests/StoryPlayer.h"
#include "quests/tutorial/TutorialManager.h"
#include "ui/widgets/UIPointer.h"
#include "world/travel/LevelUnlockManager.h"

/// Chapter 2, played from a new town with nothing but what the town gives.
class MarketStreet : public StoryPlayer
{
protected:
    // A failed ASSERT leaves this helper but not its caller, which goes on with its next tap.
    void TapItem(const std::string& kind)
    {
        const auto items = GameLevel::Current->Ground->GetItemsWithId(Kind(kind).uniqueId, true);
        ASSERT_FALSE(items.empty()) << "no " << kind << " is in reach";
        TapAt(items.front()->GetPosition());
        game->Wait(1);
    }
    void ClearFog(const std::string& cloud)
    {
        TapAt(ObjectUniqueName::GetObject(cloud + "Sign")->Position());
        Settle();
        EXPECT_FALSE(ObjectUniqueName::GetObject(cloud)) << cloud;
    }
    /// Lets it grow, and takes all of it into the pantry.
    void Harvest(const std::string& producer, const std::string& product)
    {
        game->Play("skip 600\nwait 1");
        TapItem(producer);
        Settle();
        // The number of products is read once, before the first tap, so the loop ends even if a
        // tap picks nothing up.
        for (int left = OnBoard(product); left > 0; --left)
            TapItem(product);
        Settle();
    }
    void Cook(const std::string& dish)
    {
        TapItem("Skillet");
        game->Play("tap " + dish + "Card/Cook\nwait 5\nskip 120");
        Settle();
    }
    void Serve(const std::string& dish)
    {
        Cook(dish);
        // Takes the first guest whose wish is this very kind, compared by address. Reaching the
        // end of the loop means that the dish was cooked but nobody asked for it.
        for (const NPCTrader* guest : NPCTrader::Customers())
            if (guest->desiredItem.Get() == &Kind(dish))
                return TapAt(guest->BaseItem()->GetPosition()), game->Wait(4), Settle();
        FAIL() << "nobody wants " << dish;
    }
    // A pointer hangs below the object it points at, so the tap goes to its parent. If there are
    // several, the last one found counts.
    void TapPointer()
    {
        const auto pointers = Scene::FindAll<UIPointer>();
        ASSERT_FALSE(pointers.empty());
        TapOn(*pointers.back()->Object().Parent());
        game->Wait(1);
    }
    void Collect(const std::string& name)
    {
        const Quests::Quest* quest = AppInterface::QuestManager->LiveQuest(name);
        ASSERT_TRUE(quest) << name;
        // Checked before the tap, so that a quest that is stuck reports the name of its step and
        // not just a missing button.
        ASSERT_TRUE(quest->IsCompleted()) << name << " stands at " << quest->debugCurrentStep->Name();
        EXPECT_TRUE(TapIfThere("CollectQuest"));
        Settle();
        EXPECT_TRUE(AppInterface::QuestManager->WasCollected(name));
    }
};

TEST_F(MarketStreet, LeadsFromTheStallToCrabCove)
{
    AcceptTerms();
    game->Wait(1);
    // Listens from here to the end of the test, where the text must still be empty: an error
    // anywhere in the chapter fails it.
    const Logged errors(LogLevel::Error);
    FollowUntil([] { return AppInterface::TutorialManager->IsCompleted(); });
    Settle();

    Cook("TomatoSoup");
    // A fatal failure inside Collect() would end only Collect(). The macro carries it out here and
    // stops the play at the first quest that isn't done.
    ASSERT_NO_FATAL_FAILURE(Collect("OpenTheStall"));

    TapPointer();
    game->Play("key escape\nwait 1\ntap Find\nwait 1");
    TapPointer();
    Settle();
    TapPointer();
    game->Play("key escape\nwait 1\ntap Find\nwait 1");
    AppInterface::CompendiumManager->ClaimUnlockReward(Kind("Tomato").uniqueId);
    Settle();
    ASSERT_NO_FATAL_FAILURE(Collect("MarketDay"));

    ClearFog("TomatoPatch");
    Harvest("Greenhouse", "Tomato");
    ASSERT_NO_FATAL_FAILURE(Collect("GreenFingers"));

    ClearFog("OldOrchard");
    ClearFog("ChickenRun");
    Harvest("Nest", "Egg");
    ClearFog("MillMeadow");
    ASSERT_NO_FATAL_FAILURE(Collect("HensAndWheat"));

    Harvest("FlourMill", "Flour");
    Cook("Pancakes");
    game->Play("tap CollectRecipe\nwait 1\ntap Learn\nwait 1");
    Settle();
    Cook("Fries");
    ASSERT_NO_FATAL_FAILURE(Collect("NewOnTheMenu"));

    Harvest("Greenhouse", "Tomato");
    for (const char* dish : {"TomatoSoup", "TomatoSoup", "Pancakes"})
        Serve(dish);
    // All three dishes are served by now, yet the level must still be locked: collecting the quest
    // opens it, not completing it.
    EXPECT_FALSE(AppInterface::LevelUnlockManager->IsLevelUnlocked("Expedition1"));
    ASSERT_NO_FATAL_FAILURE(Collect("RoadToTheCove"));
    EXPECT_TRUE(AppInterface::LevelUnlockManager->IsLevelUnlocked("Expedition1"));
    EXPECT_EQ(errors.Text(), "");
}
