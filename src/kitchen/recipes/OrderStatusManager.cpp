/*
 * Works out how near a wanted dish is to the table and where the player has to go next. Initialize
 * subscribes to the game's events and learns from the appliance prefabs which recipe makes which
 * item and which appliances cook it. Answers rest on those tables, on the recorded places of the
 * player's appliances and on the stock. Cook statuses are cached per item; events drop the entries
 * they may have overturned and raise StatusesChanged, so that views ask again. Stock is compared
 * afresh for every order.
 */
#include "kitchen/recipes/OrderStatusManager.h"

#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/customers/NPCTrader.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "world/GameLevel.h"
#include "world/travel/SceneTransitionManager.h"

REGISTER_TYPE(OrderStatusState)
REGISTER_TYPE(OrderStatusManager)

using PryxParameters::RecipeInfo;

namespace
{
OrderStatus StatusOf(const ApplianceScript* appliance, const RecipeInfo& recipe)
{
    // Null means that no object with the recorded id was found. BestAppliance sorts out those that
    // should have been on this level.
    if (!appliance)
        return OrderStatus::ApplianceInOtherLevel;
    if (!appliance->IsCooking())
        return OrderStatus::ReadyToCook;
    if (appliance->CookingRecipeInfo()->Identifier() != recipe.Identifier())
        return OrderStatus::AllAppliancesBusy;
    return appliance->IsCookingReady() ? OrderStatus::FinishedCooking : OrderStatus::Cooking;
}
}

// ---- Start

void OrderStatusManager::Initialize()
{
    QSPersistedManager::Initialize();
    Listen();
    // The inner guard is there so that a faulty recipe costs only itself, the outer one for an
    // appliance whose list cannot be read.
    for (const auto& [id, item] : ItemFactory::AllItemPrefabs())
        if (auto* appliance = item->Find<ApplianceScript>())
            Guarded("An appliance has no recipes",
                    [&]
                    {
                        for (const RecipeInfo& recipe : appliance->RecipeInfos())
                            Guarded("A recipe is left out", [&] { LearnRecipe(recipe, *appliance); });
                    });
}

void OrderStatusManager::LearnRecipe(const RecipeInfo& recipe, ApplianceScript& applianceTemplate)
{
    _faulty.insert(recipe.Identifier()); // until it has been read to its end
    const auto ingredients = RecipeInfoExt::IngredientQuantities(recipe);
    const auto yields = RecipeInfoExt::YieldQuantities(recipe);
    const auto isUnknown = [](const ItemQuantity& entry) { return !entry.Item; };
    if (std::any_of(ingredients.begin(), ingredients.end(), isUnknown) ||
        std::any_of(yields.begin(), yields.end(), isUnknown))
        return; // the factory has said which
    if (yields.empty())
        return Log::Error("Recipe {} yields nothing", recipe.Identifier());

    // The tables are filled only from here on, so a rejected recipe leaves nothing behind but its
    // identifier in _faulty.
    _faulty.erase(recipe.Identifier());
    _applianceTemplates[recipe.Identifier()].emplace_back(&applianceTemplate);
    // When two recipes yield the same item, the one learned last replaces the other, and
    // RecipeToMake knows only that one.
    for (const ItemQuantity& yield : yields)
        _recipes[yield.Item->uniqueId] = recipe;
    for (const ItemQuantity& ingredient : ingredients)
        _ingredients.insert(ingredient.Item->uniqueId);
}

// ---- Answers are remembered until something happens that may change them

