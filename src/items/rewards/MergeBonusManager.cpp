/*
 * Decides after a merge whether a bubble is offered, and keeps the live bubbles together with the
 * records that are saved for them. New and loaded bubbles both pass through AddMergeBonusItem,
 * which listens to their changes, so that a moved or bought bubble also marks the manager's state
 * as changed. A bubble that has finished its exit comes back through RemoveMergeBonusItem.
 */
#include "items/rewards/MergeBonusManager.h"

#include "engine/core/Random.h"
#include "engine/core/Types.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "world/CameraManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(MergeBonusManagerData)
REGISTER_TYPE(MergeBonusManager)

void MergeBonusManager::RollFor(const BaseItemScript& result)
{
    if (result.canSpawnMergeBonusItem &&
        (!result.mergeBonusUnlockItem || result.mergeBonusUnlockItem->IsDiscovered()) &&
        result.Level->Ground->GetCountOfItem(result.uniqueId, true) < GroundManager::MinMergeCount &&
        Random::Value() < result.mergeBonusSpawnRate)
    {
        SpawnMergeBonusItem(result);
        // The bubble starts on the cell of `result` and could hide it or others of its kind.
        for (const BaseItemScript* twin : result.Level->Ground->GetItemsWithId(result.uniqueId, true))
            MakeWayFor(*twin);
    }
}

void MergeBonusManager::MakeWayFor(const BaseItemScript& item)
{
    constexpr glm::vec3 middle(0, 0.35f, 0);
    const Camera* camera = Camera::Main();
    if (!camera || !CameraManager::instance)
        return;
    // Compared on the screen and not by cell, since a floating bubble can cover an item from the
    // camera's view without sharing its cell.
    const glm::vec2 pixel = camera->WorldToScreen(item.GetPosition() + middle);
    if (MergeBonusItem* bubble = CameraManager::instance->MergeBonusItemAt(pixel))
        bubble->MakeWayFor(item.GetPosition());
}

void MergeBonusManager::SpawnMergeBonusItem(const BaseItemScript& sourceItem)
{
    AddMergeBonusItem(MergeBonusItemData::Create(sourceItem));
}

void MergeBonusManager::AddMergeBonusItem(const std::shared_ptr<MergeBonusItemData>& mergeBonusItemData)
{
    MergeBonusItem& bubble = Instantiate(*mergeBonusItemTemplate, &Object());
    // Must come before the record is listed below, because the bubble has no record of its own
    // until it is loaded.
    bubble.LoadState(mergeBonusItemData);
    bubble.StateChanged.Add(this, [this](IPersistedObject&) { NotifyStateChanged(); });
    _mergeBonusItems.emplace_back(&bubble);
    InternalState->mergeBonusItemDatas.push_back(bubble.MergeBonusItemData());
    NotifyStateChanged();
}

void MergeBonusManager::RemoveMergeBonusItem(MergeBonusItem& mergeBonusItem)
{
    std::erase(InternalState->mergeBonusItemDatas, mergeBonusItem.MergeBonusItemData());
    std::erase(_mergeBonusItems, &mergeBonusItem);
    Destroy(&mergeBonusItem.Object());
    NotifyStateChanged();
}

void MergeBonusManager::LoadState(const std::shared_ptr<StateRecord>& record)
{
    PersistedComponent::LoadState(record);
    for (const Ref<MergeBonusItem>& bubble : std::exchange(_mergeBonusItems, {}))
        Destroy(&bubble->Object());
    // The list is taken out first, because AddMergeBonusItem appends to the same one during the
    // loop. Empty and claimed records are dropped by not being put back.
    for (const auto& data : std::exchange(InternalState->mergeBonusItemDatas, {}))
    {
        if (!data || data->didClaim)
            continue;
        if (ItemFactory::GetPrefabBaseItem(data->templateId))
            AddMergeBonusItem(data);
        else
            InternalState->mergeBonusItemDatas.push_back(data); // another version may know the item
    }
}
