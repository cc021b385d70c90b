#pragma once

#include "engine/core/DateTime.h"
#include "items/kinds/TapToOpenMenu.h"
#include "kitchen/customers/WishChoice.h"

class PulseSceneObjectScale;

struct DailyOrder
{
    int itemUniqueId = 0;
    int requiredQuantity = 0;
    bool isComplete = false;

    bool CanBeHandedIn() const;

    DESCRIBE(DailyOrder, (), (itemUniqueId, requiredQuantity, isComplete))
};

/// An order as it is authored.
struct DailyOrderParams
{
    Ref<BaseItemScript> item;
    int requiredQuantity = 0;

    DESCRIBE(DailyOrderParams, (), (item, requiredQuantity))
};

class DailyOrderState : public StateRecord
{
public:
    std::vector<DailyOrder> currentOrders;
    DateTime nextResetUTC;

    DESCRIBE(DailyOrderState, (StateRecord), (currentOrders, nextResetUTC))
};

/// A board of orders that is filled anew every day: dishes first, then ingredients. The whole set earns a bonus.
class DailyOrderScript : public TapToOpenMenu::Persisted<DailyOrderState>
{
public:
    using Orders = std::vector<DailyOrder>;

    Ref<BaseItemScript> rewardItem; // the bonus
    int resetIntervalHours = 24;
    int maxOrders = 6;
    int nonIngredientOrderCount = 4;
    std::vector<std::string> randomNonIngredientOrderRecipeSetIdentifiers;
    std::vector<DailyOrderParams> randomIngredientOrders;
    std::vector<DailyOrderParams> initialOrders; // a new board's first set
    Ref<PulseSceneObjectScale> orderReadyEffect; // enabled while something can be handed in

    Event<> OrdersRefreshed;

    const Orders& CurrentOrders() const { return InternalState->currentOrders; }
    int CompletedOrderCount() const;
    DateTime NextResetUTC() const { return InternalState->nextResetUTC; }
    void ResetOrders();
    void DEBUG_Reset() { ResetOrders(); }

    /// By its place on the board. The last one of a set gives the bonus item, as SpawnReward does.
    BaseItemScript* CompleteOrder(std::size_t order);
    /// Once for each set. None also when the board is full: then the bonus waits in the overflow bubble.
    BaseItemScript* SpawnReward();

    void LoadDefaultState() override;

    DESCRIBE(DailyOrderScript, (ItemComponent),
             (menuTemplate, rewardItem, resetIntervalHours, maxOrders, nonIngredientOrderCount,
              randomNonIngredientOrderRecipeSetIdentifiers, randomIngredientOrders, initialOrders, orderReadyEffect,
              CompletedOrderCount, DEBUG_Reset))

private:
    void OnStart() override;
    void OnFrame() override;
    void ShowWhetherReady();

    static DailyOrder ParamsToOrder(const DailyOrderParams& params);
    Orders GetNewOrders() const;
    std::optional<DailyOrder> GetRandomNonIngredientDailyOrder(const Orders& currentOrders) const;
    std::optional<DailyOrder> GetRandomIngredientDailyOrder(const Orders& currentOrders) const;
    DateTime GetNextResetTime() const;

    bool _spawnedRewardForCurrentOrders = false;
};
