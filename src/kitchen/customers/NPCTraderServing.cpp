// What a tap on a customer does.
#include "engine/scene/SceneObject.h"
#include "engine/view/Animator.h"
#include "frame/AppInterface.h"
#include "hud/overlays/UIScript.h"
#include "items/info/ItemHints.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/DooberManager.h"
#include "items/rewards/FancyItemReward.h"
#include "items/storage/StoredItemManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/KitchenWindows.h"
#include "kitchen/customers/NPCTrader.h"
#include "kitchen/customers/TradePay.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "progression/stats/PlayerStatsManager.h"
#include "quests/StillNeeded.h"
#include "reports/analytics/CustomEvents.h"
#include "ui/SoundManager.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"

// A customer with an unmet reputation requirement ignores the tap altogether and isn't even
// selected. Otherwise the tap selects, and then either leads the player to what is missing or
// hands over the goods through GiveAway.
void NPCTrader::DidTapItemUi()
{
    BaseItemScript& item = *BaseItem();
    if (!std::all_of(reputationRequirements.begin(), reputationRequirements.end(),
                     std::mem_fn(&ReputationRequirement::IsSatisfied)))
        return;
    item.Level->SetSelectedItem(&item);
    if (!item.UI()->CostUIInstance() || IsServed())
        return;
    if (!CanBeServed())
        return LeadToWish();
    StillNeeded::GiveAway(*desiredItem, desiredItemCount, &item,
                          [self = Ref(this)]
                          {
                              // Asked again because this runs as a callback: by then the customer
                              // may be gone or served, or the goods may be spent elsewhere.
                              if (self && self->CanBeServed() && !self->IsServed())
                                  self->Serve();
                          });
}

// Picks one next step towards the wish. A recipe that waits to be unlocked comes first, even when
// an appliance is found. A negative applianceInstance means there is none to go to, so the item
// itself is pointed out.
void NPCTrader::LeadToWish() const
{
    UIManager& ui = *AppInterface::UIManager;
    const OrderStatusInfo status = AppInterface::OrderStatusManager->GetOrderStatus(*this);
    if (const auto recipe = DesiredRecipe(); recipe && AppInterface::RecipeUnlockManager->IsPending(*recipe))
    {
        ui.CloseAllNonOverlayWindows();
        ShowRecipeUnlockWindow();
    }
    else if (status.applianceInstance < 0)
        ItemHints::PointTo(*desiredItem, {});
    else
    {
        ui.CloseAllNonOverlayWindows();
        OrderStatusInfo::GoToAppliance(status, AppInterface::PlayerStatsManager->CustomersFed() == 0);
    }
}

// Carries out one trade: goods out, trade counted, reward rolled, meal started. It doesn't check
// the pantry itself, so a caller must have asked CanBeServed, as DidTapItemUi does.
void NPCTrader::Serve()
{
    BaseItemScript& item = *BaseItem();
    AppInterface::StoredItemManager->RemoveItemID(desiredItem->uniqueId, desiredItemCount);
    AppInterface::DooberManager->SpawnItemDooberFromPantry(&Object(), *desiredItem);
    // Counted before IsServed is asked, so that the answer takes this trade into account.
    ++InternalState->tradesMade;
    if (IsServed())
    {
        item.Level->SetSelectedItem(nullptr);
        item.UI()->HideCostUI();
        InternalState->notification.Clear();
    }
    NotifyStateChanged();
    ShowStatus();
    // Comes before the statistics, which record whether the reward was rare.
    const bool isRare = Completed();

    PlayerStatsManager& stats = *AppInterface::PlayerStatsManager;
    stats.FedCustomerItem(item.uniqueId, desiredItem->uniqueId, isRare);
    AnalyticsEventService::CustomEvents::LogItemSpent("NPCTrader", desiredItem, &item, 1,
                                                      isCustomer ? stats.CustomersFed() : -1);
}

// The order matters: the pay is rolled, saved as a debt and only then is the meal started. If the
// game ends while the customer eats, the debt is already in the state.
bool NPCTrader::Completed()
{
    TradeMade.Raise(*this);
    // A copy of the pointer, not a reference into _pays, which may grow or be emptied while the
    // meal goes on.
    const auto pay = _pays.emplace_back(std::make_shared<TradePay>(*this));
    StoreDebts();
    for (const ReputationReward& reward : reputationRewards)
        reward.GrantReward();
    Run(EatAndPay(pay));
    return pay->IsRare();
}

