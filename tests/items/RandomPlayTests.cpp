#include "engine/core/Random.h"
#include "frame/save/PersistenceManager.h"
#include "items/Board.h"
#include "items/model/BaseItemTappableUI.h"
#include "items/storage/ItemOverflowBubble.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

/// A player with more energy than sense.
class RandomPlay : public Board
{
protected:
    BaseItemScript* AnyItem() const
    {
        const auto items = Ground().GetAllItems();
        return items.empty() ? nullptr : items[std::size_t(Random::Range(0, int(items.size())))];
    }

    void Move()
    {
        BaseItemScript* item = AnyItem();
        switch (Random::Range(0, 13))
        {
        case 0:
            return level->overflowBubble->PlaceItems();
        case 1:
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
        default:
            if (item && item->isDraggable)
                Drop(*item, {Random::Range(-2, 10), Random::Range(-2, 10)});
        }
    }

    void CookOrClaim()
    {
        AppInterface::UIManager->CloseAllNonOverlayWindows();
        const auto skillets = Ground().GetItemsWithId(Kind("Skillet").uniqueId);
        if (skillets.empty()) // they have been dropped into the bubble
        {
            if (BaseItemScript* inTheWay = AnyItem())
                Ground().RemoveItem(*inTheWay);
            Ground().AddItem(Kind("Skillet").uniqueId);
            return;
        }
        auto& skillet = *skillets[std::size_t(Random::Range(0, int(skillets.size())))]->Find<ApplianceScript>();
        if (skillet.IsCooking())
            return skillet.DidTapItemUi();
        AppInterface::StoredItemManager->AddItemID(Kind("Tomato").uniqueId, 1);
        const int tomatoes = Kind("Tomato").StoredQuantity();
        skillet.TryToCraft(*skillet.GetRecipeInfo(Kind("TomatoSoup")));
        EXPECT_EQ(Kind("Tomato").StoredQuantity(), tomatoes - 2 * skillet.IsCooking());
        soupsPutOn += skillet.IsCooking();
    }

    /// Each soup is still in its pan or has reached the pantry, once.
    void CountSoups() const
    {
        auto records = level->overflowBubble->StoredItems();
        for (const BaseItemScript* item : Ground().GetAllItems())
            records.push_back(item->ItemData());
        int inPans = 0;
        for (const auto& record : records)
            if (const auto* state = record->componentData.Get("ApplianceScript"))
                inPans += dynamic_cast<ApplianceState&>(**state).isCooking;
        ASSERT_EQ(inPans + soupsStored, soupsPutOn);
    }

    int soupsPutOn = 0, soupsStored = 0;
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
        ASSERT_EQ(saved.size(), Ground().ItemInstances().size());
        for (const auto& [id, record] : saved)
            ASSERT_EQ(record->Position(), Ground().ItemInstances().Get(id)->Get()->GetGridPoint());
    }
};

TEST_F(RandomPlay, LosesAndDoublesNothing)
{
    Random::Seed(7);
    for (int move = 1; move <= 10'000; ++move)
    {
        Move();
        Pass(0.05f);
        if (move % 100)
            continue;
        SCOPED_TRACE(move);
        ASSERT_NO_FATAL_FAILURE(Compare());
        const int before = Everything();
        Return();
        ASSERT_EQ(Everything(), before);
        ASSERT_NO_FATAL_FAILURE(CountSoups());
    }
    EXPECT_GT(soupsStored, 50);
    EXPECT_EQ(logged.Text(), "");
}
