/*
 * Keeps two maps by instance id in step: the saved records in InternalState and the view models
 * that windows and the board see. A view model shares its PetData with the record, so a change
 * here writes to the data first and then tells listeners through the pet's properties. Gifts go
 * round in a circle: OnFrame marks a gift as ready once its time has passed, CollectPetDrops puts
 * it on the board, and StartNextGift sets the next time. Food comes in through FeedPetItem, which
 * pays with a piece from the pantry, or directly through FeedPetAmount.
 */
#include "progression/pets/PetManager.h"

#include "frame/AppInterface.h"
#include "frame/save/UniqueIDManager.h"
#include "frame/time/GameTime.h"
#include "items/kinds/Consumable.h"
#include "items/model/BaseItemScript.h"
#include "items/storage/StoredItemManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "progression/pets/PetFloaterUI.h"
#include "progression/pets/PetInfoExt.h"
#include "progression/pets/PetLevelInfoExt.h"
#include "progression/pets/PetParams.h"
#include "progression/pets/PetViewModel.h"
#include "progression/wandering/WandererAction.h"
#include "reports/analytics/CustomEvents.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/PlayersView.h"

REGISTER_TYPE(PetManagerState)
REGISTER_TYPE(Managers::PetManager)

using Managers::PetManager;

// ---- Who lives here

void PetManager::LoadState(const std::shared_ptr<StateRecord>& record)
{
    PersistedManager::LoadState(record);
    // The view models point into the record that they were built from, so the old ones go before
    // the loop builds new ones over the loaded record.
    _viewModels.clear();
    // The record of an unknown pet stays: a later version may know it again.
    for (auto& [instanceID, data] : InternalState->pets)
        AddViewModel(data);
}

void PetManager::LoadDefaultState()
{
    PersistedManager::LoadDefaultState();
    _viewModels.clear();
}

PetViewModel* PetManager::AddViewModel(PetData& data)
{
    std::shared_ptr<PetViewModel> pet;
    // The constructor throws for a pet that the items or tables don't know, and then the pointer
    // stays null. The shared pointer points at this one entry but owns the whole record, so the
    // data lives as long as the view model. Entries of a std::map don't move when others are added
    // or erased, which keeps the address good.
    Guarded("A pet stays away",
            [&] { pet = std::make_shared<PetViewModel>(std::shared_ptr<PetData>(InternalState, &data)); });
    // No null gets into the map, so the loops over it use the pointers without a check.
    if (pet)
        _viewModels[data.instanceID] = pet;
    return pet.get();
}

std::vector<std::shared_ptr<PetViewModel>> PetManager::Pets() const
{
    std::vector<std::shared_ptr<PetViewModel>> pets;
    for (const auto& [instanceID, pet] : _viewModels)
        pets.push_back(pet);
    return pets;
}

std::shared_ptr<PetViewModel> PetManager::GetPetViewModel(std::int64_t instanceID) const
{
    const auto found = _viewModels.find(instanceID);
    return found == _viewModels.end() ? nullptr : found->second;
}

void PetManager::AddPet(const PetParams& petPrefab, const std::optional<glm::vec3>& position)
{
    const BaseItemScript& item = *petPrefab.BaseItem();
    const std::int64_t instanceID = AppInterface::UniqueIDManager->GetUniqueID();
    PetData& data = InternalState->pets[instanceID];
    // The fields are filled in before AddViewModel runs, because it looks the item up by prefabID
    // and files the view model under instanceID.
    data.prefabID = item.uniqueId;
    data.instanceID = instanceID;
    data.readyToCollect = true; // nobody moves in with empty paws
    data.name = item.displayName;

    PetViewModel* pet = AddViewModel(data);
    if (!pet)
    {
        // The entry was made above by the map's operator[]. Without this a refused pet would stay
        // in the record. The reference to the data is dead from here on.
        InternalState->pets.erase(instanceID);
        return;
    }
    // This time isn't watched yet, as the first gift is ready already. Collecting that gift sets a
    // new one.
    StartNextGift(*pet);
    NotifyStateChanged();
    RaisePropertyChanged("Pets");
    PetAdded.Raise(*pet, position);
    AnalyticsEventService::CustomEvents::LogPet(instanceID);
}

// ---- Food

void PetManager::FeedPetItem(std::int64_t instanceID, const BaseItemScript& foodItem)
{
    const auto pet = GetPetViewModel(instanceID);
    if (!pet || pet->IsMaxLevel())
        return;
    // Food is matched by address, not by id, so the caller has to pass the very item that the
    // pet's food list refers to.
    const auto food = std::find_if(pet->_foodInfos.begin(), pet->_foodInfos.end(),
                                   [&](const PetFoodInfo& info) { return info.FoodItem == &foodItem; });
    // Taking the piece out of the pantry is the last condition, so nothing is spent on food that
    // this pet doesn't eat or that is worth nothing to it.
    if (food == pet->_foodInfos.end() || food->Value <= 0 ||
        !AppInterface::StoredItemManager->RemoveItemID(foodItem.uniqueId, 1))
        return;
    AnalyticsEventService::CustomEvents::LogItemSpent("PetManager", &foodItem, pet->Item(), 1);
    FeedPetAmount(instanceID, food->Value);
}

