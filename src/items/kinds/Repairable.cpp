/*
 * Takes payment for a repair, waits out its time and swaps the item for the repaired one, or just
 * clears it away. A tap leads to TryToGiveItemToRepair or TryToSpend, and both payments mark the
 * state through StartRepairing. The work then starts with BeginRepair or is handed to the foreman.
 * BeginRepair shows the timer or, when no time is set, goes straight on to DoRepairDirect and
 * DoRepair, where the item is destroyed, its successor placed, and neighbours, level and
 * reputation follow.
 */
#include "items/kinds/Repairable.h"

#include "engine/core/EnumName.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "frame/levels/SceneManifest.h"
#include "frame/save/PersistenceManager.h"
#include "frame/time/GameTime.h"
#include "hud/HudWindows.h"
#include "hud/overlays/ProgressTimerUI.h"
#include "hud/overlays/UIScript.h"
#include "items/info/InteractionCostUI.h"
#include "items/info/ItemHints.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/DooberManager.h"
#include "items/storage/StoredItemManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/KitchenWindows.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "kitchen/workers/builder/Foreman.h"
#include "kitchen/workers/trucks/TruckUnlockSequence.h"
#include "progression/reputation/Reputation.h"
#include "reports/analytics/CustomEvents.h"
#include "store/Reward.h"
#include "ui/SoundManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/travel/ExpeditionMenu.h"
#include "world/travel/LevelUnlockManager.h"

REGISTER_TYPE(RepairableState)
REGISTER_TYPE(Repairable)

using Purchasing::CostType;

namespace
{
constexpr float handOverInterval = 0.1f;
}

// ---- What it is

BaseItemScript* Repairable::ActualRequiredItem() const
{
    if (requiredItem)
        return requiredItem;
    return repairCost.costType == CostType::Items ? repairCost.itemCost.Get() : nullptr;
}

int Repairable::ActualRequiredItemCount() const
{
    if (requiredItem)
        return requiredItemCount;
    // For a cost of type Items, currencyCost holds the number of items.
    return repairCost.costType == CostType::Items ? repairCost.currencyCost : 0;
}

std::shared_ptr<const RepairableState> Repairable::StateOn(const std::string& levelIdentifier) const
{
    // Reads the saved records of a level, not its live objects. The first record of this item's
    // kind that holds a state for this component decides; null if there is none.
    for (const auto& [id, record] : AppInterface::PersistenceManager->ItemsForLevel(levelIdentifier))
        if (record->templateID == BaseItem()->uniqueId)
            if (const auto* state = record->componentData.Get(ID()))
                return std::dynamic_pointer_cast<const RepairableState>(*state);
    return nullptr;
}

std::string Repairable::Verb() const
{
    if (!customRepairVerb.empty())
        return customRepairVerb;
    return repairedItem ? kLocalizationKey_Repair : kLocalizationKey_Clear;
}

BaseItemScript* Repairable::FinalRepairedItem() const
{
    const auto* next = repairedItem ? repairedItem->Find<Repairable>() : nullptr;
    // If A becomes B and B becomes C, A answers C. The walk stops at an item that has no
    // Repairable or one that only clears, so a chain must not lead back to itself.
    return next && next->repairedItem ? next->FinalRepairedItem() : repairedItem.Get();
}

bool Repairable::IsBlockedByForeman() const
{
    // A missing foreman blocks as well; with one, only the item that NextItemToRepair names is
    // open.
    return requireForeman && (!Foreman::Instance() || Foreman::Instance()->NextItemToRepair() != this);
}

void Repairable::OnCreated()
{
    ReputationRequirementUtil::ReplaceWithRegisteredReputations(reputationRequirements);
}

void Repairable::LoadDefaultState()
{
    PersistedItemComponent::LoadDefaultState();
    InternalState->startWithUI = startWithUI;
    NotifyStateChanged();
}

void Repairable::LoadState(const std::shared_ptr<StateRecord>& record)
{
    PersistedItemComponent::LoadState(record);
    // The saved value wins over the one set on the item, which LoadDefaultState copied into the
    // state when there was no record yet.
    startWithUI = InternalState->startWithUI;
}

TimeSpan Repairable::TimeRemaining() const
{
    return InternalState->repairStartTime + RepairTimeSpan() - GameTime::Now();
}

void Repairable::CompleteNow()
{
    // Moves the start back by the whole repair time, which leaves none remaining; the repair
    // itself is still to be done by DoRepairDirect.
    InternalState->repairStartTime = GameTime::Now() - RepairTimeSpan();
    NotifyStateChanged();
}

// ---- Paying