void OrderStatusManager::Listen()
{
    using enum OrderStatus;
    // The mask names the statuses an event can overturn; cached answers with another status stay.
    const auto forget = [this](OrderStatus stale) { return [this, stale](auto&&...) { Forget(stale); }; };
    const auto ifCooked = [this](OrderStatus stale)
    { return [this, stale](int id, int) { PantryChanged(id, stale); }; };

    ApplianceScript::Created.Add(this, &OrderStatusManager::RecordAppliance);
    // A start occupies an appliance, so a dish that was ready to cook may now be cooking or find
    // it busy. CookMissingIngredient rests on an ingredient's ReadyToCook and so goes with it.
    ApplianceScript::StartedCooking.Add(this, forget(ReadyToCook | CookMissingIngredient));
    ApplianceScript::FinishedCooking.Add(this, forget(Cooking));
    ApplianceScript::ClaimedItem.Add(
        this, forget(FinishedCooking | AllAppliancesBusy | CookMissingIngredient | MissingIngredient));
    // NotReadyToServe is 1024 - 1, which has all bits from 1 to 512 and so covers every status the
    // cache can hold.
    AppInterface::StoredItemManager->ItemAdded.Add(this, ifCooked(NotReadyToServe));
    AppInterface::StoredItemManager->ItemRemoved.Add(this,
                                                     ifCooked(ReadyToServe | HasIngredients | CookMissingIngredient));
    AppInterface::SceneTransitionManager->ChangedLevel.Add(this, forget(All));
}

void OrderStatusManager::PantryChanged(int itemID, OrderStatus stale)
{
    // An item that no recipe makes or uses cannot change a cook status, so the cache is kept.
    if (_recipes.contains(itemID) || _ingredients.contains(itemID))
        Forget(stale);
    else
        StatusesChanged.Raise(); // somebody may want it as it is
}

void OrderStatusManager::Forget(OrderStatus stale)
{
    std::erase_if(CookStatuses, [stale](const auto& known) { return known.second.IsAnyOf(stale); });
    // Raised even if nothing was dropped, because an order also depends on the stock, which is not
    // in the cache.
    StatusesChanged.Raise();
}

// ---- The player's appliances

void OrderStatusManager::RecordAppliance(ApplianceScript& appliance)
{
    BaseItemScript& item = *appliance.BaseItem();
    item.Destroyed.Add(this, [this] { Forget(OrderStatus::All); }); // it has gone into the overflow bubble, say
    // Its own name may be that of the placeholder from which it came.
    DoAction("AddApplianceAction", {{"applianceID", ItemFactory::GetPrefabBaseItem(item.uniqueId)->Name()},
                                    {"instanceID", item.instanceID},
                                    {"gameLevelID", item.Level->LevelIdentifier()}});
    // Comes after the action, because it raises StatusesChanged and those who then ask need the
    // new place.
    Forget(OrderStatus::All);
}

std::vector<OrderStatusManager::Place>
OrderStatusManager::AppliancesOfTemplate(const ApplianceScript& applianceTemplate) const
{
    // RecordAppliance files each place under the name of the prefab, which is why the template's
    // name is the key.
    const auto* places = AppliancesByID().Get(applianceTemplate.Name());
    return places ? std::vector<Place>(places->begin(), places->end()) : std::vector<Place>();
}

std::vector<OrderStatusManager::Place> OrderStatusManager::AppliancesThatMakeRecipe(const RecipeInfo& recipeInfo) const
{
    std::vector<Place> places;
    if (const auto* templates = _applianceTemplates.Get(recipeInfo.Identifier()))
        for (const auto& applianceTemplate : *templates)
            for (Place& place : AppliancesOfTemplate(*applianceTemplate))
                places.push_back(std::move(place));
    return places;
}

ApplianceScript* OrderStatusManager::MainApplianceFor(const RecipeInfo& recipe) const
{
    // The kind with the fewest recipe sets wins, and the first of equals: of 3, 1 and 1 it is the
    // second. A recipe that was never learned gives null.
    const auto versatility = [](const ApplianceScript* kind) { return kind->recipeSetIdentifiers.size(); };
    const auto* kinds = _applianceTemplates.Get(recipe.Identifier());
    return kinds ? std::ranges::min(*kinds, {}, versatility).Get() : nullptr;
}

ApplianceScript* OrderStatusManager::GetApplianceThatMakesItem(const BaseItemScript& desiredItem) const
{
    // Places whose id finds no object are passed over.
    if (const auto recipe = RecipeToMake(desiredItem))
        for (const auto& [instance, level] : AppliancesThatMakeRecipe(*recipe))
            if (ApplianceScript* appliance = ApplianceScript::WithInstanceId(instance))
                return appliance;
    return nullptr;
}