void PetManager::FeedPetAmount(std::int64_t instanceID, int value)
{
    const auto pet = GetPetViewModel(instanceID);
    if (!pet || pet->IsMaxLevel())
        return;
    PetData& data = *pet->_data;
    const int levelBefore = data.levelIndex;
    // A negative value takes food away, down to zero, but no level is lost.
    data.food = std::max(0, data.food + value);
    // One meal can bring several levels. With 5 in store, 40 fed and needs of 10 and then 20, the
    // store goes 45, 35, 15 and the pet rises by two if the level after that needs more than 15.
    // The need is subtracted before the index moves, since FoodToNextLevel reads the index. What
    // is left over at the highest level stays in the store.
    while (!pet->IsMaxLevel() && data.food >= pet->FoodToNextLevel())
    {
        data.food -= pet->FoodToNextLevel();
        ++data.levelIndex;
        AnalyticsEventService::CustomEvents::LogPet(instanceID);
    }
    NotifyStateChanged();

    pet->RaisePropertiesChanged(PetViewModel::FeedProperties);
    if (data.levelIndex > levelBefore)
        pet->RaisePropertiesChanged(PetViewModel::LevelUpProperties);
}

// ---- Gifts

static TimeSpan GiftTime(const PetViewModel& pet)
{
    return PetLevelInfoExt::RewardTime(pet.LevelInfo(pet.LevelIndex()));
}

void PetManager::OnFrame()
{
    if (_viewModels.empty())
        return;
    // The clocks are mended before the check below, so that it already sees the corrected times in
    // this frame.
    if (_clockPause.IsOver())
        MendClocks();
    const DateTime now = GameTime::Now();
    // A pet whose gift is ready is passed over, so listeners hear of each gift once and gifts
    // don't pile up.
    for (const auto& [instanceID, pet] : _viewModels)
        if (PetData& data = *pet->_data; !data.readyToCollect && now > data.nextChargeTime)
        {
            data.readyToCollect = true;
            NotifyStateChanged();
            pet->RaisePropertyChanged("HasDropsAvailable");
        }
}

void PetManager::MendClocks()
{
    // Begins the pause that OnFrame waits for, which keeps this from running every frame. Pets
    // with a ready gift are left out, because their time isn't read until the next gift starts.
    _clockPause.Begin();
    for (const auto& [instanceID, pet] : _viewModels)
        if (!pet->_data->readyToCollect && GameTime::PutRight(pet->_data->nextChargeTime, GiftTime(*pet)))
            NotifyStateChanged();
}

void PetManager::StartNextGift(PetViewModel& pet)
{
    pet._data->nextChargeTime = GameTime::Now() + GiftTime(pet);
}

std::vector<BaseItemScript*> PetManager::GenerateDrops(const PetViewModel& pet, int levelIndex)
{
    return RandomDropData::GenerateDrops(PetLevelInfoExt::GetRandomDropData(pet.LevelInfo(levelIndex)));
}

bool PetManager::CollectPetDrops(std::int64_t instanceID, const glm::vec3& position)
{
    const auto pet = GetPetViewModel(instanceID);
    if (!pet || !pet->HasDropsAvailable())
        return false;
    GroundManager& ground = *GameLevel::Current->Ground;
    const BaseItemScript& kind = *petGiftPrefab->BaseItem();
    const auto cell = ground.GetRandomFreeGridPointForItem(kind.gridSize, kind.placeableGroundTypes, -1);
    if (!cell)
        return false;
    // The contents are rolled at the pet's present level and before the gift is placed. If a
    // drop's text is malformed and this throws, no empty gift is left on the board and the pet
    // still has its own.
    const auto drops = GenerateDrops(*pet, pet->LevelIndex());
    BaseItemScript* gift = ground.AddItem(kind.uniqueId, cell);
    if (!gift)
        return false;

    gift->Find<Consumable>()->SetItemsToDrop(drops);
    // Changed only now that the gift lies on the board: each early return above leaves it waiting
    // for another try. The next wait counts from this moment, so with a wait of two hours a gift
    // fetched five hours late still puts the next one two hours ahead.
    pet->_data->readyToCollect = false;
    StartNextGift(*pet);
    NotifyStateChanged();

    gift->Renderer()->FlyIn(position);
    BringIntoSight(gift->GetPosition());
    AnalyticsEventService::CustomEvents::LogItemGained("PetManager", pet->Item(), gift, 1);
    pet->RaisePropertyChanged("HasDropsAvailable");
    return true;
}

// ---- For developers

void PetManager::DEBUG_LevelPets(int change)
{
    for (const auto& pet : Pets())
    {
        // Clamped at both ends: a change of -5 at index 1 gives 0.
        pet->_data->levelIndex =
            std::clamp(pet->LevelIndex() + change, 0, PetInfoExt::MaxPetLevelIndex(pet->PetInfo()));
        pet->RaisePropertiesChanged(PetViewModel::LevelUpProperties);
    }
}

void PetManager::DEBUG_FeedPets(int change)
{
    for (const auto& pet : Pets())
        FeedPetAmount(pet->InstanceID(), change);
}
