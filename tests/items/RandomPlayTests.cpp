/*
 * Plays ten thousand random moves and checks that no item, soup or payment gets lost or doubled on
 * the way. Move() picks one action by chance: moving, adding or tapping items, cooking, serving
 * customers, repairing a stall or emptying the pantry. Two subscriptions and a few counters keep
 * their own books of soups and repairs beside those of the game. After each hundred moves the test
 * compares ground and save, leaves and returns, and sets the counters against what the game holds.
 */
#include "engine/core/Random.h"
#include "frame/save/PersistenceManager.h"
#include "items/kinds/Repairable.h"
#include "items/model/BaseItemTappableUI.h"
#include "items/storage/ItemOverflowBubble.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/Kitchen.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/customers/CustomerSpawnerScript.h"
#include "kitchen/customers/NPCTrader.h"
#include "kitchen/workers/builder/Foreman.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

namespace
{
/// A player with more energy than sense.
class RandomPlay : public Kitchen
{
protected:
    BaseItemScript* AnyItem() const
    {
        const auto items = Ground().GetAllItems();
        // The upper bound of Range() is not drawn, so the size serves as the bound and the index
        // stays inside the list.
        return items.empty() ? nullptr : items[std::size_t(Random::Range(0, int(items.size())))];
    }

    void Move()
    {
        // May be null on an empty ground, so the moves that use it check it first.
        BaseItemScript* item = AnyItem();
        // Draws 0 to 14. The ten numbered cases leave five values to the default, so about a third
        // of the moves drag something.
        switch (Random::Range(0, 15))
        {
        case 0:
            return level->overflowBubble->PlaceItems();
        case 1:
            // Has to be read before Clear() empties the pantry, or these soups would be missing
            // from the sum in CountSoups().
            soupsThrownAway += Kind("TomatoSoup").StoredQuantity();
            return AppInterface::StoredItemManager->Clear();
        case 2:
            AppInterface::EnergyManager->AddEnergy(5);
            return Wait(60);
        case 3:
        case 4:
            Ground().AddItem(AnyKind());
            return;
        case 5:
        case 6:
            if (auto* tappable = item ? item->Find<BaseItemTappableUI>() : nullptr)
                tappable->DidTapItemUi();
            return;
        case 7:
            return CookOrClaim();
        case 8:
            return Serve();
        case 9:
            return Repair();
        default:
            if (item && item->isDraggable)
                Drop(*item, {Random::Range(-2, 10), Random::Range(-2, 10)});
        }
    }

    // Taps a pan that is already cooking, to claim its soup, and otherwise tries to start a new
    // one.
    void CookOrClaim()
    {
        AppInterface::UIManager->CloseAllNonOverlayWindows();
        const auto skillets = Ground().GetItemsWithId(Kind("Skillet").uniqueId);
        if (skillets.empty()) // they have been dropped into the bubble
        {
            // Takes something away to make room, and leaves the cooking itself to a later move.
            if (BaseItemScript* inTheWay = AnyItem())
                ClearAway(*inTheWay);
            Ground().AddItem(Kind("Skillet").uniqueId);
            return;
        }
        auto& skillet = *skillets[std::size_t(Random::Range(0, int(skillets.size())))]->Find<ApplianceScript>();
        if (skillet.IsCooking())
            return skillet.DidTapItemUi();
        // One tomato comes in for each try but a soup needs two, so tries without enough tomatoes
        // occur as well.
        AppInterface::StoredItemManager->AddItemID(Kind("Tomato").uniqueId, 1);
        const int tomatoes = Kind("Tomato").StoredQuantity();
        skillet.TryToCraft(*skillet.GetRecipeInfo(Kind("TomatoSoup")));
        // The flag counts as 0 or 1: with three tomatoes, one is left if cooking began, and all
        // three if it did not.
        EXPECT_EQ(Kind("Tomato").StoredQuantity(), tomatoes - 2 * skillet.IsCooking());
        soupsPutOn += skillet.IsCooking();
    }

    /// The one of its kind; while there is none, something makes room for it.
    template<class T>
    T* TheOne(const std::string& name)
    {
        if (const auto standing = Ground().GetItemsWithId(Kind(name).uniqueId); !standing.empty())
            return standing.front()->Find<T>();
        // Clears a random patch of the size of the kind. Cells without an item are skipped, and
        // things that ClearAway() protects stay.
        for (const glm::ivec2 cell : CellRect{{Random::Range(0, 7), Random::Range(0, 7)}, Kind(name).gridSize})
            if (At(cell))
                ClearAway(*At(cell));
        Ground().AddItem(Kind(name).uniqueId);
        // Also null right after adding one, so the caller gives up for now and finds it in a later
        // move.
        return nullptr;
    }

    // Removes the item unless the run depends on it. CountSoups() looks for soups in the pans and
    // for repairs under way, so losing an appliance or a broken stall would upset its sums.
    void ClearAway(BaseItemScript& item) const
    {
        if (!item.Find<ApplianceScript>() && !item.Find<NPCTrader>() && !item.Find<Foreman>() &&
            !item.Find<Repairable>() && !item.Find<CustomerSpawnerScript>())
            Ground().RemoveItem(item);
    }

    void Serve()
    {
        if (auto* granny = TheOne<NPCTrader>("CustomerGranny"))
            granny->DidTapItemUi();
    }

