/*
 * Declares a producer whose saved state is three values: the charges that wait, the total
 * collected and the time the next cycle ends. The settings bound how these change: GrowCharges
 * adds charges as time passes, and TryToCollect takes them off. As an IProgressSource it also
 * answers for the length of a cycle, the time left and whether there is something to collect.
 */
#pragma once

#include "hud/overlays/IProgressSource.h"
#include "items/model/BaseItemTappableUI.h"
#include "items/model/PersistedItemComponent.h"
#include "progression/stats/StatRef.h"

#include <glm/vec3.hpp>

class BaseItemScript;

class HarvestableState : public StateRecord
{
public:
    int chargesReadyToCollect = 0;
    int totalChargesCollected = 0;
    // A point in time rather than a remainder, so cycles go on counting while the game is closed.
    DateTime nextCollectionTimeUTC;

    DESCRIBE(HarvestableState, (StateRecord), (chargesReadyToCollect, totalChargesCollected, nextCollectionTimeUTC))
};

/// A producer: grows charges over time, each worth a product and some gold to whoever taps it.
class Harvestable : public PersistedItemComponent<HarvestableState>, public BaseItemTappableUI, public IProgressSource
{
public:
    /// Somebody collected, even when nothing found room.
    static inline Event<Harvestable&> Harvested;

    Ref<BaseItemScript> tapItemProduction; // none for one that only pays
    int tapGoldProduction = 0;
    glm::ivec3 productionTimeHMS{0, 5, 0}; // of a cycle
    int maxCharges = 1;                    // that can wait
    int initialCharges = 0;
    int chargesPerProductionCycle = 1;
    bool hasLimitedCharges = false; // gone after the last of them
    // Counts only while hasLimitedCharges is set, and is held against totalChargesCollected, not
    // against the charges that wait.
    int totalChargesLimit = 0;
    bool disableExpediting = false;
    // Divides the cycle time, so 2 halves it; ignoresSpeedBoost leaves it out.
    Stats::StatRef harvestSpeed = Stats::StatRef::One();
    bool ignoresSpeedBoost = false;
    Ref<SceneObject> tappableEffectTemplate;
    Ref<SceneObject> maxChargesFinishedEffectTemplate;
    // Time between that effect and the removal; without the effect template there is no wait.
    float maxChargesFinishedEffectDelaySeconds = 0;

    int ChargesReadyToCollect() const { return InternalState->chargesReadyToCollect; }
    /// -1 when it never ends.
    int UsesRemaining() const override;
    DateTime NextCollectionTimeUTC() const { return InternalState->nextCollectionTimeUTC; }
    void SetNextCollectionTime(DateTime time);
    void SkipTime(TimeSpan duration);
    /// False when no charge waits.
    bool TryToCollect();

    TimeSpan ProductionTimeSpan() const;
    TimeSpan TotalTime() const override { return ProductionTimeSpan(); }
    TimeSpan TimeRemaining() const override;
    bool ExpeditingEnabled() const override { return !disableExpediting; }
    // Tells that a charge waits, not that the producer is finished for good.
    bool IsCompleted() const override { return ChargesReadyToCollect() > 0; }
    void CompleteNow() override;
    std::string ToText() const override;

    void DidTapItemUi() override;

    using PersistedItemComponent::LoadState;
    void LoadState(const std::shared_ptr<StateRecord>& record) override;
    void LoadDefaultState() override;

    DESCRIBE(Harvestable, (ItemComponent),
             (tapItemProduction, tapGoldProduction, productionTimeHMS, maxCharges, initialCharges,
              chargesPerProductionCycle, hasLimitedCharges, totalChargesLimit, disableExpediting, harvestSpeed,
              ignoresSpeedBoost, tappableEffectTemplate, maxChargesFinishedEffectTemplate,
              maxChargesFinishedEffectDelaySeconds, ChargesReadyToCollect, UsesRemaining))

private:
    void OnStart() override;
    void OnFrame() override;
    void OnCreated() override;

    int Cap() const;
    bool IsUsedUp() const;
    void GrowCharges();
    void ShowTappable();
    int PlaceProducts();
    void CollectBeforeTheEnd();
    Routine Expire();

    // Set once the removal has begun. It is not saved: if the game ends during the farewell,
    // OnStart runs Expire again.
    bool _isEnding = false;
};