// ---- The meal

Routine NPCTrader::EatAndPay(std::shared_ptr<TradePay> pay)
{
    if (eatVFX)
    {
        SoundManager::Play(&SoundManager::CustomerFeed);
        BaseItem()->Renderer()->SpawnEffect(eatVFX);
    }
    if (playEatingAnimation)
    {
        Fire("Eat");
        co_await Seconds(eatingTime);
    }
    if (playTipAnimation)
    {
        SoundManager::Play(&SoundManager::CustomerReward);
        Fire("Reward");
        if (preTipTime > 0)
            co_await Seconds(preTipTime);
    }
    // Items go first and currencies after the tip pause. If PayWhatIsOwed stepped in during one of
    // the waits, both steps find nothing left to hand over.
    ShowRewardItems(pay);
    if (playTipAnimation && postTipTime > 0)
        co_await Seconds(postTipTime);
    pay->PayCurrencies();
    StoreDebts();
    if (IsServed())
        co_await Leave();
}

void NPCTrader::ShowRewardItems(const std::shared_ptr<TradePay>& pay)
{
    const BaseItemScript* first = pay->FirstItem();
    if (!first)
        return;
    constexpr glm::vec3 aboveThePay(0, 0.9f, 0); // whose labels follow at once
    if (pay->IsRare())
        AppInterface::UIManager->SpawnRareRewardLabel(Object().Position() + aboveThePay);
    // The fancy window receives this as a callback. Until it runs, overflow items stay among the
    // debts, even though EatAndPay goes on to pay the currencies.
    const auto drop = [self = Ref(this), pay](const glm::vec3& from)
    {
        if (!self) // who leaves has paid
            return;
        pay->FlyItems(from);
        self->StoreDebts();
    };
    if (fancyRewardUI)
        BaseItem()->UI()->ShowUI(*fancyRewardUI)->Populate(*first, drop);
    else
        drop(Object().Position());
}

// The exit animation takes precedence over the slide to the door. With neither, the customer is
// removed without waiting for exitTime.
Routine NPCTrader::Leave()
{
    const bool walksOut = moveToDoorExit && doorExitPoint;
    if (GameLevel& level = *BaseItem()->Level; level.SelectedItem.Get() == BaseItem())
        level.SetSelectedItem(nullptr); // the mark would stay where nobody stands
    if (playExitAnimation)
        Fire("Exit");
    else if (walksOut)
        BaseItem()->Renderer()->LerpViewToPointOverTime(GridUtil::ToCenter(*doorExitPoint), exitTime, false, true);
    if (playExitAnimation || walksOut)
        co_await Seconds(exitTime);
    BaseItem()->DestroySelf(true, true);
}

void NPCTrader::Fire(const std::string& trigger) const
{
    if (_animator)
        _animator->Fire(trigger);
}

// ---- A meal that is cut short is paid all the same

void NPCTrader::StoreDebts()
{
    // Rebuilt from _pays each time, so a settled pay simply drops out. Debts from a save must have
    // become pays through PaySavedDebts before this runs, or they are cleared here.
    InternalState->debts.clear();
    for (const auto& pay : _pays)
        if (const TradeDebt debt = pay->Debt(); !debt.IsSettled())
            InternalState->debts.push_back(debt);
    NotifyStateChanged();
}

// Hands over everything at once, without animations or pauses. A meal still running shares the
// same TradePay objects, so it can't pay a second time.
void NPCTrader::PayWhatIsOwed()
{
    if (_pays.empty())
        return;
    // Emptying _pays first lets the StoreDebts below write an empty list.
    for (const auto& pay : std::exchange(_pays, {}))
    {
        pay->FlyItems(Object().Position());
        pay->PayCurrencies();
    }
    StoreDebts();
}

// Turns saved debts back into pays and settles them at once, which also clears them from the
// state.
void NPCTrader::PaySavedDebts()
{
    if (!_pays.empty()) // they are of a meal that has only just begun
        return;
    for (const TradeDebt& debt : InternalState->debts)
        _pays.push_back(std::make_shared<TradePay>(*this, debt));
    PayWhatIsOwed();
}
