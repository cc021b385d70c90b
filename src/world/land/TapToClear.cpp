/*
 * Runs the clearing of a cloud, from the tap to the open land. A tap is checked against the
 * requirements first, then goes to a payment window, a question or a direct payment, and a paid
 * cloud ends in DestroySelf; a free one gets there through ClearForFree. What is kept of the cloud
 * lies with the level's manager, so changes go there and the state held here is marked dirty. From
 * the start of a clearing _isDestroying stays set, which stops further taps and the work of each
 * frame until ResetSelf takes it back.
 */
#include "world/land/TapToClear.h"

#include "engine/core/Types.h"
#include "engine/scene/DestroyLater.h"
#include "hud/CinematicMode.h"
#include "hud/notifications/NotificationRef.h"
#include "items/info/InteractionCostUI.h"
#include "items/info/ItemHints.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/DooberManager.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "progression/reputation/Reputation.h"
#include "reports/analytics/CustomEvents.h"
#include "store/payment/PaymentWindow.h"
#include "ui/SoundManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/Turns.h"
#include "ui/menus/UIManager.h"
#include "world/CameraManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/PlayersView.h"
#include "world/land/AreaBlocker.h"
#include "world/land/CloudLook.h"

REGISTER_TYPE(TapToClear)

using Purchasing::CostType;

// ---- Its state

std::shared_ptr<const CloudState> TapToClear::GetLatestState() const
{
    return Clouds().GetCloudState(*this);
}

LevelCloudManager& TapToClear::Clouds() const
{
    return *FindAbove<GameLevel>()->CloudManager;
}

// The manager holds the record and this object only reads it, so a change is made there and the
// flag marks what was read before as outdated. The three methods below follow the same pattern.
void TapToClear::ClearCloud()
{
    Clouds().ClearCloud(*this);
    IsStateDirty = true;
}

void TapToClear::ResetCloud()
{
    Clouds().ResetCloud(*this);
    IsStateDirty = true;
}

void TapToClear::ScheduleCloudNotification(int notificationID)
{
    Clouds().ScheduleCloudNotification(*this, notificationID);
    IsStateDirty = true;
}

// The notice is found by the number in the state, so it is cleared before the manager is told to
// drop its entry.
void TapToClear::ClearCloudNotification()
{
    NotificationRef{NotificationID()}.Clear();
    Clouds().ClearCloudNotification(*this);
    IsStateDirty = true;
}

// The blockers are gathered once; starting, stopping and counting cells later all work from this
// list, so one that is added below afterwards takes no part.
void TapToClear::OnCreated()
{
    QSPersistedObject::OnCreated();
    ReputationRequirementUtil::ReplaceWithRegisteredReputations(reputationRequirements);
    for (AreaBlocker* blocker : Object().FindAllBelow<AreaBlocker>(false))
        _blockers.push_back(blocker);
}

// A cloud that was cleared on an earlier visit goes at once, without effect or camera, and what it
// gave way to is shown instead. OnFrame does nothing until _isSetup is set here, so nothing clears
// by itself before the stored state has been looked at.
void TapToClear::Setup()
{
    if (IsCleared())
    {
        Object().SetActive(false);
        if (itemToActivateWhenCleared)
            itemToActivateWhenCleared->SetActive(true);
    }
    _isSetup = true;
}

// Without a level manager the answer is no. An empty list of reputations counts as met, since
// all_of is true for no elements. The price is left out, which lets DidTapItemUi tell unmet
// requirements from a lack of means.
bool TapToClear::PreReqsMet() const
{
    if (!IsEnabled() || !AppInterface::PlayerLevelManager ||
        AppInterface::PlayerLevelManager->CurrentLevel() < requiredLevel)
        return false;
    if (requiredDiscoveredItem && !AppInterface::CompendiumManager->IsItemUnlocked(requiredDiscoveredItem->uniqueId))
        return false;
    return std::all_of(reputationRequirements.begin(), reputationRequirements.end(),
                       [](const ReputationRequirement& requirement) { return requirement.IsSatisfied(); });
}

// ---- The tap

