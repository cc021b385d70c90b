/*
 * Grows charges by the clock and turns them into products and gold. OnFrame calls GrowCharges,
 * which compares the saved due time with now and adds charges for each cycle that has passed. A
 * tap or CompleteNow leads to TryToCollect, which places products or empties the store, pays gold
 * and raises Harvested. Once the limit is reached, Expire takes the item off the board, while
 * CollectBeforeTheEnd gathers what still waits when something else destroys it.
 */
#include "items/kinds/Harvestable.h"

#include "engine/core/Hms.h"
#include "engine/core/Rounding.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "frame/time/GameTime.h"
#include "frame/util/Common.h"
#include "hud/overlays/ProgressTimerUI.h"
#include "hud/overlays/UIScript.h"
#include "items/kinds/Storable.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/DooberManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "reports/analytics/CustomEvents.h"
#include "ui/SoundManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(HarvestableState)
REGISTER_TYPE(Harvestable)

namespace
{
constexpr float harvestSlideTime = 0.25f, harvestEffectTime = 5;
}

// ---- Time

TimeSpan Harvestable::ProductionTimeSpan() const
{
    const float speed = ignoresSpeedBoost ? 1 : harvestSpeed.Value();
    // A cycle of 5 minutes at speed 2 takes 2:30. A speed of zero or less counts as 1, and the
    // result is never below one tick.
    const float ticks = float(FromHMS(productionTimeHMS).ticks) / (speed > 0 ? speed : 1);
    return {std::max<std::int64_t>(1, ToWhole<std::int64_t>(double(ticks)))};
}

TimeSpan Harvestable::TimeRemaining() const
{
    return NextCollectionTimeUTC() - GameTime::Now();
}

void Harvestable::SetNextCollectionTime(DateTime time)
{
    InternalState->nextCollectionTimeUTC = time;
    NotifyStateChanged();
}

void Harvestable::SkipTime(TimeSpan duration)
{
    SetNextCollectionTime(NextCollectionTimeUTC() - duration);
}

void Harvestable::CompleteNow()
{
    // GrowCharges asks for now to be strictly later than the due time, hence one tick into the
    // past; calling it here lets TryToCollect find the new charge without waiting for the next
    // frame.
    SetNextCollectionTime(GameTime::Now() - TimeSpan{1});
    GrowCharges();
    TryToCollect();
}

std::string Harvestable::ToText() const
{
    return BaseItem()->Name();
}

// ---- Charges

int Harvestable::UsesRemaining() const
{
    if (!hasLimitedCharges)
        return -1;
    // Counts cycles, not charges: with a limit of 10, 4 collected and 2 per cycle, (10 - 4) / 2 =
    // 3 are left.
    const int left = totalChargesLimit - InternalState->totalChargesCollected;
    return chargesPerProductionCycle ? left / chargesPerProductionCycle : 0;
}

int Harvestable::Cap() const
{
    // With maxCharges at 5, a limit of 10 and 8 collected, the cap is 2.
    return hasLimitedCharges ? std::min(maxCharges, totalChargesLimit - InternalState->totalChargesCollected)
                             : maxCharges;
}

bool Harvestable::IsUsedUp() const
{
    return hasLimitedCharges && InternalState->totalChargesCollected >= totalChargesLimit;
}

void Harvestable::OnCreated()
{
    BaseItem()->DestroyingPermanent.Add(this, &Harvestable::CollectBeforeTheEnd);
}

void Harvestable::LoadDefaultState()
{
    PersistedItemComponent::LoadDefaultState();
    InternalState->chargesReadyToCollect = initialCharges;
    InternalState->nextCollectionTimeUTC = GameTime::Now() + ProductionTimeSpan();
    ShowTappable();
}

void Harvestable::LoadState(const std::shared_ptr<StateRecord>& record)
{
    PersistedItemComponent::LoadState(record);
    ShowTappable();
}

void Harvestable::OnStart()
{
    // The player may have left while it said farewell.
    if (IsUsedUp() && InternalState->totalChargesCollected > 0 && ChargesReadyToCollect() == 0)
        Run(Expire());
}

void Harvestable::OnFrame()
{
    if (GameTime::PutRight(InternalState->nextCollectionTimeUTC, ProductionTimeSpan(), FromHMS(productionTimeHMS)))
        NotifyStateChanged();
    GrowCharges();
    const BaseItemScript& item = *BaseItem();
    if (UIScript* ui = item.UI();
        ui && ui->ProgressTimerUIInstance() && (!item.IsSelected() || ChargesReadyToCollect() > 0))
        ui->ShowProgressUI(false);
}

