/*
 * Keeps the wish and rewards of a customer or trader, saves them, and shows the wish in a bubble
 * whose text follows the order. OnStart or WalkIn asks for the bubble, and OnFrame shows it once
 * the cell is interactable. ShowWish then enters the customer in the shared list and subscribes to
 * whatever can change the status. Those events only set a flag, so many of them in one frame cost
 * a single refresh. The wish lives in public fields and is mirrored into the saved state by
 * StoreWish, which the setters call.
 */
#include "kitchen/customers/NPCTrader.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Animator.h"
#include "frame/AppInterface.h"
#include "hud/notifications/QueuedNotification.h"
#include "hud/overlays/UIScript.h"
#include "items/design/DesignWindow.h"
#include "items/info/InteractionCostUI.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/rewards/FancyItemReward.h"
#include "items/storage/StoredItemManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "progression/reputation/Reputation.h"
#include "ui/binding/LocalizationManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/DefaultMenu.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(TradeDebt)
REGISTER_TYPE(NPCTraderState)
REGISTER_TYPE(NPCTrader)

// ---- State

void NPCTrader::LoadDefaultState()
{
    Persisted::LoadDefaultState();
    // A fresh state has no wish of its own, so it takes the one in the fields.
    StoreWish();
}

void NPCTrader::LoadState(const std::shared_ptr<StateRecord>& record)
{
    Persisted::LoadState(record);
    // What this version no longer has gives way to the template's wish.
    if (BaseItemScript* item = ItemFactory::GetPrefabBaseItem(InternalState->desiredItemID))
        desiredItem = item;
    // Unlike the wish, rewards have no fallback: the template's are dropped first, unknown IDs are
    // left out, and an empty saved list means none.
    rewardItems.clear();
    for (const int id : InternalState->rewardItemIDs)
        if (BaseItemScript* item = ItemFactory::GetPrefabBaseItem(id))
            rewardItems.emplace_back(item);
    // Writes the result back, so IDs that were not found also leave the state.
    StoreWish();
}

void NPCTrader::StoreWish()
{
    // Needs desiredItem to be set, as nothing here checks it. Empty rewards are skipped below.
    InternalState->desiredItemID = desiredItem->uniqueId;
    InternalState->rewardItemIDs.clear();
    for (const BaseItemScript* item : rewardItems)
        if (item)
            InternalState->rewardItemIDs.push_back(item->uniqueId);
    NotifyStateChanged();
}

void NPCTrader::SetDesiredItem(BaseItemScript& item)
{
    // Compares IDs, so the same wish stores nothing. A new one should be set before ShowWish,
    // which hands it to the bubble and the notification.
    if (item.uniqueId == desiredItem->uniqueId)
        return;
    desiredItem = &item;
    StoreWish();
}

void NPCTrader::SetRewardItems(const Items& items)
{
    if (items == rewardItems)
        return;
    rewardItems = items;
    StoreWish();
}

void NPCTrader::SetGuaranteeRareReward(bool guaranteed)
{
    if (std::exchange(InternalState->guaranteeRareReward, guaranteed) != guaranteed)
        NotifyStateChanged();
}

void NPCTrader::SetHasBeenModified(bool modified)
{
    InternalState->hasBeenModified = modified;
    NotifyStateChanged();
}

std::optional<PryxParameters::RecipeInfo> NPCTrader::DesiredRecipe() const
{
    return AppInterface::OrderStatusManager->RecipeToMake(*desiredItem);
}

bool NPCTrader::IsWanted(const BaseItemScript& item)
{
    // Looks only at wishes already shown; a customer still walking in doesn't count.
    return std::ranges::any_of(Customers(), [&](const NPCTrader* customer)
                               { return customer->desiredItem->uniqueId == item.uniqueId; });
}

std::size_t NPCTrader::FirstAbsent(const std::vector<Ref<NPCTrader>>& kinds, std::size_t turn)
{
    // Starts at the turn and wraps around: of three kinds with turn 1, if 1 and 2 are in town, it
    // tries 1, 2, 0 and returns 0. With everybody present, or an empty list, the turn comes back
    // unchanged.
    for (std::size_t i = 0; i < kinds.size(); ++i)
        if (const std::size_t next = (turn + i) % kinds.size();
            GameLevel::Current->Ground->GetCountOfItem(kinds[next]->BaseItem()->uniqueId) == 0)
            return next;
    return turn;
}

// ---- Coming and going

void NPCTrader::OnCreated()
{
    _animator = FindBelow<Animator>();
    ReputationRequirementUtil::ReplaceWithRegisteredReputations(reputationRequirements);
    // A meal may have begun when the item goes, so its debts are seen to here as well as on
    // leaving the level.
    BaseItem()->Destroying.Add(this, &NPCTrader::PayWhatIsOwed);
}

void NPCTrader::OnStart()
{
    // Keeps a request that was made before the start.
    thoughtBubbleShown |= showThoughtBubbleOnStart;
    if (!BaseItem()->Level)
        return;
    BaseItem()->Level->Exited.Add(this, &NPCTrader::PayWhatIsOwed);
    Spawned.Raise(*this);
    PaySavedDebts();
    // A state can be loaded after the last trade but before the customer has left, such as 1 trade
    // made of 1. The saved debts come first, because this removes the item.
    if (IsServed())
        BaseItem()->DestroySelf(true, false);
}

