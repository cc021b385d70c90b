/*
 * Builds a level from its save or its default items and keeps track of what can be reached, done
 * and selected there. Setup lays land, clouds and items, then starts the blockers, shades what is
 * out of reach and clears cells that must be free. From NotifyEnter to NotifyExit, changes of
 * items that aren't walkable lead to BoardChanged, which renews the shade and marks the answer of
 * AnythingToDo as out of date. Items that find no cell go to an overflow bubble. Selecting an item
 * lets go of the pet, and the other way round.
 */
#include "world/GameLevel.h"

#include "engine/core/OrderedMap.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Timeline.h"
#include "frame/AppInterface.h"
#include "frame/levels/SceneManifest.h"
#include "frame/save/PersistenceManager.h"
#include "items/kinds/Consumable.h"
#include "items/kinds/ConsumableContentsRandomizer.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/rewards/DooberManager.h"
#include "items/rewards/MergeBonusManager.h"
#include "items/storage/ItemOverflowBubble.h"
#include "items/storage/ItemTransportManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/customers/NPCTrader.h"
#include "kitchen/workers/Worker.h"
#include "kitchen/workers/trucks/TruckUnlockSequence.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/gacha/GachaRewardSequence.h"
#include "progression/pets/PetInstance.h"
#include "quests/conditions/MergeChainCondition.h"
#include "ui/SoundManager.h"
#include "world/CameraManager.h"
#include "world/GroundManager.h"
#include "world/films/Interstitial.h"
#include "world/land/AreaBlocker.h"
#include "world/land/LandCluster.h"
#include "world/land/LevelCloudManager.h"
#include "world/land/TapToClear.h"
#include "world/land/TapToClearSwitch.h"
#include "world/travel/SceneTransitionManager.h"

REGISTER_TYPE(GameLevel)

int GameLevel::ItemCount()
{
    return Current ? int(Current->Ground->ItemInstances().size()) : 0;
}

const std::string& GameLevel::LevelIdentifier() const
{
    return AppInterface::SceneTransitionManager->CurrentScene->LevelIdentifier();
}

int GameLevel::UnlockIndex() const
{
    return AppInterface::SceneTransitionManager->CurrentScene->unlockIndex;
}

// ---- Set-up

void GameLevel::OnCreated()
{
    // UpdateReachability starts from this copy and leaves the configured list as it is.
    TransientReachabilityStartLocations = reachabilityStartLocations;
    Ground = FindBelow<GroundManager>();
    CloudManager = FindBelow<LevelCloudManager>();
    if (CloudManager)
        CloudManager->InitializeLevel(LevelIdentifier());
    // The member of the same name hides the class, hence the leading colons.
    MergeBonusManager = FindBelow<::MergeBonusManager>();
}

#ifndef NDEBUG
// Compares just the objects registered for the level; the first with an ID passes, and each later
// one is logged.
static void CheckSavedIDs(const SceneObject& level)
{
    std::set<std::string> known;
    for (const IPersistedObject* object : level.FindAllBelow<IPersistedObject>())
        if (object->RegistrationMode() == PersistedObjectRegistrationMode::Level && !known.insert(object->ID()).second)
            Log::Error("PersistedComponent ID {} is not unique! Make sure the object has a unique name.", object->ID());
}
#endif

// The order matters: saved items must lie on the ground before SetupNewLand looks for empty land,
// the shade must be known before MakeRoom, and IsSetup comes last because MakeRoom looks for
// stacked items while it is false.
void GameLevel::Setup()
{
#ifndef NDEBUG
    CheckSavedIDs(Object());
#endif
    IsTearingDown = false;
    CreateDefaultItems();
    SetUpLand();
    SetUpClouds();

    PersistenceManager& save = *AppInterface::PersistenceManager;
    IsFirstVisit = !save.IsLevelInitialized(LevelIdentifier());
    if (IsFirstVisit)
    {
        // What a visit left that broke off in the middle would stand there twice.
        save.ItemsForLevel(LevelIdentifier()).clear();
        save.SetLevelDirty(LevelIdentifier());
        SetupDefaultItems();
    }
    else
    {
        PlaceSavedItems();
        SetupNewLand();
    }

    StartBlockers();
    UpdateReachability();
    MakeRoom();
    // Marked after the items are laid: a first visit that breaks off earlier counts as a first
    // visit again.
    save.LevelWasInitialized(LevelIdentifier());
    IsSetup = true;
}

