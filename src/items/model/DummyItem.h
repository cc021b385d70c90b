#pragma once

#include "items/model/BaseItemScript.h"

/// A placeholder: whoever asks for one gets a real item, chosen at that moment.
class DummyItem : public BaseItemScript
{
public:
    /// None when nothing fits now. It may be a placeholder itself.
    virtual BaseItemScript* GetRealItem() const = 0;
    virtual std::vector<BaseItemScript*> GetPossibleItems() const = 0;

    Sprite Icon() const override;

    DESCRIBE(DummyItem, (BaseItemScript), ())
};

/// The item that the player of this level should work on now, or one further up its chain.
class KeyItemDummy : public DummyItem
{
public:
    int itemLevelSkips = 0;

    BaseItemScript* GetRealItem() const override;
    std::vector<BaseItemScript*> GetPossibleItems() const override;

    DESCRIBE(KeyItemDummy, (DummyItem), (itemLevelSkips))
};

/// One of several, or none.
class RandomItemDummy : public DummyItem
{
public:
    float chanceForAnyItem = 1;
    std::vector<Ref<BaseItemScript>> possibleItems;

    BaseItemScript* GetRealItem() const override;
    std::vector<BaseItemScript*> GetPossibleItems() const override;

    DESCRIBE(RandomItemDummy, (DummyItem), (chanceForAnyItem, possibleItems))
};

/// One of those whose companion in the first list has been discovered.
class UnlockRequiredItemDummy : public DummyItem
{
public:
    std::vector<Ref<BaseItemScript>> requiredItemsAndDrops; // none is always there
    std::vector<Ref<BaseItemScript>> dropItems;

    BaseItemScript* GetRealItem() const override;
    std::vector<BaseItemScript*> GetPossibleItems() const override;

    DESCRIBE(UnlockRequiredItemDummy, (DummyItem), (requiredItemsAndDrops, dropItems))
};
