#pragma once

#include "backend/services/state/QSPersistedManager.h"
#include "engine/core/OrderedMap.h"
#include "kitchen/recipes/OrderStatusInfo.h"

#include <unordered_map>
#include <unordered_set>
#include <vector>

class BaseItemScript;
class NPCTrader;

struct OrderStatusState
{
    using Places = OrderedMap<std::int64_t, std::string>; // instance id, level identifier

    OrderedMap<std::string, Places> appliances; // by the names of their templates

    DESCRIBE(OrderStatusState, (), (appliances))
};

/// Tells how a wanted item can be had right now, and knows the player's appliances on all levels.
class OrderStatusManager : public QSPersistedManager<OrderStatusState>
{
public:
    using Place = std::pair<std::int64_t, std::string>;

    /// An answer may be another one now. It is raised in the middle of a cook or a claim: note it and ask later.
    Event<> StatusesChanged;

    OrderStatusInfo GetOrderStatus(const NPCTrader& trader);
    OrderStatusInfo GetOrderStatus(const BaseItemScript& item, int count);
    /// Whatever the pantry holds of it. `depth` is how many levels of missing ingredients are looked into.
    OrderStatusInfo GetCookStatus(const BaseItemScript& item, int depth = 3);
    OrderStatusInfo DetermineCookStatus(const BaseItemScript& desiredItem, int depth);

    /// By the ids of the items. Of several recipes for one, the last.
    const OrderedMap<int, std::optional<PryxParameters::RecipeInfo>>& RecipesToMakeItems() const { return _recipes; }
    std::optional<PryxParameters::RecipeInfo> RecipeToMake(const BaseItemScript& item) const;
    /// Its record names no dish, or an item that doesn't exist. Nobody offers or orders it.
    bool IsFaulty(const PryxParameters::RecipeInfo& recipe) const { return _faulty.contains(recipe.Identifier()); }
    /// By the identifiers of the recipes.
    const OrderedMap<std::string, std::vector<Ref<ApplianceScript>>>& ApplianceTemplatesForRecipes() const
    {
        return _applianceTemplates;
    }

    /// Of the kinds that cook it the one that cooks least else. None when nothing does.
    ApplianceScript* MainApplianceFor(const PryxParameters::RecipeInfo& recipe) const;
    /// On the player's level.
    ApplianceScript* GetApplianceThatMakesItem(const BaseItemScript& desiredItem) const;
    // On all levels.
    std::vector<Place> AppliancesThatMakeRecipe(const PryxParameters::RecipeInfo& recipeInfo) const;
    std::vector<Place> AppliancesOfTemplate(const ApplianceScript& applianceTemplate) const;
    const OrderedMap<std::string, OrderStatusState::Places>& AppliancesByID() const
    {
        return InternalState().appliances;
    }

    void Initialize() override;

    DESCRIBE(OrderStatusManager, (ObservableComponent), ())

private:
    std::string StateModelName() const override { return "OrderStatus"; }

    void Listen();
    void LearnRecipe(const PryxParameters::RecipeInfo& recipe, ApplianceScript& applianceTemplate);
    void RecordAppliance(ApplianceScript& appliance);
    OrderStatusInfo BestAppliance(const PryxParameters::RecipeInfo& recipe) const;
    void PantryChanged(int itemID, OrderStatus stale);
    void Forget(OrderStatus stale);

    OrderedMap<int, std::optional<PryxParameters::RecipeInfo>> _recipes;
    OrderedMap<std::string, std::vector<Ref<ApplianceScript>>> _applianceTemplates;
    std::unordered_set<int> _ingredients;
    std::unordered_set<std::string> _faulty;
    std::unordered_map<int, OrderStatusInfo> CookStatuses;
};