void GameLevel::PlayMusic() const
{
    if (BGM && AppInterface::SoundManager)
        AppInterface::SoundManager->ChangeBackgroundMusic(BGM);
}

void GameLevel::SetUpLand()
{
    Ground->Setup(*this);
    if (ClusterObject)
        for (const SceneObject* child : ClusterObject->Children())
            if (auto* cluster = child->Find<LandCluster>(); cluster && child->IsActiveInHierarchy())
                cluster->SetupClearedCluster();
    Ground->EmptyAllNonareaPoints();
}

void GameLevel::SetUpClouds()
{
    for (TapToClearSwitch* cloudSwitch : Object().FindAllBelow<TapToClearSwitch>(false))
        cloudSwitch->Setup();
    for (TapToClear* cloud : Object().FindAllBelow<TapToClear>(false))
        cloud->Setup();
}

void GameLevel::PlaceSavedItems()
{
    PersistenceManager& save = *AppInterface::PersistenceManager;
    // Walks over a copy, since records are erased from the save on the way.
    for (const auto records = save.ItemsForLevel(LevelIdentifier()); const auto& [id, record] : records)
    {
        // Games were killed while a finger held an item beside the grid, and had saved it there.
        if (!Ground->nodeBounds.Contains(record->Position()))
        {
            save.ItemsForLevel(LevelIdentifier()).erase(id);
            save.SetLevelDirty(LevelIdentifier());
            AddItemToOverflow(record);
            continue;
        }
        // A record marked so is set up as new just once; if AddItem gives no item, the mark stays
        // for the next load.
        const bool isNew = record->reinitializeOnNextLoad;
        const BaseItemScript* item = Ground->AddItem(record, false, isNew);
        if (!item || !isNew)
            continue;
        item->ItemData()->reinitializeOnNextLoad = false;
        save.SetLevelDirty(LevelIdentifier());
    }
}

/// They come to life once, to know their states, and stay out of sight.
void GameLevel::CreateDefaultItems()
{
    if (!defaultItemsParent)
        return;
    defaultItemsParent->SetActive(true);
    defaultItemsParent->SetActive(false);
}

// Without isWantedAt, all default items are laid. Each original gets its default state first,
// because its own record is what AddItem receives.
void GameLevel::SetupDefaultItems(const std::function<bool(glm::ivec2)>& isWantedAt)
{
    if (!defaultItemsParent)
        return;
    for (BaseItemScript* original : defaultItemsParent->FindAllBelow<BaseItemScript>())
    {
        if (isWantedAt && !isWantedAt(original->GetGridPoint()))
            continue;
        original->Setup();
        original->LoadDefaultState();
        if (auto* randomizer = original->Find<ConsumableContentsRandomizer>())
            randomizer->Roll(); // its copy can't tell this record from an old one
        Ground->AddItem(original->ItemData(), false, true);
    }
}

/// Nobody can empty land under fog. Where nothing lies there, an update has added it to a town that was saved before.
void GameLevel::SetupNewLand()
{
    CellSet newLand(Ground->nodeBounds);
    for (const TapToClear* cloud : Object().FindAllBelow<TapToClear>(false))
    {
        // Collects the cells of the blockers under this cloud. A single item on them keeps the
        // whole cloud as it was saved: of six cells with one taken, none joins newLand.
        CellSet land(Ground->nodeBounds);
        for (const AreaBlocker* blocker : cloud->Object().FindAllBelow<AreaBlocker>(false))
            for (const glm::ivec2 cell : blocker->BlockedArea())
                land.Add(cell);
        if (std::ranges::none_of(land, [&](glm::ivec2 cell) { return Ground->GetItemInPosition(cell); }))
            for (const glm::ivec2 cell : land)
                newLand.Add(cell);
    }
    // Laid after all clouds were looked at, so that new items don't make another cloud's cells
    // look taken.
    if (!newLand.empty())
        SetupDefaultItems([&](glm::ivec2 cell) { return newLand.Contains(cell); });
}

void GameLevel::StartBlockers()
{
    // Starts from an empty list, so that another Setup doesn't list a blocker twice. Blockers that
    // don't run are listed, but neither started nor listened to.
    Blockers.clear();
    for (AreaBlocker* blocker : Object().FindAllBelow<AreaBlocker>())
    {
        Blockers.push_back(blocker);
        if (!blocker->IsRunning())
            continue;
        blocker->StartBlocking();
        blocker->StoppedBlocking.Add(this, &GameLevel::FogLifted);
    }
}

// ---- Coming and going

