/*
 * Joins a pet's saved data with its item and its rows in the tables. Levels, progress and rewards
 * are worked out from the data at each call, so whoever changes the data has to raise the names of
 * the properties that follow from it; the two lists below serve the manager for that. The
 * constructor turns away a pet without an item or rows, which the later lookups build on.
 */
#include "progression/pets/PetViewModel.h"

#include "engine/draw/Artist.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "params/IParameterManager.h"
#include "progression/pets/PetInfoExt.h"
#include "progression/pets/PetLevelInfoExt.h"
#include "progression/pets/PetManager.h"
#include "progression/pets/PetParams.h"
#include "ui/binding/StringExtensions.h"

REGISTER_TYPE(PetData)
REGISTER_TYPE(PetFoodInfo)
REGISTER_TYPE(PetViewModel)

const std::vector<std::string_view> PetViewModel::LevelUpProperties = {
    "Level", "LevelIndex", "FoodToNextLevel", "IsMaxLevel", "FoodProgress", "NewRewardsAtCurrentLevel"};
// FoodProgress stands in both lists, because it depends on the food as well as on what the level
// needs.
const std::vector<std::string_view> PetViewModel::FeedProperties = {"Food", "FoodProgress"};

PetViewModel::PetViewModel(std::shared_ptr<PetData> data)
    : _data(std::move(data)), _item(ItemFactory::GetPrefabBaseItem(_data->prefabID))
{
    // The item is checked first, as Prefab looks inside it.
    if (!_item || !Prefab())
        throw std::invalid_argument(fmt::format("Item {} is no pet", _data->prefabID));
    // Called for its exception alone: it throws when the pet has no row of its own or no lowest
    // level, so such a pet fails here and not later in a window.
    LevelInfo(0);
    // A saved index can lie beyond the table. With a highest index of 4, a saved 7 becomes 4, and
    // this is written into the shared record.
    _data->levelIndex = std::clamp(_data->levelIndex, 0, PetInfoExt::MaxPetLevelIndex(PetInfo()));
    _foodInfos = PetInfoExt::CreatePetFoodInfos(PetInfo());
}

BaseItemScript* PetViewModel::Item() const
{
    return _item;
}

PetParams* PetViewModel::Prefab() const
{
    return _item->Find<PetParams>();
}

PryxParameters::PetInfo PetViewModel::PetInfo() const
{
    if (const auto info = AppInterface::ParameterManager->GetParameter<PryxParameters::PetInfo>(_item->Name()))
        return *info;
    throw std::invalid_argument(fmt::format("The table of pets has no {}", _item->Name()));
}

PryxParameters::PetLevelInfo PetViewModel::LevelInfo(int levelIndex) const
{
    if (const auto level = PetInfoExt::GetPetLevelInfo(PetInfo(), std::max(0, levelIndex), true))
        return *level;
    throw std::invalid_argument(fmt::format("The table of pet levels has no {}_0", _item->Name()));
}

Sprite PetViewModel::Icon() const
{
    return _item->Icon();
}

void PetViewModel::SetName(const std::string& name)
{
    if (name == _data->name)
        return;
    _data->name = name;
    // The other two are derived from the name and change with it.
    RaisePropertiesChanged({"Name", "ShownName", "TypedName"});
    AppInterface::PetManager->UpdatePetData(*_data);
}

std::string PetViewModel::ShownName() const
{
    // A typed name is no text key, so it isn't looked up.
    return TypedName().empty() ? StringExtensions::GetLocalizedString(Name()) : Artist::Plain(Name());
}

std::string PetViewModel::TypedName() const
{
    // An unnamed pet carries its item's displayName, and that equality is the sole mark of it.
    return Name() == _item->displayName ? std::string() : Name();
}

void PetViewModel::SetTypedName(const std::string& name)
{
    // An empty text gives the pet its kind's name back. For a pet that has no typed name it
    // changes nothing.
    if (name != TypedName())
        SetName(name.empty() ? _item->displayName : name);
}

void PetViewModel::SetIsSelected(bool isSelected)
{
    if (std::exchange(_isSelected, isSelected) != isSelected)
        RaisePropertyChanged("IsSelected");
}

bool PetViewModel::IsMaxLevel() const
{
    return LevelIndex() >= PetInfoExt::MaxPetLevelIndex(PetInfo());
}

int PetViewModel::FoodToNextLevel() const
{
    return LevelInfo(LevelIndex()).FoodForNextLevel();
}

float PetViewModel::FoodProgress() const
{
    // 5 of 20 gives 0.25. The lower bound of 1 prevents a division by zero where a level needs no
    // food.
    return IsMaxLevel() ? 0 : float(Food()) / float(std::max(1, FoodToNextLevel()));
}

std::vector<Ref<BaseItemScript>> PetViewModel::NewRewardsAtCurrentLevel() const
{
    std::vector<Ref<BaseItemScript>> items;
    // Drops of unknown items are still in this list, with an empty item, and are left out here.
    for (const RandomDropData& drop : PetLevelInfoExt::GetRandomDropData(LevelInfo(LevelIndex())))
        if (drop.item)
            items.push_back(drop.item);
    return items;
}