void NPCTrader::OnDestroyed()
{
    Despawned.Raise(*this);
    // Also clears out entries whose customer is already gone.
    std::erase_if(*_customers, [this](const NPCTrader* customer) { return !customer || customer == this; });
}

void NPCTrader::WalkIn(glm::ivec2 from, float seconds)
{
    // Must happen before OnStart reads it, or the bubble would show at the cell while the walk is
    // still going on.
    showThoughtBubbleOnStart = false;
    // An exit point set beforehand wins over the way they came.
    doorExitPoint = doorExitPoint.value_or(from);
    // Uses the same time as the walk below, so the bubble is asked for on arrival.
    Run(ShowThoughtBubbleLater(seconds));
    BaseItem()->Renderer()->LerpViewFromPointOverTime(GridUtil::ToCenter(from), seconds, true);
    NotifyStateChanged();
}

Routine NPCTrader::ShowThoughtBubbleLater(float seconds)
{
    co_await Seconds(seconds);
    ShowThoughtBubble();
}

// ---- The wish

void NPCTrader::OnFrame()
{
    const BaseItemScript& item = *BaseItem();
    // The request stays up while the cell isn't interactable, and is tried again in each frame.
    if (thoughtBubbleShown && item.Level && item.Level->Ground->IsPositionInteractable(item.GetGridPoint()))
        ShowWish();
    // Comes after ShowWish, which marks the status stale, so a new bubble gets its text in the
    // same frame.
    if (std::exchange(_isStatusStale, false))
        ShowStatus();
    if (InteractionCostUI* bubble = item.UI()->CostUIInstance())
        bubble->Object().SetActive(!DesignWindow::IsDesignMode());
}

void NPCTrader::ShowWish()
{
    // Cleared first, or the next frame would add the customer and the subscriptions again.
    thoughtBubbleShown = false;
    UIScript& ui = *BaseItem()->UI();
    ui.ShowItemCostUI(*desiredItem, desiredItemCount);
    if (InteractionCostUI* bubble = ui.CostUIInstance())
        bubble->SetReputationRequirements(reputationRequirements);
    _customers.Get().emplace_back(this);
    QueueNotification();

    AppInterface::StoredItemManager->ItemAdded.Add(this, &NPCTrader::MarkStatusStale);
    AppInterface::StoredItemManager->ItemRemoved.Add(this, &NPCTrader::MarkStatusStale);
    AppInterface::OrderStatusManager->StatusesChanged.Add(this, &NPCTrader::MarkStatusStale);
    AppInterface::RecipeUnlockManager->RecipeUnlocked.Add(this, &NPCTrader::MarkStatusStale);
    AppInterface::RecipeUnlockManager->RecipePendingUnlock.Add(this, &NPCTrader::MarkStatusStale);
    LocalizationManager::TextsChanged.Add(this, &NPCTrader::MarkStatusStale);
    MarkStatusStale();
    // Raised last, when listeners can already find the customer in Customers() and the bubble is
    // up.
    WishShown.Raise(*this);
}

void NPCTrader::QueueNotification()
{
    const BaseItemScript& item = *BaseItem();
    // A customer's message names the dish, a trader's names the trader.
    const std::string name = StringExtensions::GetLocalizedString((isCustomer ? *desiredItem : item).displayName);
    const char* text = isCustomer ? "{0} is ready to serve!" : "Trade available! Talk to {0}.";
    InternalState->notification.Renew({.text = StringExtensions::GetLocalizedString(text, name),
                                       .requiredItemId = desiredItem->uniqueId,
                                       .requiredItemCount = desiredItemCount,
                                       .targetLevel = item.Level->UnlockIndex(),
                                       .targetItemInstance = item.instanceID,
                                       .targetItemPrefab = item.uniqueId});
    NotifyStateChanged();
}

bool NPCTrader::CanBeServed() const
{
    return desiredItem->StoredQuantity() >= desiredItemCount;
}

void NPCTrader::ShowStatus()
{
    // Stored before the text is chosen, because ActionText reads it.
    _shownStatus = AppInterface::OrderStatusManager->GetOrderStatus(*this);
    // Waves while the wish is in stock and a trade is left, and stops after the last one.
    if (playReadyToEatAnimation && _animator)
        _animator->SetFlag("Wave", CanBeServed() && !IsServed());
    if (InteractionCostUI* bubble = BaseItem()->UI()->CostUIInstance())
        bubble->SetActionText(ActionText());
}

const char* NPCTrader::ActionText() const
{
    // The order of the checks decides: a wish without a recipe is a trade whatever the stock, and
    // a dish in the pantry says Serve even while another is cooking. Only when nothing is stored,
    // cooking or finished does the recipe's lock matter.
    const auto recipe = DesiredRecipe();
    if (!recipe)
        return "Trade";
    if (CanBeServed())
        return "Serve";
    if (_shownStatus.IsAnyOf(OrderStatus::Cooking | OrderStatus::CookingMissingIngredient))
        return "Cooking";
    if (_shownStatus.status == OrderStatus::FinishedCooking)
        return "Ready";
    return AppInterface::RecipeUnlockManager->IsUnlocked(*recipe) ? "Make" : "Unlock";
}
