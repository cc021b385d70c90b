// What an appliance is when it isn't cooking: its recipes, its level and its bonuses.

#include "engine/core/Rounding.h"
#include "frame/levels/SceneManifest.h"
#include "hud/HudWindows.h"
#include "hud/overlays/UIScript.h"
#include "items/model/BaseItemScript.h"
#include "items/storage/StoredItemManager.h"
#include "items/storage/windows/StoredItemQuantityView.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/appliances/ApplianceRecipe.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "kitchen/recipes/RecipeSetInfoExt.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "kitchen/recipes/RecipeViewModel.h"
#include "kitchen/workers/SousGorm.h"
#include "kitchen/workers/trucks/FoodTruck_Index.h"
#include "progression/stats/MutableValueStat.h"
#include "progression/stats/StatUpgradeChain.h"
#include "store/Reward.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/land/UnlockArea.h"

REGISTER_TYPE(ApplianceState)
REGISTER_TYPE(ApplianceScript)

namespace
{
// Passed to the view only for an item that stands in an expedition level; elsewhere the scale is
// left alone.
constexpr float expeditionScale = 0.8f;
// Given both to the label above the appliance and to the alert on screen, so that the two share
// one timing.
constexpr float bonusLabelDelay = 0.75f;
}

// ---- Life

void ApplianceScript::OnStart()
{
    const BaseItemScript& item = *BaseItem();
    BaseItemRendererScript& view = *item.Renderer();
    if (_hasLostItsRecipe)
        NotifyStateChanged();
    // An appliance item can exist without a level. Created is raised only inside one, under the
    // same condition that OnDestroyed tests before it raises Destroyed.
    if (item.Level)
    {
        Created.Raise(*this);
        if (item.Level->Type() == LevelType::EXPEDITION)
            view.SetScaleFactor(expeditionScale);
    }

    // Bonuses are worked out once for the state the appliance starts with, and again whenever the
    // storage reports a removed item.
    UpdateDiscoveryBonuses();
    // LevelChanged hears of changes alone, so the level that holds at the start has to be put on
    // the model here.
    ShowLevelOnModel();
    AppInterface::StoredItemManager->ItemRemoved.Add(this, &ApplianceScript::UpdateDiscoveryBonuses);
    // Sorts the recipes once into the two lists that HasCookableSignatureDish and HasNeededRecipe
    // search. Until this has run both lists are empty and both methods answer false.
    for (const Recipe& recipe : RecipeInfos())
        (RecipeInfoExt::IsSignatureDish(recipe) ? _signatureRecipes : _normalRecipes)
            .push_back(std::make_shared<ApplianceRecipe>(recipe, this));
    if (levelUpgradeChain)
        levelUpgradeChain->Initialize();

    if (alwaysShowTimerUI)
        item.UI()->ShowProgressUI(true, this);
    if (IsCookingReady())
        view.SpawnTappableEffect();
    if (item.Level && InternalState->notification.IsValid())
        ScheduleNotification();
    if (const UnlockArea* area = item.Level ? item.Level->Ground->GetOwningArea(item.GetGridPoint()) : nullptr)
        view.SetModelRotation(area->itemRotation);
}

void ApplianceScript::OnEnabled()
{
    // The listener is held only while the component is enabled. OnDisabled removes the same one,
    // so switching the component off and on doesn't register it twice.
    if (levelIndex)
        levelIndex->AddValueChanged(this, &ApplianceScript::LevelChanged);
}

void ApplianceScript::OnDisabled()
{
    if (levelIndex)
        levelIndex->RemoveValueChanged(this, &ApplianceScript::LevelChanged);
}

void ApplianceScript::OnDestroyed()
{
    if (BaseItem() && BaseItem()->Level)
        Destroyed.Raise(*this);
}

ApplianceScript* ApplianceScript::WithInstanceId(std::int64_t instanceID)
{
    // Gives null without a current level or its ground, for an unknown id and for an entry that
    // holds no item. Callers have to test the result.
    const GameLevel* level = GameLevel::Current;
    const auto* item = level && level->Ground ? level->Ground->ItemInstances().Get(instanceID) : nullptr;
    return item && *item ? (*item)->Find<ApplianceScript>() : nullptr;
}

