/*
 * Keeps the board's set of orders, renews it when its time is up and gives one bonus per set. A
 * set comes from the designer's list or is rolled from dishes and ingredients through WishChoice.
 * The window marks orders through CompleteOrder, which yields the bonus with the last one. Changes
 * to the pantry or the orders also refresh the effect that shows whether something can be handed
 * in.
 */
#include "kitchen/customers/daily/DailyOrderScript.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "frame/time/GameTime.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/storage/PlaceOrOverflow.h"
#include "items/storage/StoredItemManager.h"
#include "ui/effects/PulseSceneObjectScale.h"
#include "ui/menus/DefaultMenu.h"

REGISTER_TYPE(DailyOrder)
REGISTER_TYPE(DailyOrderParams)
REGISTER_TYPE(DailyOrderState)
REGISTER_TYPE(DailyOrderScript)

bool DailyOrder::CanBeHandedIn() const
{
    return !isComplete && AppInterface::StoredItemManager->GetCountOfItem(itemUniqueId) >= requiredQuantity;
}

void DailyOrderScript::LoadDefaultState()
{
    Persisted::LoadDefaultState();
    Orders& orders = InternalState->currentOrders;
    std::transform(initialOrders.begin(), initialOrders.end(), std::back_inserter(orders), ParamsToOrder);
    // Orders are rolled only when no initial ones are given.
    if (orders.empty())
        orders = GetNewOrders();
    InternalState->nextResetUTC = GetNextResetTime();
}

void DailyOrderScript::OnStart()
{
    const auto isUnknown = [](const DailyOrder& order) { return !ItemFactory::GetPrefabBaseItem(order.itemUniqueId); };
    // One unknown item replaces the whole set, finished orders included, because the cards and the
    // pantry need a real item behind each ID.
    if (std::any_of(CurrentOrders().begin(), CurrentOrders().end(), isUnknown))
        ResetOrders();
    NotifyStateChanged();
    AppInterface::StoredItemManager->ItemAdded.Add(this, &DailyOrderScript::ShowWhetherReady);
    AppInterface::StoredItemManager->ItemRemoved.Add(this, &DailyOrderScript::ShowWhetherReady);
    ShowWhetherReady();
}

void DailyOrderScript::OnFrame()
{
    if (GameTime::IsDue(NextResetUTC(), TimeSpan::FromHours(resetIntervalHours)))
        ResetOrders();
}

void DailyOrderScript::ShowWhetherReady()
{
    if (orderReadyEffect)
        orderReadyEffect->SetEnabled(
            std::any_of(CurrentOrders().begin(), CurrentOrders().end(), std::mem_fn(&DailyOrder::CanBeHandedIn)));
}

// ---- Handing in

int DailyOrderScript::CompletedOrderCount() const
{
    return int(std::count_if(CurrentOrders().begin(), CurrentOrders().end(), std::mem_fn(&DailyOrder::isComplete)));
}

// The place must lie within the current set, or at() throws. The result is null until the last
// order is done, and afterwards if the bonus was given before or none is set.
BaseItemScript* DailyOrderScript::CompleteOrder(std::size_t order)
{
    InternalState->currentOrders.at(order).isComplete = true;
    NotifyStateChanged();
    ShowWhetherReady();
    return CompletedOrderCount() == int(CurrentOrders().size()) ? SpawnReward() : nullptr;
}

BaseItemScript* DailyOrderScript::SpawnReward()
{
    // The flag is raised even when there is no reward item, and stays up until ResetOrders lowers
    // it for the next set.
    if (std::exchange(_spawnedRewardForCurrentOrders, true) || !rewardItem)
        return nullptr;
    return PlaceOrOverflow(*rewardItem, *BaseItem(), Object().Position());
}

// ---- A new set

void DailyOrderScript::ResetOrders()
{
    // The flag, the orders and the reset time all change before OrdersRefreshed, because listeners
    // such as the window read them straight away.
    _spawnedRewardForCurrentOrders = false;
    InternalState->currentOrders = GetNewOrders();
    InternalState->nextResetUTC = GetNextResetTime();
    OrdersRefreshed.Raise();
    NotifyStateChanged();
    ShowWhetherReady();
}

DateTime DailyOrderScript::GetNextResetTime() const
{
    const DateTime time = GameTime::Now() + TimeSpan::FromHours(resetIntervalHours);
    // Drops the seconds so that the reset falls at the start of a minute: 10:15:42 plus the
    // interval becomes 10:15:00 on that later clock.
    return time - TimeSpan::FromSeconds(TimeSpan{time.ticks}.Seconds());
}

DailyOrderScript::Orders DailyOrderScript::GetNewOrders() const
{
    Orders orders;
    // Dishes fill the first places, ingredients the rest: with maxOrders 5 and
    // nonIngredientOrderCount 2, places 0 and 1 are dishes. A place for which nothing is found is
    // left out, so the set may be shorter. Each pick sees the orders so far, but not those of the
    // previous set.
    for (int i = 0; i < maxOrders; ++i)
        if (const auto order = i < nonIngredientOrderCount ? GetRandomNonIngredientDailyOrder(orders)
                                                           : GetRandomIngredientDailyOrder(orders))
            orders.push_back(*order);
    return orders;
}

static bool AsksFor(const DailyOrderScript::Orders& orders, const BaseItemScript& item)
{
    return std::any_of(orders.begin(), orders.end(),
                       [&](const DailyOrder& order) { return order.itemUniqueId == item.uniqueId; });
}

std::optional<DailyOrder> DailyOrderScript::GetRandomNonIngredientDailyOrder(const Orders& currentOrders) const
{
    // An ingredient counts as known here when something that merges towards it has been
    // discovered, even if the ingredient itself has not.
    const BaseItemScript* dish = WishChoice::PickDish(
        WishChoice::RecipesOfSets(randomNonIngredientOrderRecipeSetIdentifiers), WishChoice::MergesFromSomethingKnown,
        [&](const BaseItemScript& item) { return AsksFor(currentOrders, item); });
    if (!dish)
        return {};
    return DailyOrder{dish->uniqueId, dish->dailyOrderRequiredQuantity};
}

std::optional<DailyOrder> DailyOrderScript::GetRandomIngredientDailyOrder(const Orders& currentOrders) const
{
    std::vector<WishChoice::Candidate> candidates;
    for (const auto& [item, quantity] : randomIngredientOrders)
        candidates.push_back({!item->IsDiscovered()           ? WishChoice::Undiscovered
                              : AsksFor(currentOrders, *item) ? WishChoice::WantedAlready
                                                              : 0,
                              item->uniqueId});
    const auto picked = WishChoice::Pick(candidates);
    if (!picked)
        return {};
    // The candidates were added in the order of randomIngredientOrders, so the place picked fits
    // both lists.
    return ParamsToOrder(randomIngredientOrders[*picked]);
}

DailyOrder DailyOrderScript::ParamsToOrder(const DailyOrderParams& params)
{
    return {params.item->uniqueId, params.requiredQuantity};
}