    void Repair()
    {
        // Without a foreman one is added for a later move, and a busy one is left to finish.
        if (const auto* marn = TheOne<Foreman>("Foreman"); !marn || marn->IsWorking())
            return;
        // Stalls from earlier repairs go, or they would pile up over the run.
        for (BaseItemScript* repaired : Ground().GetItemsWithId(Kind("Stall").uniqueId))
            Ground().RemoveItem(*repaired);
        if (auto* stall = TheOne<Repairable>("BrokenStall"))
        {
            Foreman::Instance()->UpdateNextRepairable(false, false);
            stall->DidTapItemUi();
        }
    }

    /// Each soup is still in its pan or has reached the pantry, once.
    void CountSoups() const
    {
        // A pan may wait in the bubble instead of standing on the ground, so the records of both
        // are searched.
        auto records = level->overflowBubble->StoredItems();
        for (const BaseItemScript* item : Ground().GetAllItems())
            records.push_back(item->ItemData());
        int inPans = 0;
        for (const auto& record : records)
            if (const auto* state = record->componentData.Get("ApplianceScript"))
                inPans += dynamic_cast<ApplianceState&>(**state).isCooking;
        // With ten soups put on and two still in pans, eight must have reached the pantry. A lost
        // or doubled soup breaks the balance.
        ASSERT_EQ(inPans + soupsStored, soupsPutOn);

        // And each one that has left the pantry has fed a customer or the builder, or was thrown away.
        int beingRepaired = 0;
        // A repair under way has taken its soup but has not raised Repaired yet, so it is counted
        // apart.
        for (const BaseItemScript* item : Ground().GetItemsWithId(Kind("BrokenStall").uniqueId))
            beingRepaired += item->Find<Repairable>()->IsRepairing();
        // For example, 20 stored and 3 left means 17 gone: 10 eaten, 4 repairs done, 1 under way
        // and 2 thrown away.
        ASSERT_EQ(soupsStored - Kind("TomatoSoup").StoredQuantity(),
                  AppInterface::PlayerStatsManager->GetCustomersFedItem(Kind("TomatoSoup").uniqueId) + repairs +
                      beingRepaired + soupsThrownAway);
    }

    int soupsPutOn = 0, soupsStored = 0, soupsThrownAway = 0, repairs = 0;
    // Members are destroyed in reverse order, so with the subscriptions below the counters, the
    // counters outlive them.
    Subscription countingRepairs = Repairable::Repaired.Add([this](Repairable&) { ++repairs; });
    // Adds the amount and not the number of calls, and passes over all other kinds.
    Subscription countingSoups = AppInterface::StoredItemManager->ItemAdded.Add(
        [this](int id, int count) { soupsStored += id == Kind("TomatoSoup").uniqueId ? count : 0; });

    static int AnyKind()
    {
        static constexpr const char* names[] = {"TomatoSprout", "Tomato",      "Nest",      "Twig",  "Log", "Tree",
                                                "Weeds",        "WoodenChest", "GiftChest", "Spoon", "Coin"};
        return Kind(names[Random::Range(0, int(std::size(names)))]).uniqueId;
    }

    /// Every cell of an item is its own, and the save holds the same items at the same places.
    void Compare() const
    {
        // The first loop finds items whose cell belongs to another. Comparing the sums also finds
        // cells that still hold an item which no longer covers them: items of one and four cells
        // must give five held cells, not six.
        std::size_t covered = 0, held = 0;
        for (const BaseItemScript* item : Ground().GetAllItems())
            for (const glm::ivec2 cell : item->GetGridRect())
            {
                ++covered;
                ASSERT_EQ(At(cell), item);
            }
        for (const glm::ivec2 cell : Ground().nodeBounds)
            held += At(cell) != nullptr;
        ASSERT_EQ(held, covered);

        const auto& saved = AppInterface::PersistenceManager->ItemsForLevel("Home");
        // Equal sizes together with the lookup of each saved id below mean that neither side has
        // an item the other lacks.
        ASSERT_EQ(saved.size(), Ground().ItemInstances().size());
        for (const auto& [id, record] : saved)
            ASSERT_EQ(record->Position(), Ground().ItemInstances().Get(id)->Get()->GetGridPoint());
    }
};
}

TEST_F(RandomPlay, LosesAndDoublesNothing)
{
    // A fixed seed makes the same moves come each time, so a failure can be repeated.
    Random::Seed(7);
    // On so small a board, stalls would soon wall everything in and their customers fill the rest.
    Kind("Stall").isWalkable = Kind("BrokenStall").isWalkable = true;
    Kind("Stall").Find<CustomerSpawnerScript>()->SetEnabled(false);
    for (int move = 1; move <= 10'000; ++move)
    {
        Move();
        Pass(0.05f);
        if (move % 100)
            continue;
        SCOPED_TRACE(move);
        // A fatal check inside a helper ends just that helper; this wrapper ends the test as well.
        ASSERT_NO_FATAL_FAILURE(Compare());
        level->NotifyExit(); // whoever still eats pays now
        // Taken after the exit has settled all payments, so the stay away itself must not change
        // anything.
        const int before = Everything();
        Return();
        ASSERT_EQ(Everything(), before);
        // Counted after the return, so the pans are read as they came back from their records.
        ASSERT_NO_FATAL_FAILURE(CountSoups());
    }
    // The balances would also hold if nothing ever happened. These lower bounds make sure that
    // cooking, serving and repairing really took place.
    EXPECT_GT(soupsStored, 50);
    EXPECT_GT(AppInterface::PlayerStatsManager->GetCustomersFedItem(Kind("TomatoSoup").uniqueId), 10);
    EXPECT_GT(repairs, 5);
    // Each logged line must be a "grand opening" one; anything else makes the two counts differ.
    EXPECT_EQ(logged.Count(), logged.Count("grand opening")) << logged.Text(); // trees may wall a stall in
}
