// Which broken things belong together, and which of them shows the price.

#include "engine/core/EnumName.h"
#include "frame/time/GameTime.h"
#include "hud/notifications/QueuedNotification.h"
#include "hud/overlays/UIScript.h"
#include "items/design/DesignWindow.h"
#include "items/info/InteractionCostUI.h"
#include "items/kinds/Repairable.h"
#include "items/model/BaseItemScript.h"
#include "kitchen/workers/Gorm.h"
#include "kitchen/workers/builder/Foreman.h"
#include "ui/binding/LocalizationUtils.h"
#include "ui/binding/StringExtensions.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

// Resumes a paid repair first, then sets up the price or the group, where PrepareCostUI backs out
// by itself if a member is paid. Without a level nothing happens.
void Repairable::OnStart()
{
    if (!BaseItem()->Level)
        return;
    // Without a repair time there is no timer to show, so the repair follows after one second. The
    // cast to void gives both branches the same type.
    if (IsRepairing())
        repairTimeHMS == glm::ivec3(0) ? void(Run(RepairAfter(1))) : ShowTimer(); // what was paid is on its way
    if (!repairAdjacent)
        PrepareCostUI();
    else if (!_group)
        BuildGroup();
}

// ---- The group

std::vector<Repairable*> Repairable::Neighbours(const GameLevel& level, glm::ivec2 cell) const
{
    std::vector<Repairable*> neighbours;
    for (const glm::ivec2 offset : GridUtil::AllNeighbors)
    {
        const BaseItemScript* item = level.Ground->GetItemInPosition(cell + offset);
        // Reads item unchecked, so the test for null has to stand before the first call below.
        const auto isOfKind = [item](const BaseItemScript* kind) { return kind && kind->uniqueId == item->uniqueId; };
        if (item && (isOfKind(BaseItem()) || std::ranges::any_of(repairAdjacentOtherItems, isOfKind)))
            if (auto* repairable = item->Find<Repairable>())
                neighbours.push_back(repairable);
    }
    return neighbours;
}

// Spreads through touching pieces by recursion, depth first. _group is set before the neighbours
// are asked, so a piece reached again returns at once and the walk ends even in a ring. A
// neighbour is taken in whatever its own repairAdjacent says.
void Repairable::Join(const std::shared_ptr<Group>& group)
{
    if (_group == group)
        return;
    _group = group;
    group->push_back(this);
    for (Repairable* neighbour : Neighbours(*BaseItem()->Level, BaseItem()->GetGridPoint()))
        neighbour->Join(group);
}

void Repairable::BuildGroup()
{
    Join(std::make_shared<Group>());
    glm::ivec2 low = BaseItem()->GetGridPoint(), high = low + 1;
    for (const Repairable* member : *_group)
    {
        low = glm::min(low, member->BaseItem()->GetGridPoint());
        high = glm::max(high, member->BaseItem()->GetGridPoint());
    }
    for (Repairable* member : *_group)
        member->_groupCenter = GridUtil::ToGridPoint(GridUtil::ToCenter(low + high) / 2.f);
    // This finds a member for certain: shade is ignored, and this piece is in the group and has a
    // level.
    BestToShow(false)->PrepareCostUI();
}

/// The others are paid for as well. Their records say so, since the player may leave before the wave has reached them.
void Repairable::LeaveGroup()
{
    if (!_group)
        return;
    // The vector is shared, so erasing here takes this piece out of the group for the others too.
    // References that have become empty go with it.
    std::erase_if(*_group, [this](const Repairable* member) { return !member || member == this; });
    // The flag is set and its old value tested in one step, so a member already marked as paid is
    // not completed again.
    for (Repairable* member : *_group)
        if (!std::exchange(member->InternalState->isRepairing, true))
            member->CompleteNow();
}

Repairable* Repairable::PaidMember()
{
    if (IsRepairing())
        return this;
    if (_group)
        for (Repairable* member : *_group)
            if (member && member->IsRepairing())
                return member;
    return nullptr;
}

// The higher score wins. Steps are counted along both axes, and those to the group's centre weigh
// double: a reachable piece 3 steps from Gorm and 2 from the centre scores -3 - 4 = -7, an
// unreachable one there -1007. Without Gorm that part is 0.
float Repairable::DisplayScore() const
{
    if (startWithUI)
        return std::numeric_limits<float>::infinity();
    const glm::ivec2 cell = BaseItem()->GetGridPoint();
    const auto stepsTo = [cell](glm::ivec2 other) { return std::abs(other.x - cell.x) + std::abs(other.y - cell.y); };
    const bool isReachable = BaseItem()->Level->Ground->ReachableNodes().Contains(cell);
    const int toCook = Gorm::Instance() ? stepsTo(Gorm::Instance()->BaseItem()->GetGridPoint()) : 0;
    return float(-toCook - 2 * stepsTo(_groupCenter) - (isReachable ? 0 : 1000));
}

// Needs a group. The comparison is strict, so on a tie the earlier member stays, also when two
// have startWithUI. The result is null when no member qualifies, as when all are shaded and
// onlyUnshaded is set.
Repairable* Repairable::BestToShow(bool onlyUnshaded) const
{
    Repairable* best = nullptr;
    for (Repairable* member : *_group)
        if (member && member->BaseItem()->Level && !(onlyUnshaded && member->BaseItem()->IsItemShaded()) &&
            (!best || member->DisplayScore() > best->DisplayScore()))
            best = member;
    return best;
}

