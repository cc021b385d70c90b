#pragma once

#include "engine/core/PerGame.h"
#include "hud/notifications/NotificationRef.h"
#include "items/kinds/TapToOpenMenu.h"
#include "kitchen/customers/TradeDebt.h"
#include "kitchen/recipes/OrderStatusInfo.h"
#include "params/records/RecipeInfo.h"
#include "progression/reputation/ReputationRequirement.h"
#include "progression/reputation/ReputationReward.h"

#include <glm/vec2.hpp>
#include <optional>

class Animator;
class BaseItemScript;
class FancyItemReward;
class TradePay;

class NPCTraderState : public StateRecord
{
public:
    int desiredItemID = 0;
    std::vector<int> rewardItemIDs;
    int tradesMade = 0;
    bool hasBeenModified = false;
    NotificationRef notification;
    bool guaranteeRareReward = false;
    std::vector<TradeDebt> debts; // of meals that have begun

    DESCRIBE(NPCTraderState, (StateRecord),
             (desiredItemID, rewardItemIDs, tradesMade, hasBeenModified, notification, guaranteeRareReward, debts))
};

/// A customer or a trader: wants something from the pantry, pays for it, and leaves after the last trade.
class NPCTrader : public TapToOpenMenu::Persisted<NPCTraderState>
{
public:
    using Items = std::vector<Ref<BaseItemScript>>; // templates

    static inline Event<NPCTrader&> Spawned, WishShown, TradeMade, Despawned;
    /// Everybody whose wish has been shown, in that order.
    static const std::vector<Ref<NPCTrader>>& Customers() { return _customers.Get(); }
    /// By one of them.
    static bool IsWanted(const BaseItemScript& item);
    /// Whose turn it is, or the next of them who isn't in town yet. Only when all are, one comes who is there already.
    static std::size_t FirstAbsent(const std::vector<Ref<NPCTrader>>& kinds, std::size_t turn);

    // The trade
    Ref<BaseItemScript> desiredItem;
    int desiredItemCount = 1;
    Items rewardItems; // paid in place of the recipe's reward
    std::vector<ReputationReward> reputationRewards;
    std::vector<ReputationRequirement> reputationRequirements;
    bool showThoughtBubbleOnStart = true;
    int expOnTrade = 5;
    int maxTrades = 1;
    bool isCustomer = false;

    // How it is acted
    Ref<FancyItemReward> fancyRewardUI;
    bool playReadyToEatAnimation = false;
    bool playEatingAnimation = false;
    float eatingTime = 0;
    Ref<SceneObject> eatVFX;
    bool playTipAnimation = false;
    float preTipTime = 0, postTipTime = 0;
    bool playExitAnimation = false;
    bool moveToDoorExit = false;
    std::optional<glm::ivec2> doorExitPoint; // none: back the way they came
    float exitTime = 0;

    BaseItemScript* DesiredItem() const { return desiredItem; }
    void SetDesiredItem(BaseItemScript& item);
    /// None when the wish isn't cooked.
    std::optional<PryxParameters::RecipeInfo> DesiredRecipe() const;
    /// How far the wish is, as its bubble shows it; for those who would ask in every frame.
    const OrderStatusInfo& ShownStatus() const { return _shownStatus; }
    const Items& RewardItems() const { return rewardItems; }
    void SetRewardItems(const Items& items);
    bool GuaranteeRareReward() const { return InternalState->guaranteeRareReward; }
    void SetGuaranteeRareReward(bool guaranteed);
    bool HasBeenModified() const { return InternalState->hasBeenModified; }
    void SetHasBeenModified(bool modified);
    int TradesMade() const { return InternalState->tradesMade; }
    bool IsServed() const { return TradesMade() >= maxTrades; }
    /// What is wished for is in the pantry.
    bool CanBeServed() const;

    /// As soon as the fog lets it be seen.
    void ShowThoughtBubble() { thoughtBubbleShown = true; }
    /// For one who has just been placed: comes from a cell, and shows the wish on arriving.
    void WalkIn(glm::ivec2 from, float seconds);
    /// Serves, or shows the way to the wish.
    void DidTapItemUi() override;
    /// Opens `menuTemplate`, which no tap on a customer does.
    void ShowOrder() { Persisted::DidTapItemUi(); }

    using Persisted::LoadState;
    void LoadState(const std::shared_ptr<StateRecord>& record) override;
    void LoadDefaultState() override;

    DESCRIBE(NPCTrader, (ItemComponent),
             (menuTemplate, desiredItem, desiredItemCount, rewardItems, reputationRewards, reputationRequirements,
              showThoughtBubbleOnStart, expOnTrade, maxTrades, isCustomer, fancyRewardUI, playReadyToEatAnimation,
              playEatingAnimation, eatingTime, eatVFX, playTipAnimation, preTipTime, postTipTime, playExitAnimation,
              moveToDoorExit, doorExitPoint, exitTime, TradesMade, ShowThoughtBubble))

private:
    // The wish
    void OnCreated() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDestroyed() override;
    void StoreWish();
    Routine ShowThoughtBubbleLater(float seconds);
    void ShowWish();
    void QueueNotification();
    void MarkStatusStale() { _isStatusStale = true; }
    void ShowStatus();
    const char* ActionText() const;

    // The trade, in NPCTraderServing.cpp
    void LeadToWish() const;
    void Serve();
    /// True when the rare reward was rolled.
    bool Completed();
    Routine EatAndPay(std::shared_ptr<TradePay> pay);
    void ShowRewardItems(const std::shared_ptr<TradePay>& pay);
    Routine Leave();
    void Fire(const std::string& trigger) const;
    void StoreDebts();
    void PayWhatIsOwed();
    void PaySavedDebts();

    static inline PerGame<std::vector<Ref<NPCTrader>>> _customers;
    Ref<Animator> _animator;
    std::vector<std::shared_ptr<TradePay>> _pays;
    bool thoughtBubbleShown = false; // the wish waits to be shown
    OrderStatusInfo _shownStatus;
    bool _isStatusStale = false;
};