void GameLevel::NotifyEnter()
{
    const auto clouds = Object().FindAllBelow<TapToClear>(false);
    const auto truck = std::find_if(clouds.begin(), clouds.end(),
                                    [](TapToClear* cloud) { return cloud->isFoodTruck && cloud->CanDestroy(); });
    // While a food truck's cloud can still be cleared, the load isn't fetched here, and the view
    // jumps to the first such cloud.
    IsWaitingToTransportItems = truck != clouds.end();
    if (IsWaitingToTransportItems && CameraManager::instance)
        CameraManager::instance->MoveCameraToLocation((*truck)->Object().Position());

    SetAnythingToDoDirty();
    Ground->ItemUpdated.Add(this,
                            [this](const BaseItemScript& item, GroundManager::Action)
                            {
                                // Walkable items leave the way open, so their changes don't start
                                // a new search.
                                if (!item.isWalkable)
                                    BoardChanged();
                            });
    Entered.Raise(); // the trucks arrive, from which the load comes
    if (Type() == LevelType::HOME && !IsWaitingToTransportItems && AppInterface::ItemTransportManager)
        AppInterface::ItemTransportManager->LoadItems();
}

void GameLevel::NotifyExit()
{
    // A held item is put down while the level still listens to ItemUpdated.
    if (CameraManager::instance)
        CameraManager::instance->PutDown();
    Exited.Raise();
    Ground->ItemUpdated.RemoveAll(this);
}

// ---- What is in the way

void GameLevel::MakeRoom()
{
    const std::vector<BaseItemScript*> items = Ground->GetAllItems();
    for (const BaseItemScript* item : items)
        if (auto* worker = item->Find<Worker>(); worker && !item->IsItemShaded())
            worker->StepAside();
    for (BaseItemScript* item : items)
    {
        const glm::ivec2 cell = item->GetGridPoint();
        const GroundType ground = Ground->GetGroundType(cell);
        // Gifts of the story once landed on what lay there, when the board was full.
        const bool isStacked = !IsSetup && item->isDraggable && Ground->GetItemInPosition(cell) != item;
        // Ground of the wrong type matters for draggable items alone; missing ground and cells
        // kept free matter for the others too.
        const bool isInTheWay = isStacked || Ground->IsKeptFree(cell, item->instanceID, !item->isDraggable) ||
                                ground == GroundType::None ||
                                (item->isDraggable && !GroundTypeUtils::Intersects(ground, item->placeableGroundTypes));
        // Passes over cells that aren't interactable, items larger than one cell, those in the
        // hand, traders, and workers, who have StepAside instead.
        if (!isInTheWay || !Ground->IsPositionInteractable(cell) || item->gridSize != glm::ivec2(1) ||
            item->IsBeingDragged() || item->Find<NPCTrader>() || item->Find<Worker>())
            continue;
        if (const auto free = item->FreeCellNearby(*item, item->uniqueId))
            item->SetGridPoint(*free, true);
        else
        {
            // The bubble takes the record before the item that holds it is destroyed.
            AddItemToOverflow(item->ItemData());
            item->DestroySelf(false, false);
        }
    }
}

void GameLevel::FogLifted()
{
    // The shade is renewed first, since MakeRoom doesn't send workers in the shade aside.
    BoardChanged();
    MakeRoom();
}

// ---- What can be reached and done

void GameLevel::BoardChanged()
{
    UpdateReachability();
    SetAnythingToDoDirty();
}

void GameLevel::UpdateReachability()
{
    if (!useReachability)
        return;
    Ground->ShadeBasedOnReachability(TransientReachabilityStartLocations);
    EnableReachableClouds();
}

void GameLevel::EnableReachableClouds()
{
    OrderedMap<TapToClear*, bool> isReachable;
    for (const Ref<AreaBlocker>& blocker : Blockers)
    {
        if (!blocker || !blocker->Object().IsActiveInHierarchy())
            continue;
        TapToClear* cloud = blocker->FindAbove<TapToClear>();
        if (!cloud)
            continue;
        // Starts as false, and one reachable cell under any of its blockers is enough: with two
        // blockers and one in reach, the cloud is enabled. That is why clouds are switched after
        // the loop. A cloud without an active blocker isn't listed and stays as it is.
        bool& reachable = isReachable[cloud];
        for (const glm::ivec2 cell : blocker->BlockedArea())
            reachable = reachable || Ground->ReachableNodes().Contains(cell);
    }
    for (const auto& [cloud, reachable] : isReachable)
        cloud->SetEnabled(reachable);
}

