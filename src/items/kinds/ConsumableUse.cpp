// From the tap on a consumable until the work on it is done.

#include "devtools/DebugMenuScript.h"
#include "engine/view/Animator.h"
#include "frame/AppInterface.h"
#include "frame/util/Common.h"
#include "hud/overlays/UIScript.h"
#include "items/info/InteractionCostUI.h"
#include "items/kinds/Consumable.h"
#include "items/model/BaseItemScript.h"
#include "items/storage/StoredItemManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/workers/Gorm.h"
#include "progression/economy/EnergyManager.h"
#include "progression/economy/EnergyReadout.h"
#include "reports/analytics/CustomEvents.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

namespace
{
constexpr float cookStepTime = 0.15f;
}

// Each check returns, so their order decides what a tap means: work under way swallows it, a use
// already paid for is collected free, then come fast mode, the opening of the cost UI and at last
// the use itself.
void Consumable::DidTapItemUi()
{
    BaseItemScript& item = *BaseItem();
    item.Level->SetSelectedItem(&item);
    // DoConsume sets readyToCollect as soon as energy is due, so without this check a second tap
    // during the work would collect at once, and the work would collect again at its end.
    if (_isConsuming)
        return;
    if (InternalState->readyToCollect)
    {
        Collect();
        item.UI()->ShowProgressUI(false);
        return;
    }
    if (DebugMenuScript::Says(&DebugMenuScript::IsFastMode))
        return DoConsumeFastMode();
    // With a cost of 5 the first tap only opens the UI and the second one pays; with a cost of 0
    // the first tap consumes.
    if (energyToConsume > 0 && !_isShowingUI)
        return SetShowUI(true);

    std::string reason, localizedReason;
    if (CanConsume(&reason, &localizedReason))
        DoConsume();
    else
        ExplainRefusal(reason, localizedReason);
}

void Consumable::ExplainRefusal(const std::string& reason, const std::string& localizedReason) const
{
    if (energyToConsume > 0 && reason == kLocalizationKey_Consume_Fail_Reason_4)
        return AppInterface::StoredItemManager->AskToOpenPantry();
    if (reason == kLocalizationKey_Consume_Fail_Reason_1)
        return EnergyReadout::TellOutOfEnergy();
    AppInterface::UIManager->SpawnFadingAlertLabel(localizedReason);
}

void Consumable::DoConsume()
{
    // Should the game end before the work is done, it has been paid for.
    InternalState->readyToCollect = energyToConsume > 0;
    NotifyStateChanged();
    SpendEnergy();
    // HandToCook returns false before it changes anything, so the use is then collected here at
    // once.
    if (useConsumeAnimation)
        Run(OpenWithAnimation());
    else if (!useGormToConsume || !HandToCook())
        Collect();
}

void Consumable::DoConsumeFastMode()
{
    // If each Collect takes one use, then 3 uses at a cost of 5 with 12 energy are paid for twice,
    // and the loop stops at 2 energy with one use left.
    while (UsesLeft() > 0 && AppInterface::EnergyManager->CurrentEnergy() >= energyToConsume)
    {
        const int left = UsesLeft();
        if (left == 1)
            SetShowUI(false);
        SpendEnergy();
        Collect();
        if (UsesLeft() == left) // its drops found no room
            return;
    }
}

bool Consumable::HandToCook()
{
    Gorm* cook = Gorm::Instance();
    if (!cook || !cook->CellToWorkOn(*BaseItem()))
        return false;
    if (InteractionCostUI* cost = BaseItem()->UI()->CostUIInstance())
        cost->BounceButton();
    _isConsuming = true;
    const auto finishAtOnce = [self = Ref(this), cook]
    {
        cook->StopAction();
        if (self)
            self->FinishUse();
    };
    cook->StartActionCoroutine(LetCookWork(this, cook), finishAtOnce);
    return true;
}

Routine Consumable::LetCookWork(Ref<Consumable> self, Ref<Gorm> cook)
{
    BaseItemScript& worker = *cook->BaseItem();
    const Ref<BaseItemScript> item = self->BaseItem();
    const auto stepTo = [&worker](glm::ivec2 cell)
    {
        const glm::vec3 from = worker.GetPosition();
        worker.SetGridPoint(cell, true);
        worker.Renderer()->LerpViewFromPointOverTime(from, cookStepTime, true);
    };
    stepTo(cook->CellToWorkOn(*item).value_or(worker.GetGridPoint()));
    cook->Face(*item);
    cook->StartAction();
    co_await Seconds(self->gormConsumeTime);

    cook->StopAction();
    cook->ActionCoroutineFinished();
    worker.Renderer()->ResetRenderQuadsPosition(true);
    if (!self || !item->Level)
        co_return;
    // Read before FinishUse, which may take the item off its level; the cook then steps into the
    // freed cell if CanRestAt allows it.
    const glm::ivec2 cell = item->GetGridPoint();
    self->FinishUse();
    if (!item->Level && cook->CanRestAt(cell))
        stepTo(cell);
}

// Both the animation and the cook's work end here. The item may have left the level during the
// wait; then nothing is collected, but the flag is still cleared.
void Consumable::FinishUse()
{
    if (BaseItem()->Level)
        Collect();
    _isConsuming = false;
}

void Consumable::SpendEnergy() const
{
    if (energyToConsume == 0)
        return;
    AppInterface::EnergyManager->ConsumeEnergy(energyToConsume);
    AnalyticsEventService::CustomEvents::LogCurrencySpent("Consumable", BaseItem(), Common::energyCurrency,
                                                          energyToConsume);
}

// The wait lasts consumeAnimationTime with or without an animator, and the flag is set before it
// so that taps are ignored meanwhile.
Routine Consumable::OpenWithAnimation()
{
    _isConsuming = true;
    if (_animator)
        _animator->Fire(consumeAnimation);
    co_await Seconds(consumeAnimationTime);
    FinishUse();
}
