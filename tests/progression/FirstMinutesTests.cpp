/*
 * Plays the first ten minutes of the real town with a simple automatic player, to show that a
 * newcomer can find something to do at any time without waiting or paying gems. Act tries the
 * kinds of moves in a fixed order and stops at the first that works, so one call makes one move.
 * The test then lets three seconds pass, closes the windows and asks for the next.
 */
#include "engine/core/Random.h"
#include "frame/levels/SceneManifest.h"
#include "items/kinds/Consumable.h"
#include "items/kinds/Harvestable.h"
#include "items/kinds/Storable.h"
#include "items/storage/StoredItemManager.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/ShippedLevel.h"
#include "world/land/TapToClear.h"

namespace
{
/// A new player in the real town who does what lies at hand: merges, opens chests, clears fog and weeds, puts away
/// what is left, and harvests.
class FirstMinutes : public ShippedLevel
{
protected:
    FirstMinutes()
    {
        EnterAnew(SceneManifest::Instance().Home());
        AppInterface::UIManager->EnableUI();
        Pass(1);
    }

    /// False when there is nothing that the player could do without waiting or paying.
    bool Act()
    {
        return Merge() || Use([](const Consumable& chest) { return chest.energyToConsume == 0; }) || OpenLand() ||
               Use([](const Consumable& weeds) { return weeds.energyToConsume > 0; }) || PutAway() || Harvest();
    }

    int openedClouds = 0;

private:
    bool Merge()
    {
        const auto group = Ground().FindMergeableItems(true);
        if (group.empty())
            return false;
        BaseItemScript::MergeItems(group, 0);
        return true;
    }

    // Consumes the first reachable item that passes the test and can be consumed now. It returns
    // right after, since consuming may change the board from which the list was taken.
    template<class Test>
    bool Use(Test isWanted)
    {
        for (BaseItemScript* item : Reachable())
            if (auto* consumable = item->Find<Consumable>(); consumable && isWanted(*consumable))
                if (consumable->CanConsume())
                {
                    consumable->DoConsume();
                    return true;
                }
        return false;
    }

    // Clouds that cost gems are passed over, because opening them would count as paying.
    bool OpenLand()
    {
        for (TapToClear* cloud : level->Object().FindAllBelow<TapToClear>(false))
            if (cloud->IsEnabled() && !cloud->IsCleared() && cloud->CanDestroy())
                if (cloud->costToClear.costType != Purchasing::CostType::Gems)
                {
                    cloud->SpendToClear();
                    ++openedClouds;
                    return true;
                }
        return false;
    }

    // TryToCollect does the harvesting itself, and any_of stops at the first success, so at most
    // one item is harvested.
    bool Harvest()
    {
        return std::ranges::any_of(Reachable(), [](BaseItemScript* item)
                                   { return item->Find<Harvestable>() && item->Find<Harvestable>()->TryToCollect(); });
    }

    bool PutAway()
    {
        for (BaseItemScript* item : Reachable())
            if (auto* storable = item->Find<Storable>(); storable && AppInterface::StoredItemManager->HasRoomFor(*item))
            {
                storable->DidTapItemUi();
                return true;
            }
        return false;
    }

    // Shaded items are left out, as the player can't use them yet.
    std::vector<BaseItemScript*> Reachable() const
    {
        std::vector<BaseItemScript*> items = Ground().GetAllItems();
        std::erase_if(items, [](const BaseItemScript* item) { return item->IsItemShaded(); });
        return items;
    }
};
}

TEST_F(FirstMinutes, NeedNoWaitingAndNoMoney)
{
    // 600 seconds with a move every 3 make 200 moves, and each has to succeed.
    constexpr int seconds = 10 * 60, secondsForEachMove = 3;
    // A fixed seed makes every run play the same game.
    Random::Seed(1);
    for (int passed = 0; passed < seconds; passed += secondsForEachMove)
    {
        ASSERT_TRUE(Act()) << "after " << passed << " seconds";
        now += secondsForEachMove;
        // The clock jumps by the whole three seconds, while the engine gets them as six frames of
        // half a second.
        for (int frame = 0; frame < 6; ++frame)
            Engine::Step(secondsForEachMove / 6.f);
        // Windows that a move has opened must not stand in the way of the next.
        AppInterface::UIManager->CloseAllNonOverlayWindows();
    }
    EXPECT_GE(AppInterface::PlayerLevelManager->CurrentLevel(), 3);
    EXPECT_GE(openedClouds, 6);
    EXPECT_GE(AppInterface::CurrencyManager->goldAmount(), 0);
}
