#pragma once

#include "items/model/BaseItemTappableUI.h"
#include "items/model/PersistedItemComponent.h"

class Animator;
class BaseItemScript;
class ClearProgressBar;
class Gorm;

/// What a later use of a consumable costs and gives.
struct ConsumableStage
{
    int energyToConsume = 0;
    std::vector<Ref<BaseItemScript>> itemsOnConsume;

    DESCRIBE(ConsumableStage, (), (energyToConsume, itemsOnConsume))
};

class ConsumableState : public StateRecord
{
public:
    std::vector<int> dropItemIDs;
    int usesSoFar = 0;
    bool readyToCollect = false; // the next use is paid for
    int energyOnConsume = 0, goldOnConsume = 0, gemsOnConsume = 0, expOnConsume = 0;

    DESCRIBE(ConsumableState, (StateRecord),
             (dropItemIDs, usesSoFar, readyToCollect, energyOnConsume, goldOnConsume, gemsOnConsume, expOnConsume))
};

/// A chest, a bush, a boulder: a tap opens or clears it, for energy or for free. It pays, drops items, and is gone
/// after its last use.
class Consumable : public PersistedItemComponent<ConsumableState>, public BaseItemTappableUI
{
public:
    enum class ConsumeSound
    {
        Collect,
        HarvestBush,
        ChopTree,
        SmashRock,
        None
    };
    DESCRIBE_NESTED_ENUM(ConsumeSound, Collect, HarvestBush, ChopTree, SmashRock, None)

    static constexpr const char* kLocalizationKey_Consume_Fail_Reason_1 = "Insufficient energy to clear.";
    static constexpr const char* kLocalizationKey_Consume_Fail_Reason_2 = "Not enough room for any items!";
    static constexpr const char* kLocalizationKey_Consume_Fail_Reason_3 = "Not enough room! Free up {0} more spaces.";
    static constexpr const char* kLocalizationKey_Consume_Fail_Reason_4 = "storage";
    static constexpr const char* kLocalizationKey_Consume_Fail_Reason_5 = "Wait {0} more seconds.";

    /// After each use that could drop everything.
    static inline Event<Consumable&> Cleared;

    // The next use; what it pays is paid once.
    int goldOnConsume = 0, gemsOnConsume = 0, expOnConsume = 0, energyOnConsume = 0;
    int energyToConsume = 0;
    std::vector<Ref<BaseItemScript>> itemsOnConsume;

    int numberOfUses = 1;
    std::vector<ConsumableStage> subsequentStages; // of the uses after the first; the last one repeats
    bool useGormToConsume = true;
    float gormConsumeTime = 0.5f;
    bool useConsumeAnimation = false; // its own, instead of the cook
    std::string consumeAnimation = "Open";
    float consumeAnimationTime = 1;
    ConsumeSound consumeSound = ConsumeSound::Collect;
    bool spawnItemDoobers = false; // the drops fly instead of sliding out
    Ref<SceneObject> itemPreviewAttach;
    Ref<ClearProgressBar> progressUIStandalone;
    bool showInObtaining = true;
    int consumableCountdown = 0;  // seconds
    int consumableTimestamp = -1; // closed until then, in seconds since the year 2000

    /// Whether a use can start. If not, why: in English, by which the tap decides, and for the player.
    bool CanConsume(std::string* reason = nullptr, std::string* localizedReason = nullptr) const;
    void DoConsume();
    /// For developers: every use that energy and room allow, at once.
    void DoConsumeFastMode();
    void Collect();
    /// False when something found no place; the next use drops it.
    bool DropRewards();
    void SetItemsToDrop(const std::vector<BaseItemScript*>& items);
    void SetCountdown(int seconds);
    int GetRemainingSeconds() const;
    int GetUnlockTimestamp() const { return consumableTimestamp; }
    void SetUnlockTimestamp(int timestamp) { consumableTimestamp = timestamp; }
    int UsesSoFar() const { return InternalState->usesSoFar; }
    /// The price that a first tap shows.
    void SetShowUI(bool show);
    /// Its state was made now and not read from a save.
    bool IsNew() const { return _isNew; }

    void DidTapItemUi() override;

    using PersistedItemComponent::LoadState;
    void LoadState(const std::shared_ptr<StateRecord>& record) override;
    void LoadDefaultState() override;
    void NotifyStateChanged() override;

    DESCRIBE(Consumable, (ItemComponent),
             (goldOnConsume, gemsOnConsume, expOnConsume, energyOnConsume, energyToConsume, itemsOnConsume,
              numberOfUses, subsequentStages, useGormToConsume, gormConsumeTime, useConsumeAnimation, consumeAnimation,
              consumeAnimationTime, consumeSound, spawnItemDoobers, itemPreviewAttach, progressUIStandalone,
              showInObtaining, consumableCountdown, consumableTimestamp))

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnStart() override;
    void OnFrame() override;

    int UsesLeft() const { return numberOfUses - UsesSoFar(); }
    const ConsumableStage* Stage() const;
    void StoreDrops();
    void ShowPreview();
    void RefillProgress();
    void SelectionChanged(BaseItemScript* previous, BaseItemScript* current);
    void ExplainRefusal(const std::string& reason, const std::string& localizedReason) const;
    bool HasRoomForAnyDrop() const;
    void SpendEnergy() const;
    Routine OpenWithAnimation();
    bool HandToCook(); // false when there is none, or no place for him
    static Routine LetCookWork(Ref<Consumable> self, Ref<Gorm> cook);
    void FinishUse();
    bool Drop(BaseItemScript& kind, float delay);

    bool _isConsuming = false;
    bool _isShowingUI = false;
    bool _isNew = false;
    Ref<ClearProgressBar> _progressUI;
    Ref<Animator> _animator;
};