// ---- Answers

std::optional<RecipeInfo> OrderStatusManager::RecipeToMake(const BaseItemScript& item) const
{
    const auto* recipe = _recipes.Get(item.uniqueId);
    return recipe ? *recipe : std::nullopt;
}

OrderStatusInfo OrderStatusManager::GetOrderStatus(const NPCTrader& trader)
{
    if (trader.IsServed())
        return {OrderStatus::Served};
    return GetOrderStatus(*trader.desiredItem, trader.desiredItemCount);
}

OrderStatusInfo OrderStatusManager::GetOrderStatus(const BaseItemScript& item, int count)
{
    // The count matters only here. With one in store and two wanted, the answer is the cook
    // status, the same as for one.
    if (item.StoredQuantity() >= count)
        return {OrderStatus::ReadyToServe};
    return GetCookStatus(item);
}

OrderStatusInfo OrderStatusManager::GetCookStatus(const BaseItemScript& item, int depth)
{
    if (const auto known = CookStatuses.find(item.uniqueId); known != CookStatuses.end())
        return known->second;
    OrderStatusInfo found = DetermineCookStatus(item, depth);
    // Stored after the search, which may itself add entries for ingredients.
    CookStatuses[item.uniqueId] = found;
    return found;
}

OrderStatusInfo OrderStatusManager::DetermineCookStatus(const BaseItemScript& desiredItem, int depth)
{
    using enum OrderStatus;
    const auto recipe = RecipeToMake(desiredItem);
    if (!recipe)
        return {NoRecipe};
    OrderStatusInfo best = BestAppliance(*recipe);
    const auto missing = ApplianceScript::MissingIngredients(*recipe);
    // Ingredients matter only once a free appliance is here; any other status is the answer
    // already. Below, depth falls by one with each ingredient level, which also ends the search
    // where recipes need each other.
    if (best.status != ReadyToCook || missing.empty())
        return best;

    // An ingredient that can be cooked goes before one that is on the fire.
    if (depth > 0)
        for (const auto& [itself, forIt] :
             {std::pair(ReadyToCook, CookMissingIngredient), std::pair(Cooking, CookingMissingIngredient)})
            for (const BaseItemScript* ingredient : missing)
                if (OrderStatusInfo first = GetCookStatus(*ingredient, depth - 1); first.IsAnyOf(itself | forIt))
                {
                    // Only the status is renamed; recipe and appliance remain the ingredient's. If
                    // the ingredient itself waits for another to be cooked, its answer already
                    // points there, and so the player is led to the deepest step.
                    first.status = forIt;
                    return first;
                }
    // Nothing missing can be cooked or is cooking, or the depth is used up. Recipe and appliance
    // are the dish's own.
    best.status = MissingIngredient;
    return best;
}

OrderStatusInfo OrderStatusManager::BestAppliance(const RecipeInfo& recipe) const
{
    // The starting point has status 2 and no instance. StatusOf gives at least 32, so any
    // appliance that is not gone beats it.
    OrderStatusInfo best{OrderStatus::MissingAppliance, recipe, MainApplianceFor(recipe)};
    // The recipe must have been learned, as the lookup is dereferenced untested. LearnRecipe fills
    // this table before _recipes, so what RecipeToMake returns qualifies.
    for (const auto& applianceTemplate : *_applianceTemplates.Get(recipe.Identifier()))
        for (const auto& [instance, level] : AppliancesOfTemplate(*applianceTemplate))
        {
            const ApplianceScript* here = ApplianceScript::WithInstanceId(instance);
            // Recorded for the level the player is on, yet not found there: it must not pass for
            // one in another level.
            const bool isGone = !here && GameLevel::Current && GameLevel::Current->LevelIdentifier() == level;
            // The higher value wins and the first of equals stays. An appliance already cooking
            // this recipe (256) thus beats a free one (128), and a free one beats a busy one (64).
            if (const OrderStatus status = StatusOf(here, recipe); !isGone && status > best.status)
                best = {status, recipe, applianceTemplate, instance, level};
        }
    return best;
}
