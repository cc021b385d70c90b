#pragma once

#include "frame/save/PersistedComponent.h"
#include "items/rewards/MergeBonusItem.h"

class MergeBonusManagerData : public StateRecord
{
public:
    std::vector<std::shared_ptr<MergeBonusItemData>> mergeBonusItemDatas; // the oldest first

    DESCRIBE(MergeBonusManagerData, (StateRecord), (mergeBonusItemDatas))
};

/// Keeps the bonus bubbles of its level and saves them.
class MergeBonusManager : public PersistedComponent<MergeBonusManagerData>
{
public:
    Ref<MergeBonusItem> mergeBonusItemTemplate;

    /// A merge has made this item. With luck, and while there are few of its kind, one more is offered.
    void RollFor(const BaseItemScript& result);
    /// No offer floats before what was merged with it or is looked for.
    static void MakeWayFor(const BaseItemScript& item);
    void SpawnMergeBonusItem(const BaseItemScript& sourceItem);
    void AddMergeBonusItem(const std::shared_ptr<MergeBonusItemData>& mergeBonusItemData);
    void RemoveMergeBonusItem(MergeBonusItem& mergeBonusItem);
    const std::vector<Ref<MergeBonusItem>>& MergeBonusItems() const { return _mergeBonusItems; }

    using PersistedComponent::LoadState;
    void LoadState(const std::shared_ptr<StateRecord>& record) override;

    DESCRIBE(MergeBonusManager, (ObservableComponent), (mergeBonusItemTemplate))

private:
    std::vector<Ref<MergeBonusItem>> _mergeBonusItems;
};
