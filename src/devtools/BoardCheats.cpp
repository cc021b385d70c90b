/*
 * Changes the board of GameLevel::Current by going through its items to merge, harvest, store or
 * remove them, or by placing new ones near the middle of the view. PowerMerge alternates the merge
 * and tap passes and compares the kinds on the board to know when to stop. Customers and items
 * with a merge bonus are made through _CreateItem, whose null result ends the command.
 */
#include "devtools/BoardCheats.h"

#include "engine/platform/Screen.h"
#include "frame/AppInterface.h"
#include "items/kinds/Harvestable.h"
#include "items/kinds/Storable.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/MergeBonusManager.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/customers/NPCTrader.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/pets/PetManager.h"
#include "progression/pets/PetParams.h"
#include "ui/menus/UIManager.h"
#include "world/CameraManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/land/AreaBlocker.h"
#include "world/land/TapToClear.h"
#include "world/land/TapToClearSwitch.h"
#include "world/travel/SceneTransitionManager.h"

namespace
{
constexpr float cameraMoveTime = 0.25f;

/// What is done to one of them may take another off the board: ask each for its level first.
std::vector<BaseItemScript*> ItemsOnBoard()
{
    return GameLevel::Current ? GameLevel::Current->Ground->GetAllItems() : std::vector<BaseItemScript*>();
}

std::vector<int> KindsOnBoard()
{
    std::vector<int> kinds;
    for (const BaseItemScript* item : ItemsOnBoard())
        kinds.push_back(item->uniqueId);
    return kinds;
}

/// The camera looks down at a slant, so this isn't the cell below it.
glm::ivec2 CellInView()
{
    // A view whose middle meets no ground falls back to the camera's own position.
    const auto ground = CameraManager::instance->GroundAt(Screen::Size() / 2.f);
    return GridUtil::ToGridPoint(ground.value_or(Camera::Main()->Object().Position()));
}
}

float BoardCheats::_MergeAllItems()
{
    // Items are sorted by kind before any merge, so the loop over the board is over when merging
    // starts to change it.
    OrderedMap<int, std::vector<BaseItemScript*>> groups;
    for (BaseItemScript* item : ItemsOnBoard())
        if (item->IsItemMergeable() && !item->IsBeingDragged() &&
            item->Level->Ground->IsPositionInteractable(item->GetGridPoint()))
            groups[item->uniqueId].push_back(item);

    float delay = 0;
    // Each group is given the delay that the one before it returned; the last value is the whole
    // duration, 0 without groups.
    for (const auto& [kind, group] : groups)
        delay = BaseItemScript::MergeItems(group, delay);
    return delay;
}

void BoardCheats::_TapAllItems()
{
    for (BaseItemScript* item : ItemsOnBoard())
    {
        if (auto* harvestable = item->Find<Harvestable>(); harvestable && item->Level)
            harvestable->TryToCollect();
        // Harvesting may have taken the item off the board, so its level is asked for again.
        if (auto* storable = item->Find<Storable>();
            storable && item->Level && AppInterface::StoredItemManager->HasRoomFor(*item))
            storable->DidTapItemUi();
    }
}

Routine BoardCheats::PowerMerge()
{
    std::vector<int> before, after = KindsOnBoard();
    do
    {
        co_await Seconds(_MergeAllItems());
        _TapAllItems();
        // After three of kind 1 become one of kind 2, before is {1, 1, 1} and after is {2}, so
        // another round follows; with {2} on both sides the loop ends.
        before = std::exchange(after, KindsOnBoard());
    } while (after != before);
}

BaseItemScript* BoardCheats::_CreateItem(const BaseItemScript& kind)
{
    if (!GameLevel::Current)
        return nullptr;
    AppInterface::CompendiumManager->GainedItem(kind.uniqueId);
    if (const auto* pet = kind.Find<PetParams>())
    {
        AppInterface::PetManager->AddPet(*pet);
        return nullptr;
    }
    GroundManager& ground = *GameLevel::Current->Ground;
    const auto cell = ground.GetFreePositionForItemNearPosition(CellInView(), kind.gridSize, kind.placeableGroundTypes,
                                                                GroundManager::NoItem, kind.uniqueId);
    BaseItemScript* item = cell ? ground.AddItem(kind.uniqueId, cell) : nullptr;
    if (item)
        CameraManager::instance->MoveCameraToObject(*item, cameraMoveTime);
    return item;
}

void BoardCheats::CreateCustomer(const BaseItemScript& customer, BaseItemScript& wish)
{
    const BaseItemScript* placed = _CreateItem(customer);
    if (!placed)
        return;
    // Precondition: the kind passed as customer has an NPCTrader.
    NPCTrader& trader = *placed->Find<NPCTrader>();
    trader.SetDesiredItem(wish);
    trader.showThoughtBubbleOnStart = true;
}

void BoardCheats::CreateWithMergeBonus(const BaseItemScript& kind)
{
    // The flag is tested first, so that a kind that can't spawn a bonus isn't placed at all.
    if (const BaseItemScript* item = kind.canSpawnMergeBonusItem ? _CreateItem(kind) : nullptr)
        item->Level->MergeBonusManager->SpawnMergeBonusItem(*item);
}

void BoardCheats::KillCustomers()
{
    for (BaseItemScript* item : ItemsOnBoard())
        if (const auto* trader = item->Find<NPCTrader>(); trader && trader->isCustomer)
            item->DestroySelf(true, true);
}

void BoardCheats::JumpTo(SceneManifestEntry& level)
{
    AppInterface::UIManager->CloseAllNonOverlayWindows(); // they speak of the place that is left
    AppInterface::SceneTransitionManager->GoToGameLevel(level, false);
}

void BoardCheats::ResetLevel()
{
    GameLevel* level = GameLevel::Current;
    if (!level)
        return;
    // The board is emptied before the default items are set up, or old and new would stand
    // together.
    for (BaseItemScript* item : ItemsOnBoard())
        item->DestroySelf(false, false);
    level->SetupDefaultItems();
    for (const AreaBlocker* blocker : level->Blockers)
        if (auto* cloud = blocker ? blocker->FindAbove<TapToClear>() : nullptr)
        {
            if (auto* cloudSwitch = cloud->FindAbove<TapToClearSwitch>())
            {
                // Of the clouds under one switch, the one shown is reset and the rest are passed
                // over.
                if (cloud != &cloudSwitch->Shown())
                    continue;
                cloudSwitch->Object().SetActive(true);
            }
            cloud->ResetSelf();
        }
    // Comes after the clouds are reset, so that reachability is worked out for the restored level.
    level->UpdateReachability();
}
