/*
 * Chooses the builder's next repair from the task list, stands him beside it and pays for the meal
 * it takes. Lifted fog and finished repairs call LookForWork, which searches the list again from
 * the top. The choice is kept in _nextItemToRepair, and listeners hear of each change through
 * NextItemToRepairChanged. RepairObject starts the scene, during which _isWorking holds off new
 * searches; the scene itself starts the next one at its end.
 */
#include "kitchen/workers/builder/Foreman.h"

#include "engine/core/Rounding.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "items/kinds/Repairable.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/rewards/DooberManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/KitchenWindows.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "kitchen/workers/builder/ForemanViewModel.h"
#include "store/Reward.h"
#include "world/FirstPlaced.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/land/AreaBlocker.h"

REGISTER_TYPE(Foreman)

void Foreman::OnCreated()
{
    Worker::OnCreated();
    // The view model is shared by all builders of a game, so only the first one creates it and
    // checks the task list.
    if (_viewModel)
        return;
    _viewModel = std::make_shared<ForemanViewModel>();
    ForemanTasks::LogDuplicates();
}

void Foreman::OnEnabled()
{
    LastEnabled<Foreman>::Add(*this);
    AreaBlocker::StaticStoppedBlocking.Add(this, &Foreman::LookForWork);
    Repairable::Repaired.Add(this, &Foreman::Repaired);
}

void Foreman::OnDisabled()
{
    // Each subscription made in OnEnabled is undone here, so a disabled builder neither looks for
    // work nor counts as the instance.
    LastEnabled<Foreman>::Remove(*this);
    AreaBlocker::StaticStoppedBlocking.RemoveAll(this);
    Repairable::Repaired.RemoveAll(this);
}

// ---- Where the work is

Repairable* Foreman::NextItemToRepair() const
{
    return _nextItemToRepair;
}

void Foreman::SetNextItemToRepair(Repairable* repairable)
{
    _nextItemToRepair = repairable;
    NextItemToRepairChanged.Raise();
}

// While he is at work _nextItemToRepair is null, so the repair he is doing doesn't match; the
// scene looks for work itself once it is over.
void Foreman::Repaired(const Repairable& repairable)
{
    // One with a timer is finished long after the builder's part in it.
    if (&repairable == _nextItemToRepair)
        LookForWork();
}

// Takes the first task in list order that has a broken item placed. With A repaired, B broken and
// C broken, A is passed over and B chosen. If B had nothing broken and were undiscovered, the
// search would stop there and C would have to wait, unless the bypass is set.
void Foreman::UpdateNextRepairable(bool animate, bool bypassDiscoveredRequirement)
{
    if (_isWorking || !BaseItem()->Level)
        return;
    BaseItem()->Renderer()->SetModelRotation(0);
    // Cleared before the search, so that listeners learn of it even when no other repair is found.
    if (_nextItemToRepair)
        SetNextItemToRepair(nullptr);

    for (const ForemanTasks::Task& task : ForemanTasks::All())
    {
        const BaseItemScript* kind = ItemFactory::GetPrefabBaseItemByName(task.Identifier());
        // A task whose name matches no item is skipped and doesn't end the search.
        if (!kind)
            continue;
        if (auto* broken = FirstPlaced<Repairable>(*kind, false))
        {
            SetNextItemToRepair(broken);
            if (!BaseItem()->IsItemShaded()) // who hasn't been found yet doesn't come out of the fog
                MoveCloseToPoint(broken->BaseItem()->GetGridPoint() + glm::ivec2(task.OffsetX(), task.OffsetZ()),
                                 animate);
            return;
        }
        if (!kind->IsDiscovered() && !bypassDiscoveredRequirement)
            return;
    }
}

float Foreman::MoveCloseToPoint(glm::ivec2 point, bool animate)
{
    constexpr float walkTime = 0.5f;
    BaseItemScript& item = *BaseItem();
    // The old position must be read before SetGridPoint. The item is on its new cell at once; only
    // the view walks there from the old place.
    const glm::vec3 from = item.GetPosition();
    const auto cell = FreeCellNear(point);
    // Nowhere to go, or already there: 0 tells the caller that there is no walk to wait for.
    if (!cell || *cell == item.GetGridPoint())
        return 0;
    item.SetGridPoint(*cell, true);
    if (!animate)
        return 0;
    item.Renderer()->LerpViewFromPointOverTime(from, walkTime, true);
    return walkTime;
}

std::optional<ForemanTasks::Progress> Foreman::GetTaskProgress(const Repairable* repairable)
{
    return repairable ? ForemanTasks::ProgressOf(*repairable) : std::nullopt;
}

// ---- A repair

void Foreman::DidTapItemUi()
{
    // A tap on the builder stands for a tap on his next repair, provided that its cell can be
    // interacted with; otherwise his menu opens.
    if (_nextItemToRepair &&
        BaseItem()->Level->Ground->IsPositionInteractable(_nextItemToRepair->BaseItem()->GetGridPoint()))
        _nextItemToRepair->DidTapItemUi();
    else
        ShowForemanMenu();
}

void Foreman::RepairObject(Repairable& repairable, float rewardDelay)
{
    Run(CRT_RepairAnimation(&repairable, rewardDelay));
    const BaseItemScript* meal = repairable.ActualRequiredItem();
    // A repair that takes no meal still gets its scene, but no coins or experience.
    if (!meal)
        return;
    const auto recipe = AppInterface::OrderStatusManager->RecipeToMake(*meal);
    bool isRare = false; // the builder pays in coins only
    // A meal with a recipe is worth that recipe's gold reward, any other its own payout. At the
    // default multiplier of 1.2 a worth of 50 pays 60 coins, and 12 gives 14.4, rounded to 14.
    const int worth = recipe ? RecipeInfoExt::GenerateRecipeReward(*recipe, isRare).goldAmount : meal->goldPayout;
    const glm::vec3 place = repairable.Object().Position();
    AppInterface::DooberManager->SpawnGoldDoobers(place, rewardDelay, ToNearest(double(goldMultiplier * float(worth))));
    // Experience follows the coins by the label delay, so that the two labels don't cover each
    // other.
    AppInterface::DooberManager->SpawnExpDoobers(place, rewardDelay + DooberManager::DooberLabelDelay, expOnServe);
}
