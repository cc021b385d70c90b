// What a tap on a customer does.
#include "engine/scene/SceneObject.h"
#include "engine/view/Animator.h"
#include "frame/AppInterface.h"
#include "frame/save/PersistenceManager.h"
#include "hud/overlays/UIScript.h"
#include "items/info/ItemHints.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/DooberManager.h"
#include "items/rewards/FancyItemReward.h"
#include "items/storage/StoredItemManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/customers/NPCTrader.h"
#include "kitchen/customers/TradePay.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "progression/stats/PlayerStatsManager.h"
#include "store/analytics/CustomEvents.h"
#include "ui/SoundManager.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"

void NPCTrader::DidTapItemUi()
{
    BaseItemScript& item = *BaseItem();
    if (!std::all_of(reputationRequirements.begin(), reputationRequirements.end(),
                     std::mem_fn(&ReputationRequirement::IsSatisfied)))
        return;
    item.Level->SetSelectedItem(&item);
    if (!item.UI()->CostUIInstance() || IsServed())
        return;
    if (CanBeServed())
        Serve();
    else
        LeadToWish();
}

void NPCTrader::LeadToWish() const
{
    UIManager& ui = *AppInterface::UIManager;
    const OrderStatusInfo status = AppInterface::OrderStatusManager->GetOrderStatus(*this);
    if (const auto recipe = DesiredRecipe(); recipe && AppInterface::RecipeUnlockManager->IsPending(*recipe))
    {
        ui.CloseAllNonOverlayWindows();
        ui.ShowRecipeUnlockWindow();
    }
    else if (status.applianceInstance < 0)
        ItemHints::PointTo(*desiredItem, {});
    else
    {
        ui.CloseAllNonOverlayWindows();
        OrderStatusInfo::GoToAppliance(status, AppInterface::PlayerStatsManager->CustomersFed() == 0);
    }
}

void NPCTrader::Serve()
{
    BaseItemScript& item = *BaseItem();
    AppInterface::StoredItemManager->RemoveItemID(desiredItem->uniqueId, desiredItemCount);
    AppInterface::DooberManager->SpawnItemDooberFromPantry(&Object(), *desiredItem);
    ++InternalState->tradesMade;
    if (IsServed())
    {
        item.Level->SetSelectedItem(nullptr);
        item.UI()->HideCostUI();
        InternalState->notification.Clear();
    }
    NotifyStateChanged();
    ShowStatus();
    const bool isRare = Completed();

    PlayerStatsManager& stats = *AppInterface::PlayerStatsManager;
    stats.FedCustomerItem(item.uniqueId, desiredItem->uniqueId, isRare);
    AnalyticsEventService::CustomEvents::LogItemSpent("NPCTrader", desiredItem, &item, 1,
                                                      isCustomer ? stats.CustomersFed() : -1);
    AppInterface::PersistenceManager->SaveSoon();
}

bool NPCTrader::Completed()
{
    TradeMade.Raise(*this);
    const auto pay = _pays.emplace_back(std::make_shared<TradePay>(*this));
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
    ShowRewardItems(pay);
    if (playTipAnimation && postTipTime > 0)
        co_await Seconds(postTipTime);
    pay->PayCurrencies();
    if (IsServed())
        co_await Leave();
}

void NPCTrader::ShowRewardItems(const std::shared_ptr<TradePay>& pay) const
{
    const BaseItemScript* first = pay->FirstItem();
    if (!first)
        return;
    if (pay->IsRare())
        AppInterface::UIManager->SpawnRareRewardLabel(Object().Position());
    if (fancyRewardUI)
        BaseItem()
            ->UI()
            ->ShowUI(*fancyRewardUI)
            ->Populate(*first, [pay](const glm::vec3& from) { pay->FlyItems(from); });
    else
        pay->FlyItems(Object().Position());
}

Routine NPCTrader::Leave()
{
    const bool walksOut = moveToDoorExit && doorExitPoint;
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

void NPCTrader::PayWhatIsOwed()
{
    for (const auto& pay : std::exchange(_pays, {}))
    {
        pay->FlyItems(Object().Position());
        pay->PayCurrencies();
    }
}

void NPCTrader::OnQuit()
{
    if (_pays.empty())
        return;
    PayWhatIsOwed();
    AppInterface::PersistenceManager->DoSave(); // it may have had its turn already
}
