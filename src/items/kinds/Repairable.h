#pragma once

#include "engine/core/Hms.h"
#include "hud/notifications/NotificationRef.h"
#include "hud/overlays/IProgressSource.h"
#include "items/model/BaseItemTappableUI.h"
#include "items/model/PersistedItemComponent.h"
#include "progression/reputation/ReputationRequirement.h"
#include "progression/reputation/ReputationReward.h"
#include "store/StoreCost.h"

#include <glm/vec2.hpp>

class ApplianceScript;
class GameLevel;
class InteractionCostUI;
class SceneManifestEntry;

class RepairableState : public StateRecord
{
public:
    bool startWithUI = false;
    NotificationRef notification;
    DateTime repairStartTime;
    bool isRepairing = false; // it is paid for

    DESCRIBE(RepairableState, (StateRecord), (startWithUI, notification, repairStartTime, isRepairing))
};

/// Something broken. The player pays, waits and taps, and it becomes what it was, or goes away. Pieces that touch, like
/// those of a fence, show one price and are repaired in a wave.
class Repairable : public PersistedItemComponent<RepairableState>, public BaseItemTappableUI, public IProgressSource
{
public:
    enum class RepairVfxSize
    {
        None,
        Small,
        Medium,
        Large
    };
    DESCRIBE_NESTED_ENUM(RepairVfxSize, None, Small, Medium, Large)

    static constexpr const char* kLocalizationKey_New_Food_Truck = "New Food Truck!";
    static constexpr const char* kLocalizationKey_Building_Repaired = "Building Repaired";
    static constexpr const char* kLocalizationKey_Label_Text = "Need to unlock:";
    static constexpr const char* kLocalizationKey_Repair = "Repair";
    static constexpr const char* kLocalizationKey_Clear = "Clear";
    static constexpr const char* kLocalizationKey_Notification_Text = "{0} is ready to {1}!";
    static constexpr const char* kLocalizationKey_Foreman_Action = "Repair";

    /// Its item has left the board by then, but can still be read.
    static inline Event<Repairable&> Repaired;

    // What it takes.
    Ref<BaseItemScript> requiredItem; // from the pantry; it goes before the cost
    int requiredItemCount = 1;
    Purchasing::StoreCost repairCost;
    Ref<BaseItemScript> requiredDiscoveredItem;
    std::vector<ReputationRequirement> reputationRequirements;
    glm::ivec3 repairTimeHMS{0};
    bool disableExpediting = false;
    bool requireForeman = false;           // one of the builder's tasks
    bool repairingAnimatesForeman = false; // the builder comes although it is no task
    RepairVfxSize vfxSize = RepairVfxSize::None;

    // What comes of it.
    Ref<BaseItemScript> repairedItem; // none: it is cleared away
    Ref<SceneManifestEntry> unlockLevel;
    std::vector<ReputationReward> reputationRewards;
    Ref<SceneObject> effectOnInteract;

    // Its group.
    bool repairAdjacent = false;
    std::vector<Ref<BaseItemScript>> repairAdjacentOtherItems; // count as its own kind
    float repairAdjacentDelay = 0.25f;
    bool startWithUI = false; // shows the group's price

    std::string clickText; // when the item is missing and can't be cooked
    std::string customRepairVerb;

    BaseItemScript* ActualRequiredItem() const;
    int ActualRequiredItemCount() const;
    std::string Verb() const;
    TimeSpan RepairTimeSpan() const { return FromHMS(repairTimeHMS); }
    /// What it is after all of its repairs.
    BaseItemScript* FinalRepairedItem() const;
    /// Gold, gems or energy; with no other kind of cost can it be paid.
    bool HasCurrencyCost() const;
    bool IsRepairing() const { return InternalState->isRepairing; }
    /// Of the first of this kind on a level, where the player needn't be. None when no such thing stands there.
    std::shared_ptr<const RepairableState> StateOn(const std::string& levelIdentifier) const;
    /// It is a task of the builder, but not the next one.
    bool IsBlockedByForeman() const;

    void DidTapItemUi() override;
    /// What was paid has arrived: the timer shows, or without one the repair is done.
    void BeginRepair();

    TimeSpan TotalTime() const override { return RepairTimeSpan(); }
    TimeSpan TimeRemaining() const override;
    bool ExpeditingEnabled() const override { return !disableExpediting; }
    bool IsCompleted() const override { return TimeRemaining() <= TimeSpan(); }
    int UsesRemaining() const override { return -1; }
    void CompleteNow() override;
    std::string ToText() const override { return Name(); }

    using PersistedItemComponent::LoadState;
    void LoadState(const std::shared_ptr<StateRecord>& record) override;
    void LoadDefaultState() override;

    DESCRIBE(Repairable, (ItemComponent),
             (requiredItem, requiredItemCount, repairCost, requiredDiscoveredItem, reputationRequirements,
              repairTimeHMS, disableExpediting, requireForeman, repairingAnimatesForeman, vfxSize, repairedItem,
              unlockLevel, reputationRewards, effectOnInteract, repairAdjacent, repairAdjacentOtherItems,
              repairAdjacentDelay, startWithUI, clickText, customRepairVerb, ActualRequiredItem,
              ActualRequiredItemCount, Verb, FinalRepairedItem))

private:
    using Group = std::vector<Ref<Repairable>>;

    void OnCreated() override;
    void OnStart() override;
    void OnFrame() override;

    // Paying
    void TryToGiveItemToRepair(BaseItemScript& item, int requiredCount);
    void ExplainMissing(BaseItemScript& item, int requiredCount) const;
    void TryToSpend();
    Routine CRT_SpendToRepair();
    void StartRepairing();

    // Finishing
    void ShowTimer();
    void DoRepairDirect();
    void DoRepair();
    void PlaceRepairedItem(GameLevel& level, glm::ivec2 cell, float rotation);
    void Celebrate(ApplianceScript& appliance) const;
    Routine RepairAfter(float seconds);
    void UnlockLevel() const;

    // The group and its price
    std::vector<Repairable*> Neighbours(const GameLevel& level, glm::ivec2 cell) const;
    void Join(const std::shared_ptr<Group>& group);
    void BuildGroup();
    void LeaveGroup();
    float DisplayScore() const;
    Repairable* BestToShow(bool onlyUnshaded) const;
    Repairable* PaidMember();
    void PrepareCostUI();
    bool ShowTaskCost() const; // false when the builder knows of no such task
    void ShowCost() const;
    void RemoveCostUI();
    void ScheduleNotification();

    std::shared_ptr<Group> _group; // all members share it
    glm::ivec2 _groupCenter{0};
    Ref<InteractionCostUI> _costUI;
    bool _hasTriedToNotify = false; // once a visit is enough when it fails
};
