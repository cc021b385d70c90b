#pragma once

#include "engine/core/RetryPause.h"
#include "frame/save/PersistedManager.h"
#include "progression/pets/PetData.h"

#include <glm/vec3.hpp>
#include <map>
#include <optional>

class BaseItemScript;
class Consumable;
class PetFloaterUI;
class PetParams;
class PetViewModel;
class WandererAction;

class PetManagerState : public StateRecord
{
public:
    std::map<std::int64_t, PetData> pets; // by instance id

    DESCRIBE(PetManagerState, (StateRecord), (pets))
};

namespace Managers
{
/// The player's pets: they move in, grow on food from the pantry, and now and then bring a gift.
class PetManager : public PersistedManager<PetManagerState>
{
public:
    Ref<Consumable> petGiftPrefab;
    Ref<WandererAction> chargeAction;               // while a gift waits
    std::vector<Ref<WandererAction>> allPetActions; // the tables name them
    Ref<PetFloaterUI> tapUIPrefab;

    /// With the place where it appears, if it has one.
    Event<PetViewModel&, const std::optional<glm::vec3>&> PetAdded;

    /// The oldest first.
    std::vector<std::shared_ptr<PetViewModel>> Pets() const;
    /// None when no pet has this id.
    std::shared_ptr<PetViewModel> GetPetViewModel(std::int64_t instanceID) const;

    /// A pet that the tables don't know is logged and stays away.
    void AddPet(const PetParams& petPrefab, const std::optional<glm::vec3>& position = {});
    /// One piece from the pantry, if it is there and the pet wants it.
    void FeedPetItem(std::int64_t instanceID, const BaseItemScript& foodItem);
    void FeedPetAmount(std::int64_t instanceID, int value);
    /// Puts the gift on the board. False when none waits or no cell is free.
    bool CollectPetDrops(std::int64_t instanceID, const glm::vec3& position);
    static std::vector<BaseItemScript*> GenerateDrops(const PetViewModel& pet, int levelIndex);
    void UpdatePetData(const PetData&) { NotifyStateChanged(); }

    void DEBUG_LevelPets(int change);
    void DEBUG_FeedPets(int change);

    using PersistedManager::LoadState;
    void LoadState(const std::shared_ptr<StateRecord>& record) override;
    void LoadDefaultState() override;

    DESCRIBE(PetManager, (ObservableComponent), (petGiftPrefab, chargeAction, allPetActions, tapUIPrefab, Pets))

private:
    void OnFrame() override;
    /// None, with a line in the log, for a pet that this version doesn't know.
    PetViewModel* AddViewModel(PetData& data);
    static void StartNextGift(PetViewModel& pet);
    void MendClocks();

    std::map<std::int64_t, std::shared_ptr<PetViewModel>> _viewModels;
    RetryPause _clockPause;
};
}
