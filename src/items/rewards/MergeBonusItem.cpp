/*
 * Runs one bubble from its state record: LoadState builds the look from the record, and moves and
 * the purchase are written back and announced through NotifyStateChanged. Until it is bought,
 * OnFrame counts down; Purchase makes it claimable, which ends the countdown and starts the
 * pulsing. A tap on a claimable bubble, or time running out, starts Exit, which releases the item
 * or lets it fly away and at last has the manager remove the bubble. While `_exitRoutine` runs,
 * taps, drags and frame updates do nothing.
 */
#include "items/rewards/MergeBonusItem.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/view/Animator.h"
#include "engine/view/Collider.h"
#include "engine/view/Picture.h"
#include "engine/view/WorldLabel.h"
#include "frame/AppInterface.h"
#include "frame/save/UniqueIDManager.h"
#include "frame/time/GameTime.h"
#include "frame/util/Common.h"
#include "frame/util/StringUtils.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/rewards/MergeBonusManager.h"
#include "items/storage/StoredItemManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "progression/economy/CurrencyManager.h"
#include "reports/analytics/CustomEvents.h"
#include "store/StoreWindows.h"
#include "store/payment/SpecialOfferWindow.h"
#include "ui/SoundManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/widgets/Show.h"
#include "world/CameraManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(MergeBonusItemData)
REGISTER_TYPE(MergeBonusItem)

namespace
{
constexpr int floatingOrder = 60; // above what stands on the board
}

std::shared_ptr<MergeBonusItemData> MergeBonusItemData::Create(const BaseItemScript& sourceItem)
{
    auto data = std::make_shared<MergeBonusItemData>();
    data->spawnTime = GameTime::Now();
    data->templateId = sourceItem.uniqueId;
    data->instanceId = AppInterface::UniqueIDManager->GetUniqueID();
    // The grid's x and y are kept as ground coordinates, so positionY comes back as the world's z
    // in MoveTo.
    data->positionX = float(sourceItem.GetGridPoint().x);
    data->positionY = float(sourceItem.GetGridPoint().y);
    return data;
}

void MergeBonusItem::OnCreated()
{
    // The pulse multiplies this stored scale and not the current one, otherwise each frame would
    // build on the last.
    _originalPulsingRootScale = pulsingRootTransform->LocalScale();
}

// The record's templateId must name a known item, as the template is used at once. The manager
// checks this for saved records before it calls.
void MergeBonusItem::LoadState(const std::shared_ptr<StateRecord>& record)
{
    PersistedObjectBase::LoadState(record);
    _sourceBaseItemTemplate = ItemFactory::GetPrefabBaseItem(InternalState->templateId);
    for (Picture* picture : _sourceBaseItemTemplate->InstantiateModel(itemAttachmentNode)->FindAllBelow<Picture>())
    {
        picture->shadow = 0;
        picture->order = floatingOrder;
    }
    MoveTo(InternalState->positionX, InternalState->positionY);
    Show(billboard, !InternalState->isClaimable);
    ShowEffect(InternalState->isClaimable ? claimableVfxTemplate : idleVfxTemplate);
}

// Copies the object's position into the record before the change is announced, so callers only
// have to move the object first.
void MergeBonusItem::NotifyStateChanged()
{
    InternalState->positionX = Object().Position().x;
    InternalState->positionY = Object().Position().z;
    PersistedObjectBase::NotifyStateChanged();
}

// Worked out from the spawn time and not stored, so the item's present duration also holds for
// bubbles loaded from a save.
DateTime MergeBonusItem::ExpirationDateTime() const
{
    return InternalState->spawnTime + _sourceBaseItemTemplate->MergeBonusOfferDuration();
}

void MergeBonusItem::MoveTo(float x, float z)
{
    Object().SetPosition({x, Object().Position().y, z});
}

// Replaces the effect shown so far, so there is one at a time; null just clears it.
void MergeBonusItem::ShowEffect(const SceneObject* effectTemplate)
{
    Destroy(_effect);
    _effect = effectTemplate ? &Instantiate(*effectTemplate, particleEffectRoot) : nullptr;
}

void MergeBonusItem::OnFrame()
{
    if (_exitRoutine.IsRunning())
        return;
    if (InternalState->isClaimable)
    {
        const float pulse = AppInterface::StoredItemManager->storableScaleCurve.At(Clock::time);
        return pulsingRootTransform->SetLocalScale(_originalPulsingRootScale * pulse * pulsingScaleFactor);
    }
    if (GameTime::PutRight(InternalState->spawnTime))
        NotifyStateChanged();
    const TimeSpan left = ExpirationDateTime() - GameTime::Now();
    // The label is written only when the whole second changes: 12.9 and 12.1 seconds left both
    // give 12, so the second of them sets no text.
    if (left < TimeSpan())
        _exitRoutine = Run(Exit());
    else if (const auto seconds = std::int64_t(left.TotalSeconds()); std::exchange(_shownSeconds, seconds) != seconds)
        timerLabel->SetText(StringUtils::ToHMSString(left));
}

// ---- What the player does

void MergeBonusItem::OnDrag(const glm::vec3& dragPosition)
{
    if (_exitRoutine.IsRunning())
        return;
    MoveTo(dragPosition.x, dragPosition.z);
    NotifyStateChanged();
}