void TapToClear::DidTapItemUi()
{
    if (!UIInstance || _isDestroying || Turns::speaker) // whose dialog may have opened under the finger
        return;
    // The order matters: requirements come before any window or price, and a payment window comes
    // before the check of means, so it opens also for a player who cannot pay yet.
    if (!PreReqsMet())
        return ExplainRequirements();
    if (paymentWindow)
        return OpenPaymentWindow();
    if (!costToClear.CanAfford())
    {
        UIInstance->BounceButton();
        return ItemHints::TellMissing(costToClear);
    }
    switch (costToClear.costType)
    {
    case CostType::IAP:
    case CostType::AdVideo:
        return; // these are paid elsewhere
    case CostType::Gems:
        SoundManager::Play(&SoundManager::TapToClear);
        return AskToSpendGems();
    case CostType::Items:
        SoundManager::Play(&SoundManager::TapToClear);
        return PayWithItems();
    default:
        SoundManager::Play(&SoundManager::TapToClear);
        return SpendToClear();
    }
}

// Gives one hint at a time, and the missing item goes before the level: with both unmet, the
// player is told of the level only after the item is unlocked.
void TapToClear::ExplainRequirements() const
{
    if (!IsEnabled())
        return;
    if (requiredDiscoveredItem && !AppInterface::CompendiumManager->IsItemUnlocked(requiredDiscoveredItem->uniqueId))
        ItemHints::PointTo(*requiredDiscoveredItem, "Need to unlock:");
    else if (AppInterface::PlayerLevelManager->CurrentLevel() < requiredLevel)
        AppInterface::UIManager->SpawnFadingAlertLabel(
            StringExtensions::GetLocalizedString("Feed customers to gain XP and level up."));
}

void TapToClear::OpenPaymentWindow()
{
    PaymentWindow* window = AppInterface::UIManager->CreateAndAddMenu(*paymentWindow);
    if (!window)
        return;
    int items = 0;
    const int spaces = CountSpacesInside(items);
    // The window can outlive this cloud, so its callbacks hold a Ref and not a bare pointer.
    // OfferWhile tests that Ref and _isDestroying, so the offer does not outlast a clearing that
    // began some other way.
    const Ref<TapToClear> self = this;
    window->PopulateFixedCost(
        StringExtensions::GetLocalizedString(displayName),
        StringExtensions::GetLocalizedString("Clear this piece of land to get {0} new land spaces and {1} new items?",
                                             spaces, items),
        "TapToClear", displayName, costToClear, icon,
        [self]
        {
            SpentToClear.Raise(*self);
            self->OpenPaidLand();
        });
    window->OfferWhile([self] { return self && !self->_isDestroying; });
}

// Nothing is spent here. The answer comes later, when the cloud may be gone, on its way out or too
// dear, so all of that is tested again before SpendToClear, which itself checks nothing.
void TapToClear::AskToSpendGems()
{
    AppInterface::UIManager->ShowQuestionWindow(
        "Confirm Clear",
        StringExtensions::GetLocalizedString("Do you want to clear this piece of land for {0}?",
                                             costToClear.ToString(true)),
        [self = Ref(this)]
        {
            if (self && !self->_isDestroying && self->CanDestroy()) // the gems may be gone by now
                self->SpendToClear();
        },
        {});
}

void TapToClear::PayWithItems()
{
    BaseItemScript& item = *costToClear.itemCost;
    const int count = costToClear.currencyCost;
    // Taking the items is the real test of payment. When it fails, the method leaves before
    // anything has changed, and the player can tap again.
    if (!AppInterface::StoredItemManager->RemoveItemID(item.uniqueId, count))
        return;
    // It is paid for: the pickups are only show, and the land opens also when the player leaves before they land.
    _isDestroying = true;
    ClearCloudNotification();
    ClearCloud();
    DestroyUI();
    AnalyticsEventService::CustomEvents::LogItemSpent("TapToClear", &item, ID(), count);
    const auto clear = [self = Ref(this)]
    {
        if (self)
            self->OpenPaidLand();
    };
    // The pickups start a quarter of a second apart and only the last one carries the callback.
    // With a count of 3 they start at 0, 0.25 and 0.5 seconds, and the land opens when the third
    // lands.
    for (int i = 0; i < count; ++i)
        AppInterface::DooberManager->SpawnItemDooberFromPantry(&Object(), item, 0.25f * float(i),
                                                               i == count - 1 ? clear : DooberManager::Landed());
    // With a count of zero the loop starts no pickup that could call back, so the land is opened
    // directly.
    if (count <= 0)
        clear();
}

// Takes the price without asking whether it can be paid; callers test CanAfford first. Listeners
// of SpentToClear are told before the land opens, while the cloud still stands.
void TapToClear::SpendToClear()
{
    costToClear.SubtractCurrency();
    costToClear.LogSpent("TapToClear", Object().Name());
    SpentToClear.Raise(*this);
    OpenPaidLand();
}

// ---- The clearing