void Repairable::DidTapItemUi()
{
    BaseItemScript& item = *BaseItem();
    if (!item.Level || IsBlockedByForeman() ||
        !std::ranges::all_of(reputationRequirements, &ReputationRequirement::IsSatisfied))
        return;
    item.Level->SetSelectedItem(&item);
    // A paid repair must not be charged again, so from here a tap only finishes it or, if the
    // timer is free, expedites it.
    if (Repairable* paid = PaidMember())
    {
        ProgressTimerUI* timer = paid->BaseItem()->UI()->ProgressTimerUIInstance();
        if (timer && paid->IsCompleted())
            paid->DoRepairDirect();
        else if (timer && timer->IsFree()) // it says so above the item
            timer->InitiateExpedite();
        return;
    }
    if (requiredDiscoveredItem && !requiredDiscoveredItem->IsDiscovered())
        return ItemHints::PointTo(*requiredDiscoveredItem, kLocalizationKey_Label_Text);

    if (!_costUI)
        PrepareCostUI();
    if (BaseItemScript* required = ActualRequiredItem())
        TryToGiveItemToRepair(*required, ActualRequiredItemCount());
    else
        TryToSpend();
}

void Repairable::TryToGiveItemToRepair(BaseItemScript& item, int requiredCount)
{
    // All or nothing: with 2 of 3 in the pantry none is taken.
    if (item.StoredQuantity() < requiredCount)
        return ExplainMissing(item, requiredCount);
    StartRepairing();
    if (requiredCount > 0)
        AppInterface::StoredItemManager->RemoveItemID(item.uniqueId, requiredCount);

    const bool wantsBuilder = requireForeman || repairingAnimatesForeman;
    Foreman* builder = wantsBuilder ? Foreman::Instance() : nullptr;
    const DooberManager::Landed begin = [self = Ref(this)]
    {
        if (self)
            self->BeginRepair();
    };
    // The pieces fly to the foreman only if he is required; where he merely animates the work they
    // go to the item.
    SceneObject& receiver = builder && requireForeman ? builder->Object() : Object();
    // Three items leave at 0, 0.1 and 0.2 seconds. Only the last one carries begin, and only when
    // no builder is wanted; otherwise the start is left to RepairObject or to the end of this
    // method.
    for (int i = 0; i < requiredCount; ++i)
        AppInterface::DooberManager->SpawnItemDooberFromPantry(
            &receiver, item, handOverInterval * float(i), !wantsBuilder && i + 1 == requiredCount ? begin : nullptr);
    RemoveCostUI();
    AnalyticsEventService::CustomEvents::LogItemSpent("Repairable", &item, BaseItem(), requiredCount);

    if (builder)
    {
        if (repairingAnimatesForeman)
            builder->MoveCloseToPoint(BaseItem()->GetGridPoint(), true);
        // For three items the foreman is given 0.3 seconds plus the time of one flight.
        return builder->RepairObject(*this, float(requiredCount) * handOverInterval + DooberManager::DooberTravelTime);
    }
    if (wantsBuilder)
        Log::Error("Repairable {} requires foreman but no foreman found", Name());
    // With no foreman found or nothing to hand over, no doober has carried begin, so the repair
    // has to start here.
    if (wantsBuilder || requiredCount <= 0)
        BeginRepair();
}

void Repairable::ExplainMissing(BaseItemScript& item, int requiredCount) const
{
    if (requireForeman)
    {
        ShowForemanMenu();
        return;
    }
    const OrderStatusInfo status = AppInterface::OrderStatusManager->GetOrderStatus(item, requiredCount);
    // A negative instance means there is no appliance to go to, so a hint at the item has to do.
    if (status.applianceInstance < 0)
        return ItemHints::PointTo(item, clickText);
    AppInterface::UIManager->CloseAllNonOverlayWindows();
    OrderStatusInfo::GoToAppliance(status, false);
}

void Repairable::TryToSpend()
{
    if (!repairCost.CanAfford())
        return ItemHints::TellMissing(repairCost);
    if (repairCost.costType != CostType::Gems)
    {
        Run(CRT_SpendToRepair());
        return;
    }
    AppInterface::UIManager->ShowQuestionWindow(
        "Confirm Repair",
        StringExtensions::GetLocalizedString("Do you want to repair for {0}?", repairCost.ToString(true)),
        [self = Ref(this)]
        {
            // All is checked again on the answer: while the question stood open, the item may have
            // left the level or been paid for, or the gems may have been spent.
            if (self && self->BaseItem()->Level && !self->PaidMember() && self->repairCost.CanAfford())
                self->Run(self->CRT_SpendToRepair());
        },
        {});
}

