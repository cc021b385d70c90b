#pragma once

#include "engine/core/Sprite.h"
#include "params/records/PetInfo.h"
#include "params/records/PetLevelInfo.h"
#include "progression/pets/PetData.h"
#include "progression/pets/PetFoodInfo.h"
#include "ui/binding/ObservableObjectBase.h"

class PetParams;
namespace Managers
{
class PetManager;
}

/// A pet as windows and the board see it. Its manager feeds it and takes its gifts.
class PetViewModel : public ObservableObjectBase
{
public:
    static const std::vector<std::string_view> LevelUpProperties, FeedProperties;

    /// Throws std::invalid_argument for a pet that the items or the tables don't know.
    explicit PetViewModel(std::shared_ptr<PetData> data);

    std::int64_t InstanceID() const { return _data->instanceID; }
    PetParams* Prefab() const;
    BaseItemScript* Item() const;
    PryxParameters::PetInfo PetInfo() const;
    /// Of the highest level that exists at or below this one.
    PryxParameters::PetLevelInfo LevelInfo(int levelIndex) const;
    Sprite Icon() const;

    std::string Name() const { return _data->name; }
    void SetName(const std::string& name);
    /// The name that the player gave it, or else its kind in the player's language.
    std::string ShownName() const;
    /// None while it has only its kind's, in whose place a name is typed.
    std::string TypedName() const;
    void SetTypedName(const std::string& name);
    bool IsSelected() const { return _isSelected; }
    void SetIsSelected(bool isSelected);

    int LevelIndex() const { return _data->levelIndex; }
    int Level() const { return LevelIndex() + 1; }
    bool IsMaxLevel() const;
    int Food() const { return _data->food; }
    int FoodToNextLevel() const;
    float FoodProgress() const;
    std::vector<PetFoodInfo> FoodInfos() const { return _foodInfos; }

    bool HasDropsAvailable() const { return _data->readyToCollect; }
    std::vector<Ref<BaseItemScript>> NewRewardsAtCurrentLevel() const;

    DESCRIBE(PetViewModel, (ObservableObjectBase),
             (InstanceID, Item, Icon, Name, SetName, ShownName, TypedName, SetTypedName, IsSelected, LevelIndex, Level,
              IsMaxLevel, Food, FoodToNextLevel, FoodProgress, FoodInfos, HasDropsAvailable, NewRewardsAtCurrentLevel))

private:
    friend class Managers::PetManager;

    std::shared_ptr<PetData> _data;
    Ref<BaseItemScript> _item;
    std::vector<PetFoodInfo> _foodInfos;
    bool _isSelected = false;
};