// ---- The price

void Repairable::PrepareCostUI()
{
    if (PaidMember())
        return;
    // Prices are taken down across the group before one goes up, so the price moves here instead
    // of appearing twice.
    if (_group)
        for (Repairable* member : *_group)
            if (member)
                member->RemoveCostUI();
    const bool isTask = requireForeman && ShowTaskCost();
    if (!isTask)
        ShowCost();
    _costUI = BaseItem()->UI()->CostUIInstance();
    if (!_costUI)
        return;
    _costUI->SetDiscoveredItemRequirement(requiredDiscoveredItem);
    _costUI->SetReputationRequirements(reputationRequirements);
    _costUI->SetActionText(isTask ? kLocalizationKey_Foreman_Action : Verb());
    // It begins hidden; OnFrame decides about showing it, from shade, design mode and the
    // builder's queue.
    _costUI->Object().SetActive(false);
}

bool Repairable::ShowTaskCost() const
{
    if (!Foreman::Instance())
        Log::Error("Repairable {} requires foreman but no foreman instance found", Name());
    const auto progress = Foreman::Instance() ? Foreman::GetTaskProgress(this) : std::nullopt;
    if (!progress)
    {
        Log::Error("{} requires foreman but has no associated task in queue", Name());
        return false;
    }
    // A copy is changed, so repairCost stays as configured. For a required item currencyCost
    // carries the number of pieces: two of them give costType Items and currencyCost 2.
    Purchasing::StoreCost cost = repairCost;
    if (BaseItemScript* meal = ActualRequiredItem())
    {
        cost.costType = Purchasing::CostType::Items;
        cost.itemCost = meal;
        cost.currencyCost = ActualRequiredItemCount();
    }
    BaseItem()->UI()->ShowForemanCostUI(cost, 0, progress->position - 1, progress->groupSize);
    return true;
}

void Repairable::ShowCost() const
{
    UIScript& ui = *BaseItem()->UI();
    if (BaseItemScript* item = ActualRequiredItem())
        ui.ShowItemCostUI(*item, ActualRequiredItemCount());
    else if (HasCurrencyCost())
        ui.ShowCostUI(repairCost);
    else
        Log::Error("Repairable {0} has unsupported repair cost {1}", Name(), EnumName(repairCost.costType));
}

void Repairable::RemoveCostUI()
{
    BaseItem()->UI()->HideCostUI();
    _costUI = nullptr;
}

void Repairable::OnFrame()
{
    // Stands before the check for _costUI because a piece that was already paid for at the start
    // gets no price.
    if (IsRepairing() && GameTime::PutRight(InternalState->repairStartTime))
        NotifyStateChanged();
    if (!_costUI)
        return;
    const bool isShaded = BaseItem()->IsItemShaded();
    // When the piece with the price falls into shade, an unshaded one takes over, and its
    // PrepareCostUI removes the price here. If there is none, the price stays with this piece,
    // hidden.
    if (Repairable* other = isShaded && _group ? BestToShow(true) : nullptr)
        return other->PrepareCostUI();

    const bool isShown = !isShaded && !DesignWindow::IsDesignMode() && !IsBlockedByForeman();
    _costUI->Object().SetActive(isShown);
    if (isShown && requireForeman)
        _costUI->SetTrackedPoint(Foreman::Instance()->BaseItem()->UIRoot);
    // The flag is touched only while the price is shown, so a piece hidden at first still gets its
    // try later.
    if (isShown && !std::exchange(_hasTriedToNotify, true))
        ScheduleNotification();
}

void Repairable::ScheduleNotification()
{
    const BaseItemScript* required = ActualRequiredItem();
    const bool isForEnergy = repairCost.costType == Purchasing::CostType::Energy;
    // Nothing tells when enough coins have come together. A town may still hold what an older version queued.
    if (!required && HasCurrencyCost() && !isForEnergy)
        return InternalState->notification.Clear();
    const BaseItemScript& item = *BaseItem();
    QueuedNotification ready;
    // In English, an item named Fence with the verb Repair gives: Fence is ready to repair!
    ready.text = StringExtensions::GetLocalizedString(
        kLocalizationKey_Notification_Text, StringExtensions::GetLocalizedString(item.displayName),
        LocalizationUtils::ToLowerWithLocale(StringExtensions::GetLocalizedString(Verb())));
    if (required)
    {
        ready.requiredItemId = required->uniqueId;
        ready.requiredItemCount = ActualRequiredItemCount();
    }
    else if (isForEnergy)
        ready.requiredEnergy = repairCost.currencyCost;
    if (requiredDiscoveredItem)
        ready.requiredDiscoveredItemId = requiredDiscoveredItem->uniqueId;
    ready.targetItemInstance = item.instanceID;
    ready.targetItemPrefab = item.uniqueId;
    ready.targetLevel = item.Level->UnlockIndex();
    InternalState->notification.Renew(ready);
    NotifyStateChanged();
}