Routine Repairable::CRT_SpendToRepair()
{
    if (!HasCurrencyCost())
    {
        Log::Error("Trying to spend unsupported cost {0} on repairable {1}.", EnumName(repairCost.costType), Name());
        co_return;
    }
    repairCost.SubtractCurrency();
    StartRepairing();
    repairCost.LogSpent("Repairable", BaseItem()->displayName);
    co_await Seconds(0.05f);
    RemoveCostUI();
    BeginRepair();
}

bool Repairable::HasCurrencyCost() const
{
    const CostType type = repairCost.costType;
    return type == CostType::Gold || type == CostType::Gems || type == CostType::Energy;
}

void Repairable::StartRepairing()
{
    BaseItem()->Level->SetSelectedItem(nullptr);
    Destroy(BaseItem()->attachedTappyHand); // a tap on the builder is meant for his task
    InternalState->isRepairing = true;
    // The clock starts with the payment, so the flight of the items counts as repair time.
    InternalState->repairStartTime = GameTime::Now();
    NotifyStateChanged();
}

// ---- Finishing

void Repairable::BeginRepair()
{
    if (repairTimeHMS == glm::ivec3(0))
        DoRepairDirect();
    else
        ShowTimer();
}

void Repairable::ShowTimer()
{
    BaseItem()->UI()->ShowProgressUI(true, this, repairedItem ? repairedItem.Get() : BaseItem());
}

void Repairable::DoRepairDirect()
{
    if (effectOnInteract)
    {
        SceneObject& effect = Instantiate(*effectOnInteract);
        effect.SetPosition(Object().Position());
        effect.SetRotation(Object().Rotation());
    }
    DoRepair();
}

void Repairable::DoRepair()
{
    BaseItemScript& item = *BaseItem();
    GameLevel* level = item.Level;
    // Also ends a delayed repair from RepairAfter whose item has meanwhile left the level.
    if (!level)
        return;
    SoundManager::Play(&SoundManager::MergeSuccess);
    // Cell and rotation are read, like the level, before DestroySelf, since the successor takes
    // them over.
    const glm::ivec2 cell = item.GetGridPoint();
    const float rotation = item.Renderer()->ModelRotation();
    LeaveGroup();
    item.DestroySelf(true, true);
    InternalState->notification.Clear();

    if (repairedItem)
        PlaceRepairedItem(*level, cell, rotation);
    // Neighbours are repaired without payment or timer, each after the same delay; one that has
    // repairAdjacent set passes it on in turn.
    if (repairAdjacent)
        for (Repairable* neighbour : Neighbours(*level, cell))
            neighbour->Run(neighbour->RepairAfter(repairAdjacentDelay));
    UnlockLevel();
    for (const ReputationReward& reward : reputationRewards)
        reward.GrantReward();
    Repaired.Raise(*this);
}

void Repairable::PlaceRepairedItem(GameLevel& level, glm::ivec2 cell, float rotation)
{
    BaseItemScript* repaired = level.Ground->AddItem(repairedItem->uniqueId, cell);
    AnalyticsEventService::CustomEvents::LogItemGained("Repairable", BaseItem(), repairedItem, 1);
    if (auto* appliance = repairedItem->Find<ApplianceScript>())
        Celebrate(*appliance);
    if (!repaired)
        return;
    repaired->Renderer()->SetModelRotation(rotation);
    repaired->Renderer()->AnimateBounce();
}

void Repairable::Celebrate(ApplianceScript& appliance) const
{
    const Purchasing::Reward reward{
        .goldAmount = appliance.goldReward, .gemsAmount = appliance.gemReward, .energyAmount = appliance.energyReward};
    // A food truck gets the welcome sequence where the level has one; in all other cases the menu
    // is shown.
    if (TruckUnlockSequence* welcome = GameLevel::Current->truckUnlockSequence; welcome && appliance.isFoodTruck)
        welcome->Play();
    else
        ShowCelebrationMenu(
            appliance.isFoodTruck ? kLocalizationKey_New_Food_Truck : kLocalizationKey_Building_Repaired,
            repairedItem->Icon(), 0, reward.energyAmount, reward.gemsAmount, reward.goldAmount, appliance.expReward);
    AppInterface::RecipeUnlockManager->RefreshUnlockedRecipes(&appliance);
    reward.LogGranted("Repairable_" + Name(), repairedItem);
}

Routine Repairable::RepairAfter(float seconds)
{
    co_await Seconds(seconds);
    DoRepair();
}

void Repairable::UnlockLevel() const
{
    // The level opens when there is no group or no more than one member is left in it; a group
    // that still counts 3 keeps it shut.
    if (unlockLevel && !(_group && _group->size() > 1))
        ExpeditionMenu::Unlock(*unlockLevel);
}