/// Its signpost stands at the edge: the land behind it may lie out of the picture.
void TapToClear::OpenPaidLand()
{
    DestroySelf();
    BringIntoSight(Object().Position());
}

// With a window open it leaves before _isDestroying is set, so OnFrame calls it again each frame
// until the window is closed. DestroyUI may run that often because it does nothing once the UI is
// gone.
void TapToClear::ClearForFree()
{
    DestroyUI();
    if (AppInterface::UIManager->AnyNonOverlayWindowOpen())
        return;
    _isDestroying = true;
    Run(PlayClearing());
}

// A food truck's cloud plays its film and clears after the delay, as soon as the camera has been
// sent off. For others the clearing waits in the camera's callback, which holds a Ref in case the
// cloud is gone by then.
Routine TapToClear::PlayClearing()
{
    CameraManager& camera = *CameraManager::instance;
    if (isFoodTruck)
    {
        GameLevel::Current->LoadImmediateItems();
        StartCinematicMode();
        co_await Seconds(preAnimationDelay);
        SoundManager::Play(&SoundManager::TruckAreaUnlock);
        camera.MoveCameraToLocation(Object().Position());
        DestroySelf();
        co_return;
    }
    const Ref<TapToClear> self = this;
    camera.MoveCameraToLocation(Object().Position(), 0.5f, -1, true, false,
                                [self]
                                {
                                    if (self)
                                        self->DestroySelf();
                                });
}

// The one place where the land really opens, whichever way it was paid for. It asks for nothing,
// so whoever calls it must have settled price and requirements.
void TapToClear::DestroySelf()
{
    _isDestroying = true;
    if (spawnVFX)
    {
        SceneObject& effect = Instantiate(*spawnVFX);
        effect.SetPosition(Object().Position());
        // The level runs the delayed removal because this object is switched off a few lines
        // below, while the effect has to last for vfxLifetime.
        GameLevel::Current->Run(DestroyLater(&effect, vfxLifetime));
    }
    if (const auto* look = Find<CloudLook>())
        look->RollAway((energyUIAttach ? *energyUIAttach : Object()).Position());
    StopAreaBlockers();
    ClearCloudNotification();
    Object().SetActive(false);
    if (itemToActivateWhenCleared)
        itemToActivateWhenCleared->SetActive(true);
    ClearCloud();
    if (isFoodTruck)
        EndTruckFilm();
}

void TapToClear::EndTruckFilm() const
{
    UIManager& ui = *AppInterface::UIManager;
    if (!postUnlockText.empty())
        ui.SpawnFadingAlertLabel(StringExtensions::GetLocalizedString(postUnlockText), {}, {}, unlockTextDelay);
    EndCinematicMode(vfxLifetime);
    GameLevel::Current->LoadPendingTransportedItems(vfxLifetime);
    AppInterface::RecipeUnlockManager->RefreshUnlockedRecipes();
}

// Finishes a clearing that has begun but still waits for a pickup or the camera: the flag is set,
// yet the object is active.
void TapToClear::DEBUG_TryForceFinishDestroy()
{
    if (_isDestroying && Object().IsActive())
        DestroySelf();
}

// Undoes what DestroySelf left behind: the stored state, the flag, the two objects' visibility and
// the blocking. The manager is asked to reset only when it has a state for this cloud.
void TapToClear::ResetSelf()
{
    if (Clouds().GetCloudState(*this))
        ResetCloud();
    _isDestroying = false;
    Object().SetActive(true);
    if (itemToActivateWhenCleared)
        itemToActivateWhenCleared->SetActive(false);
    StartAreaBlockers();
}

// ---- The land below

void TapToClear::StartAreaBlockers()
{
    for (const Ref<AreaBlocker>& blocker : _blockers)
        blocker->StartBlocking();
}

void TapToClear::StopAreaBlockers()
{
    for (const Ref<AreaBlocker>& blocker : _blockers)
        blocker->StopBlocking();
}

// Cells of all blockers are gathered first and then counted. The second figure counts cells where
// the ground finds an item: 12 cells with items found in 3 of them give 12 and 3.
int TapToClear::CountSpacesInside(int& items) const
{
    const GroundManager& ground = *GameLevel::Current->Ground;
    CellSet cells(ground.nodeBounds);
    for (const Ref<AreaBlocker>& blocker : _blockers)
        for (const glm::ivec2 cell : blocker->BlockedArea())
            cells.Add(cell);
    items = int(std::count_if(cells.begin(), cells.end(),
                              [&](glm::ivec2 cell) { return ground.GetItemInPosition(cell) != nullptr; }));
    return int(cells.size());
}