bool GameLevel::AnythingToDo()
{
    // The search runs when somebody asks after a change; until the next change the stored answer
    // serves.
    if (std::exchange(_anythingToDoDirty, false))
        _anythingToDo = IsThereAnythingToDo();
    return _anythingToDo;
}

bool GameLevel::IsThereAnythingToDo() const
{
    for (const Ref<AreaBlocker>& blocker : Blockers)
        if (TapToClear* cloud = blocker ? blocker->FindAbove<TapToClear>() : nullptr; cloud && cloud->CanDestroy())
            return true;
    // A draggable item counts if it has a next stage and there are enough of its kind to merge;
    // whether it can be consumed isn't asked.
    for (const BaseItemScript* item : Ground->GetAllItems())
        if (item->isDraggable)
        {
            if (item->nextMergeItem && Ground->GetCountOfItem(item->uniqueId, true) >= GroundManager::MinMergeCount)
                return true;
        }
        else if (auto* consumable = item->Find<Consumable>(); consumable && consumable->CanConsume())
            return true;
        else if (const auto* trader = item->Find<NPCTrader>(); trader && trader->desiredItem->HasAnyStored())
            return true;
    return false;
}

// Takes the first of keyItems whose last stage isn't unlocked in the compendium and whose
// mergeable count is 0 or less; none if there is no such item.
BaseItemScript* GameLevel::CurrentKeyItem() const
{
    constexpr int heldBack = 5; // of the first stage, so that nobody must find the very last one
    for (const Ref<BaseItemScript>& item : keyItems)
        if (const BaseItemScript& last = item->LastItemInMergeChain();
            !AppInterface::CompendiumManager->IsItemUnlocked(last.uniqueId) &&
            MergeChainCondition::GetMergeableCount(last, true, true, heldBack) <= 0)
            return item;
    return nullptr;
}

// ---- Selection

void GameLevel::SetSelectedItem(BaseItemScript* item)
{
    BaseItemScript* previous = SelectedItem;
    if (item == previous)
        return;
    if (previous)
        previous->SetSelected(false);
    SelectedItem = item;
    if (item)
    {
        item->SetSelected(true);
        SoundManager::Play(&SoundManager::Tap1);
        item->Renderer()->AnimateBounce();
    }
    // Raised for a null item too, when the selection is cleared. The pet is let go afterwards, so
    // listeners can still find it in SelectedPet.
    SelectedItemChanged.Raise(previous, item);
    if (PetInstance* pet = std::exchange(SelectedPet, nullptr))
        pet->SetSelected(false);
}

void GameLevel::SetSelectedPet(PetInstance* pet)
{
    if (pet == SelectedPet)
        return;
    if (PetInstance* previous = std::exchange(SelectedPet, nullptr))
        previous->SetSelected(false);
    // SelectedPet is set after this call, which lets go of the pet it finds there when the item
    // changes.
    SetSelectedItem(nullptr);
    SelectedPet = pet;
    if (!pet)
        return;
    pet->SetSelected(true);
    SoundManager::Play(&SoundManager::Tap1);
}

// ---- What finds no cell

ItemOverflowBubble* GameLevel::GetOverflowBubble(int itemID) const
{
    // Without a bubble for pets there is nothing to choose, so the lookup is skipped. The ground
    // must be Pets exactly: an item that may stand on other ground as well goes to the common
    // bubble, as does one without a prefab.
    const BaseItemScript* item = petOverflowBubble ? ItemFactory::GetPrefabBaseItem(itemID) : nullptr;
    return item && item->placeableGroundTypes == GroundType::Pets ? petOverflowBubble : overflowBubble;
}

void GameLevel::AddItemToOverflow(const std::shared_ptr<ItemData>& data)
{
    GetOverflowBubble(data->templateID)->AddItem(data);
}

void GameLevel::AddItemToOverflowWithDoober(const std::shared_ptr<ItemData>& data, const glm::vec3& startPoint,
                                            float delay, bool fromUi)
{
    // The item is stored first; the doober only shows its way there, and without a prefab to give
    // the icon it is left out.
    AddItemToOverflow(data);
    if (const BaseItemScript* item = ItemFactory::GetPrefabBaseItem(data->templateID))
        AppInterface::DooberManager->SpawnDoober(startPoint, &GetOverflowBubble(data->templateID)->Object(), delay,
                                                 DooberManager::ItemDooberSize, {}, item->Icon(), fromUi, false);
}
