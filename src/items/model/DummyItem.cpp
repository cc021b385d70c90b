/*
 * Resolves placeholders into real items at the moment of asking. Each kind answers two questions:
 * GetRealItem picks one item now, by level state, chance or discovery, and GetPossibleItems lists
 * the candidates whatever the present state. ItemFactory uses the first to make items and the
 * second to tell items where they come from.
 */
#include "items/model/DummyItem.h"

#include "engine/core/Random.h"
#include "engine/core/Types.h"
#include "items/model/ItemFactory.h"
#include "world/GameLevel.h"

REGISTER_TYPE(DummyItem)
REGISTER_TYPE(KeyItemDummy)
REGISTER_TYPE(RandomItemDummy)
REGISTER_TYPE(UnlockRequiredItemDummy)

Sprite DummyItem::Icon() const
{
    // Asks anew on each call, so a placeholder that draws at random can show another icon the next
    // time.
    const BaseItemScript* item = GetRealItem();
    return item ? item->Icon() : Sprite();
}

BaseItemScript* KeyItemDummy::GetRealItem() const
{
    BaseItemScript* item = GameLevel::Current ? GameLevel::Current->CurrentKeyItem() : nullptr;
    // Stops early at the end of the chain: with 3 skips and only one further item, that last item
    // is the answer.
    for (int i = 0; item && item->nextMergeItem && i < itemLevelSkips; ++i)
        item = item->nextMergeItem;
    return item;
}

std::vector<BaseItemScript*> KeyItemDummy::GetPossibleItems() const
{
    std::vector<BaseItemScript*> items;
    for (const auto& [id, item] : ItemFactory::AllItemPrefabs())
        if (item->Name().find("KeyItem") != std::string::npos && !dynamic_cast<DummyItem*>(item.Get()))
            items.push_back(item);
    return items;
}

BaseItemScript* RandomItemDummy::GetRealItem() const
{
    // With a chance of 0.25 a draw of 0.3 gives nothing. The test for 0 is needed because a draw
    // of exactly 0 is not above a chance of 0.
    if (Random::Value() > chanceForAnyItem || chanceForAnyItem == 0 || possibleItems.empty())
        return nullptr;
    return possibleItems[std::size_t(Random::Range(0, int(possibleItems.size())))];
}

std::vector<BaseItemScript*> RandomItemDummy::GetPossibleItems() const
{
    return {possibleItems.begin(), possibleItems.end()};
}

BaseItemScript* UnlockRequiredItemDummy::GetRealItem() const
{
    std::vector<BaseItemScript*> unlocked;
    // Pairs the lists by index and stops at the shorter one, so an entry without a partner is not
    // offered.
    for (std::size_t i = 0; i < std::min(dropItems.size(), requiredItemsAndDrops.size()); ++i)
        if (const BaseItemScript* required = requiredItemsAndDrops[i]; !required || required->IsDiscovered())
            unlocked.push_back(dropItems[i]);
    return unlocked.empty() ? nullptr : unlocked[std::size_t(Random::Range(0, int(unlocked.size())))];
}

std::vector<BaseItemScript*> UnlockRequiredItemDummy::GetPossibleItems() const
{
    return {dropItems.begin(), dropItems.end()};
}