void ApplianceScript::Celebrate(const std::string& source) const
{
    const Purchasing::Reward reward{.goldAmount = goldReward, .gemsAmount = gemReward, .energyAmount = energyReward};
    reward.LogGranted(source, BaseItem());
    ShowCelebrationMenu("New Appliance!", BaseItem()->Icon(), 0, energyReward, gemReward, goldReward, expReward);
}

// ---- Its recipes

std::vector<PryxParameters::RecipeSetInfo> ApplianceScript::RecipeSetInfos() const
{
    std::vector<PryxParameters::RecipeSetInfo> sets;
    for (const std::string& identifier : recipeSetIdentifiers)
        sets.push_back(RecipeSetInfoExt::Named(identifier));
    return sets;
}

std::vector<ApplianceScript::Recipe> ApplianceScript::RecipeInfos() const
{
    std::vector<Recipe> recipes;
    // Keeps the order of recipeSetIdentifiers and, within a set, the order of its recipes. The
    // list is built anew at each call, so hold on to the result instead of calling this repeatedly
    // in a loop.
    for (const auto& set : RecipeSetInfos())
        for (Recipe& recipe : RecipeSetInfoExt::RecipesInfos(set))
            recipes.push_back(std::move(recipe));
    return recipes;
}

bool ApplianceScript::HasRecipe(const Recipe& recipe) const
{
    // Compares only the name of the recipe's set. It says that the recipe belongs here, not that
    // it may be cooked yet; MayCook decides that.
    return std::count(recipeSetIdentifiers.begin(), recipeSetIdentifiers.end(), recipe.RecipeSet()) > 0;
}

bool ApplianceScript::MayCook(const Recipe& recipe) const
{
    // Both gates must be open. The level compared is the one that counts from 1: a recipe that
    // requires level 3 opens when levelIndex holds 2.
    return AppInterface::RecipeUnlockManager->IsUnlocked(recipe) && ApplianceLevel() >= recipe.RequiredApplianceLevel();
}

std::optional<ApplianceScript::Recipe> ApplianceScript::GetRecipeInfo(const BaseItemScript& item) const
{
    // Looks through all yields of a recipe, not just the main one, and compares them by item name.
    // If several recipes make the item, the first in the order of RecipeInfos wins; if none does,
    // the result is empty.
    for (const Recipe& recipe : RecipeInfos())
        for (const auto& [name, count] : RecipeInfoExt::Yields(recipe))
            if (name == item.Name())
                return recipe;
    return {};
}

std::shared_ptr<RecipeViewModel> ApplianceScript::CookingRecipe() const
{
    // Each call wraps the recipe in a new view model, so two results are different objects even
    // for the same dish.
    return _cookingRecipe ? std::make_shared<RecipeViewModel>(*_cookingRecipe) : nullptr;
}

bool ApplianceScript::HasSignatureDishes() const
{
    const auto sets = RecipeSetInfos();
    return std::any_of(sets.begin(), sets.end(), [](const auto& set) { return set.IsSignatureDishSet(); });
}

bool ApplianceScript::HasCookableSignatureDish() const
{
    return std::any_of(_signatureRecipes.begin(), _signatureRecipes.end(),
                       [](const auto& recipe) {
                           // A dish that has been discovered no longer counts, however well
                           // stocked the pantry is. The main yield must have an item, as it is
                           // used without a test.
                           return !recipe->MainYieldQuantity().Item->IsDiscovered() && recipe->IsUnlocked() &&
                                  recipe->HasIngredients();
                       });
}

bool ApplianceScript::HasNeededRecipe() const
{
    return std::any_of(_normalRecipes.begin(), _normalRecipes.end(),
                       [](const auto& recipe) {
                           return recipe->HasIngredients() && recipe->IsUnlocked() &&
                                  recipe->MainYieldQuantity().Item->IsNeeded();
                       });
}

void ApplianceScript::SetSelectedRecipe(std::shared_ptr<ApplianceRecipe> recipe)
{
    Select(_selectedRecipe, std::move(recipe));
}