void MergeBonusItem::MakeWayFor(const glm::vec3& point)
{
    constexpr float clearance = 1.2f; // from middle to middle
    // Moves to exactly 1.2 from the point, on the side where the bubble already is. At 0.3 to the
    // right, the distance is 1.2 - 0.3 = 0.9; at 0.5 to the left it is -1.2 + 0.5 = -0.7. A bubble
    // exactly in line goes right.
    const float ahead = itemAttachmentNode->Position().x - point.x;
    if (!_exitRoutine.IsRunning())
        Run(Drift(std::copysign(clearance, ahead) - ahead));
}

Routine MergeBonusItem::Drift(float distance)
{
    constexpr float time = 0.4f;
    const glm::vec3 start = Object().Position();
    for (float passed = 0; passed < time;)
    {
        co_await NextFrame();
        // Capped at the full time, so a long frame still ends exactly at start plus distance: 0.38
        // + 0.05 becomes 0.4, a share of 1. The position is worked out from the start each time,
        // so no rounding adds up.
        passed = std::min(passed + Clock::frameTime, time);
        MoveTo(start.x + distance * passed / time, start.z);
    }
    NotifyStateChanged();
}

void MergeBonusItem::OnTap()
{
    if (_exitRoutine.IsRunning())
        return;
    if (InternalState->isClaimable)
        _exitRoutine = Run(Exit());
    else
        OpenOffer();
}

void MergeBonusItem::OpenOffer()
{
    SoundManager::Play(&SoundManager::MenuTap);
    const int cost = _sourceBaseItemTemplate->mergeBonusGemsUnlockCost;
    // Runs when the player presses buy, perhaps long after the window opened. The gems are
    // therefore counted at that moment, and the Ref tells whether the bubble still exists.
    const auto buy = [self = Ref(this), cost]
    {
        if (AppInterface::CurrencyManager->gemsAmount() < cost)
            ShowNotEnoughGemsWindow(cost);
        else if (self)
            self->Purchase();
    };
    if (SpecialOfferWindow* window = ShowSpecialOfferMenu())
        window->Setup({.OnBuyAction = buy,
                       .cost = cost,
                       .expirationTime = ExpirationDateTime(),
                       .descriptionText = StringExtensions::GetLocalizedString(offerDescriptionText),
                       .offerSprite = _sourceBaseItemTemplate->Icon()});
}

void MergeBonusItem::Purchase()
{
    const int cost = _sourceBaseItemTemplate->mergeBonusGemsUnlockCost;
    // Checked again here because the offer window can stay open while the bubble is bought or runs
    // out; without this the player could pay twice or for a bubble that is leaving.
    if (InternalState->isClaimable || _exitRoutine.IsRunning() || AppInterface::CurrencyManager->gemsAmount() < cost)
        return;
    SoundManager::Play(&SoundManager::BigCelebration);
    AppInterface::CurrencyManager->PurchaseMergeBonus(cost);
    AnalyticsEventService::CustomEvents::LogCurrencySpent("MergeBonusItem", _sourceBaseItemTemplate,
                                                          Common::gemCurrency, cost);
    InternalState->isClaimable = true;
    Show(billboard, false);
    ShowEffect(claimableVfxTemplate);
    if (CameraManager::instance)
        CameraManager::instance->MoveCameraToLocation(itemAttachmentNode->Position(), 0.5f);
    // Comes last, so that the record announced already says the bubble is bought.
    NotifyStateChanged();
}

// ---- The end

Routine MergeBonusItem::Exit()
{
    Show(billboard, false);
    // The pulse may have stopped at any size, and OnFrame no longer sets the scale once the exit
    // runs.
    pulsingRootTransform->SetLocalScale(_originalPulsingRootScale);
    ShowEffect(nullptr);
    if (auto* collider = Find<Collider>())
        collider->SetEnabled(false); // what lies below can be touched again
    if (InternalState->isClaimable)
        Release();
    else
        FlyAway();
    // The object stays for the animation and effect, and so does its record. If the state is
    // loaded again in this time, a released bubble is skipped for its didClaim, while an expired
    // one comes back and flies away anew.
    co_await Seconds(4);
    FindAbove<MergeBonusManager>()->RemoveMergeBonusItem(*this);
}

void MergeBonusItem::FlyAway()
{
    animator->Fire("FlyAway");
    for (Picture* picture : itemAttachmentNode->FindAllBelow<Picture>()) // an animator moves one picture
    {
        Animator& along = picture->Object().Add<Animator>();
        along.motions = animator->motions;
        along.Fire("FlyAway");
    }
}

void MergeBonusItem::Release()
{
    SoundManager::Play(&SoundManager::Collect);
    animator->Fire("Exit");
    Show(itemAttachmentNode, false);
    ShowEffect(celebrationVfxTemplate);

    GameLevel& level = *FindAbove<GameLevel>();
    const BaseItemScript& kind = *_sourceBaseItemTemplate;
    // Looks for room near where the bubble floats now, which may be far from where the merge took
    // place.
    const auto cell = level.Ground->GetFreePositionForItemNearPosition(GridUtil::ToGridPoint(Object().Position()),
                                                                       kind.gridSize, kind.placeableGroundTypes);
    // The item is null both when no cell is free and when adding fails; either way it goes to the
    // overflow, so what was paid for is not lost.
    if (const BaseItemScript* item = cell ? level.Ground->AddItem(kind.uniqueId, cell) : nullptr)
        item->Renderer()->LerpViewFromPointOverTime(itemAttachmentNode->Position(), 0.5f);
    else
        level.AddItemToOverflowWithDoober(ItemData::Create(kind.uniqueId, {0, 0}, false), Object().Position());
    // Marks the item as handed over, so that loading this record does not bring the bubble back to
    // give it a second time.
    InternalState->didClaim = true;
    NotifyStateChanged();
}
