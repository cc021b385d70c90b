#include "engine/core/Random.h"
#include "frame/save/PersistenceManager.h"
#include "items/Board.h"
#include "items/model/BaseItemTappableUI.h"
#include "items/storage/ItemOverflowBubble.h"
#include "items/storage/StoredItemManager.h"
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
        switch (Random::Range(0, 12))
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
        default:
            if (item && item->isDraggable)
                Drop(*item, {Random::Range(-2, 10), Random::Range(-2, 10)});
        }
    }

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
    }
    EXPECT_EQ(logged.Text(), "");
}