void ApplianceScript::SetSelectedSignatureRecipe(std::shared_ptr<ApplianceRecipe> recipe)
{
    Select(_selectedSignatureRecipe, std::move(recipe));
}

void ApplianceScript::Select(std::shared_ptr<ApplianceRecipe>& selection, std::shared_ptr<ApplianceRecipe> recipe)
{
    if (selection == recipe)
        return;
    // The selection is replaced before anybody is told, so a view that asks again already sees the
    // new state. Going from one recipe to another notifies both; clearing the selection notifies
    // the old one alone.
    const auto previous = std::exchange(selection, recipe);
    for (const auto& changed : {previous, recipe})
        if (changed)
            changed->RaisePropertyChanged("IsSelected");
    RaisePropertyChanged("SelectedRecipe");
}

// ---- Its level

int ApplianceScript::ApplianceLevel() const
{
    // The stat counts from 0 and the level from 1: index 0 is level 1, index 4 is level 5. An
    // appliance without the stat stays at level 1.
    return levelIndex ? levelIndex->IntValue() + 1 : 1;
}

float ApplianceScript::CookSpeedBoost() const
{
    // Rounds to hundredths by way of whole percents: 1.254 becomes 125.4, then 125, then 1.25.
    return float(ToNearest(double(cookSpeed.Value() * 100))) / 100;
}

void ApplianceScript::LevelChanged()
{
    RaisePropertyChanged("ApplianceLevel");
    ShowLevelOnModel();
}

void ApplianceScript::ShowLevelOnModel() const
{
    // The model takes the index that counts from 0, not the result of ApplianceLevel. Appliances
    // without a truck model below them are left as they are.
    if (auto* model = FindBelow<FoodTruck_Index>(); model && levelIndex)
        model->SetTruckLevel(levelIndex->IntValue());
}

bool ApplianceScript::HasBonusOf(const BaseItemScript& dish) const
{
    // The two lists run in parallel: effect i belongs to dish i. Stopping at the shorter one keeps
    // a surplus entry in either from being read out of range.
    for (std::size_t i = 0; i < std::min(discoveredItemEffects.size(), discoveredItemEffectTriggers.size()); ++i)
        if (discoveredItemEffectTriggers[i]->uniqueId == dish.uniqueId)
            return discoveredItemEffects[i]->ActiveCount() > 0;
    return false;
}

/// A bonus is earned once its dish has been made and served.
void ApplianceScript::UpdateDiscoveryBonuses()
{
    // Counts the dishes that qualify now, including those whose bonus was already active, because
    // the level below is set to the total and not raised by a step.
    int earned = 0;
    for (std::size_t i = 0; i < std::min(discoveredItemEffects.size(), discoveredItemEffectTriggers.size()); ++i)
    {
        const BaseItemScript& dish = *discoveredItemEffectTriggers[i];
        // A discovered dish doesn't count while any of it is still stored. That is why this method
        // listens to ItemRemoved: taking out the last one can earn the bonus.
        if (!dish.IsDiscovered() || dish.HasAnyStored())
            continue;
        ++earned;
        // This method runs after many removals. The test of the active count keeps a bonus from
        // being switched on and announced again each time.
        if (Stats::StatModifier& bonus = *discoveredItemEffects[i]; bonus.ActiveCount() <= 0)
        {
            bonus.SetActiveCount(1);
            bonus.SpawnEffectLabel(BaseItem()->GetPosition(), bonusLabelDelay);
            TellOfBonus(dish);
        }
    }
    // With two dishes earned the index becomes 2, which ApplianceLevel reports as level 3.
    if (levelIsSigDishBased && levelIndex)
        levelIndex->SetMutableValue(earned);
}

/// The guest who was served may stand where the appliance can't be seen.
void ApplianceScript::TellOfBonus(const BaseItemScript& dish) const
{
    // The effect's text belongs to the recipe, so the dish is traced back to it. If no recipe here
    // yields the dish, no alert appears.
    if (const auto recipe = GetRecipeInfo(dish))
        AppInterface::UIManager->SpawnFadingAlertLabel(
            StringExtensions::GetLocalizedString("Yours for good: {0}", recipe->LocalizedSignatureDishEffect()),
            dish.Icon(), {}, bonusLabelDelay);
}