void Harvestable::GrowCharges()
{
    const DateTime now = GameTime::Now();
    HarvestableState& state = *InternalState;
    bool hasGrown = false;
    // Catches up on cycles missed while the game was closed: at 5 minutes each and due 7 minutes
    // ago, an empty one with room for 3 gains two charges and is next due in 3 minutes.
    while (now > state.nextCollectionTimeUTC && state.chargesReadyToCollect < Cap() && chargesPerProductionCycle > 0)
    {
        state.chargesReadyToCollect += chargesPerProductionCycle;
        state.nextCollectionTimeUTC = state.nextCollectionTimeUTC + ProductionTimeSpan();
        hasGrown = true;
    }
    // Without growth this still runs while no effect is shown, as for a charge that came when the
    // item was greyed out.
    if (hasGrown || !BaseItem()->Renderer()->GetSpawnedEffect())
        ShowTappable();
    if (hasGrown)
        NotifyStateChanged();
    // The due time is pushed ahead on each call while full, so no time is saved up and a whole
    // cycle starts with the harvest.
    if (state.chargesReadyToCollect >= maxCharges)
    {
        state.chargesReadyToCollect = maxCharges;
        state.nextCollectionTimeUTC = now + ProductionTimeSpan(); // a full one stands still
    }
}

void Harvestable::ShowTappable()
{
    BaseItemRendererScript& view = *BaseItem()->Renderer();
    if (ChargesReadyToCollect() <= 0 || view.GreyedOut())
        return;
    view.SpawnEffect(tappableEffectTemplate);
    view.ChangeOutlineColor({1, 1, 1, 1});
}

// ---- Harvest

void Harvestable::DidTapItemUi()
{
    if (TryToCollect())
        return;
    const BaseItemScript& item = *BaseItem();
    // The first tap opens the timer; the next one, with the timer still open, starts to expedite.
    if (ProgressTimerUI* timer = item.UI()->ProgressTimerUIInstance())
    {
        if (!disableExpediting)
            timer->InitiateExpedite();
    }
    else
        item.UI()->ShowProgressUI(!item.IsItemShaded(), this, tapItemProduction);
}

bool Harvestable::TryToCollect()
{
    if (ChargesReadyToCollect() <= 0)
        return false;
    BaseItemScript& item = *BaseItem();
    // Without a product all charges are taken at once; with one, PlaceProducts takes off only
    // those that found room, so the rest can wait for another tap.
    const int collected = tapItemProduction ? PlaceProducts() : std::exchange(InternalState->chargesReadyToCollect, 0);
    if (tapItemProduction && collected > 0)
    {
        InternalState->totalChargesCollected += collected;
        AnalyticsEventService::CustomEvents::LogItemGained("Harvestable", &item, tapItemProduction, collected);
    }
    if (const int gold = collected * tapGoldProduction)
    {
        AnalyticsEventService::CustomEvents::LogCurrencyGained("Harvestable", &item, Common::goldCurrency, gold);
        AppInterface::DooberManager->SpawnGoldDoobers(item.GetPosition(), 0, gold);
    }
    NotifyStateChanged();

    if (ChargesReadyToCollect() > 0)
        AppInterface::UIManager->SpawnFadingAlertLabel(
            StringExtensions::GetLocalizedString("Free up more space to harvest!"));
    else
        item.Renderer()->ClearEffect();
    Harvested.Raise(*this);
    if (IsUsedUp())
        Run(Expire());
    SoundManager::Play(&SoundManager::Collect);
    return true;
}

int Harvestable::PlaceProducts()
{
    BaseItemScript& item = *BaseItem();
    int placed = 0;
    while (ChargesReadyToCollect() > 0)
    {
        const BaseItemScript* product = item.PlaceNearby(*tapItemProduction);
        if (!product)
            break;
        product->Renderer()->LerpViewFromPointOverTime(item.GetPosition(), harvestSlideTime);
        if (!product->Find<Storable>())
            product->Renderer()->SpawnTappableEffect(harvestEffectTime);
        --InternalState->chargesReadyToCollect;
        ++placed;
    }
    return placed;
}

void Harvestable::CollectBeforeTheEnd()
{
    _isEnding = true; // whoever destroys the item removes it
    TryToCollect();
}

Routine Harvestable::Expire()
{
    // TryToCollect and OnStart may both ask for the removal; only the first call goes on, and none
    // does once CollectBeforeTheEnd has set the flag.
    if (std::exchange(_isEnding, true))
        co_return;
    if (maxChargesFinishedEffectTemplate)
    {
        BaseItem()->Renderer()->SpawnEffect(maxChargesFinishedEffectTemplate);
        co_await Seconds(maxChargesFinishedEffectDelaySeconds);
    }
    // The item may have left its level during the wait.
    if (BaseItem()->Level)
        BaseItem()->Level->Ground->RemoveItem(*BaseItem());
}
