#pragma once

#include "backend/services/state/QSPersistedObject.h"
#include "engine/core/Color.h"
#include "engine/core/Event.h"
#include "items/model/BaseItemTappableUI.h"
#include "progression/reputation/ReputationRequirement.h"
#include "store/StoreCost.h"
#include "world/land/LevelCloudManager.h"

#include <optional>

class AreaBlocker;
class InteractionCostUI;
class PaymentWindow;

/// A cloud over land that is still closed. The player pays, it clears, and the land below opens.
///
/// The level disables it while nothing below it can be reached; then it answers to nobody.
class TapToClear : public QSPersistedObject<CloudState>, public BaseItemTappableUI
{
public:
    /// Somebody has paid to clear it.
    static inline Event<TapToClear&> SpentToClear;

    // What it takes. For nothing it clears by itself, as soon as all else is met.
    Purchasing::StoreCost costToClear{Purchasing::CostType::Energy, 1, {}, {}};
    int requiredLevel = 0;
    Ref<BaseItemScript> requiredDiscoveredItem;
    Sprite overrideDiscoveredItemSprite;
    std::vector<ReputationRequirement> reputationRequirements;

    // How it is shown.
    std::string displayName;
    Ref<PaymentWindow> paymentWindow; // with one, a tap asks first
    Sprite icon;                      // in that window
    Ref<InteractionCostUI> energyUIPrefab;
    Ref<SceneObject> energyUIAttach;
    Ref<SceneObject> modelRoot;
    std::optional<Color> tappableMaterial; // tints the model as soon as it can be cleared
    bool enableScaling = false;            // it pulses
    bool reqVisible = true;
    bool notification = true; // says when it can be cleared

    // What happens then.
    Ref<SceneObject> spawnVFX;
    Ref<SceneObject> itemToActivateWhenCleared; // with one, the land is "repaired"
    bool isFoodTruck = false;                   // cleared in a short film
    float preAnimationDelay = 0, vfxLifetime = 2, unlockTextDelay = 0;
    std::string postUnlockText;

    bool IsCleared() const { return InternalState().cleared; }
    int NotificationID() const { return InternalState().notificationID; }
    std::string Verb() const { return itemToActivateWhenCleared ? "repair" : "clear"; }

    /// The level calls it before anything else happens here.
    void Setup();
    /// All but the price.
    bool PreReqsMet() const;
    bool CanDestroy() const { return PreReqsMet() && costToClear.CanAfford(); }
    /// A tap opens a window; else it pays at once.
    bool AsksFirst() const { return paymentWindow || costToClear.costType == Purchasing::CostType::Gems; }
    /// How many cells it would open, and how many of them hold an item.
    int CountSpacesInside(int& items) const;

    void DidTapItemUi() override;
    void SpendToClear();
    /// Clears it, without asking for anything.
    void DestroySelf();
    /// Brings an uncleared cloud back.
    void ResetSelf();
    void DEBUG_TryForceFinishDestroy();

    // What the level's manager keeps of it.
    void ClearCloud();
    void ResetCloud();
    void ScheduleCloudNotification(int notificationID);
    void ClearCloudNotification();

    void StartAreaBlockers();
    void StopAreaBlockers();

    DESCRIBE(TapToClear, (ObservableComponent),
             (costToClear, requiredLevel, requiredDiscoveredItem, overrideDiscoveredItemSprite, reputationRequirements,
              displayName, paymentWindow, icon, energyUIPrefab, energyUIAttach, modelRoot, tappableMaterial,
              enableScaling, reqVisible, notification, spawnVFX, itemToActivateWhenCleared, isFoodTruck,
              preAnimationDelay, vfxLifetime, unlockTextDelay, postUnlockText))

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDisabled() override;

    std::shared_ptr<const CloudState> GetLatestState() const override;
    LevelCloudManager& Clouds() const;

    void FillUI();
    Routine FillUIWhenStoreIsReady();
    void ShowUI(bool isShown);
    void DestroyUI();
    void Pulse();
    void ScheduleNotification();
    void ClearForFree();
    Routine PlayClearing();

    void ExplainRequirements() const;
    void OpenPaymentWindow();
    void AskToSpendGems();
    void PayWithItems();
    void OpenPaidLand();
    void EndTruckFilm() const;

    std::vector<Ref<AreaBlocker>> _blockers;
    Ref<InteractionCostUI> UIInstance;
    bool _isSetup = false;
    bool _isTinted = false;
    bool _isPulsing = false;
    bool _isDestroying = false;
    bool _hasTriedToNotify = false; // once a visit is enough when it fails
};
