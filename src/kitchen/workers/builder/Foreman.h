#pragma once

#include "kitchen/workers/LastEnabled.h"
#include "kitchen/workers/Worker.h"
#include "kitchen/workers/builder/ForemanTasks.h"

class ForemanViewModel;
class SousGorm;

/// The builder. Waits at the next repair of the list, does it for a meal and pays for the meal too.
class Foreman : public Worker
{
public:
    /// None on a level without one.
    static Foreman* Instance() { return LastEnabled<Foreman>::Get(); }
    /// What the builder's window shows; there from the first builder on.
    static std::shared_ptr<ForemanViewModel> ViewModel() { return _viewModel.Get(); }
    static inline Event<> NextItemToRepairChanged;

    float powerUpTime = 0.5f, powerDownTime = 0.5f;
    float workTime = 1;
    float grandOpeningTime = 1;
    float standBySousGormTime = 2;
    float goldMultiplier = 1.2f;
    int expOnServe = 5;
    float cinematicZoomInLevel = 32, cinematicZoomOutLevel = 42;
    Ref<SceneObject> smallRepairVfx, mediumRepairVfx, largeRepairVfx, grandOpeningVfx;

    /// None also while at work or at table.
    Repairable* NextItemToRepair() const;
    bool IsWorking() const { return _isWorking; }
    static std::optional<ForemanTasks::Progress> GetTaskProgress(const Repairable* repairable);

    /// A task that the player hasn't come across ends the search, unless that is bypassed.
    void UpdateNextRepairable(bool animate, bool bypassDiscoveredRequirement);
    /// Gives the seconds that the walk takes.
    float MoveCloseToPoint(glm::ivec2 point, bool animate);
    /// The meal has left the pantry and arrives after `rewardDelay`.
    void RepairObject(Repairable& repairable, float rewardDelay);
    void AnimateServeSignatureDish(SousGorm& fromGorm, BaseItemScript& servingItemTemplate);
    void DidTapItemUi() override;

    /// Repairs everything before a task.
    void DEBUG_SkipToTask(const ForemanTasks::Task& task);

    DESCRIBE(Foreman, (Worker),
             (powerUpTime, powerDownTime, workTime, grandOpeningTime, standBySousGormTime, goldMultiplier, expOnServe,
              cinematicZoomInLevel, cinematicZoomOutLevel, smallRepairVfx, mediumRepairVfx, largeRepairVfx,
              grandOpeningVfx, ViewModel))

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnStart() override { UpdateNextRepairable(false, false); }
    void LookForWork() { UpdateNextRepairable(true, false); }
    void Repaired(const Repairable& repairable);
    void SetNextItemToRepair(Repairable* repairable);

    // The scenes, in ForemanScenes.cpp
    Routine CRT_RepairAnimation(Ref<Repairable> repairable, float delay);
    Routine WorkOn(Ref<Repairable> repairable);
    SceneObject* GetRepairableVfxTemplate(const Repairable& repairable) const;
    Routine CRT_AnimateGrandOpening(std::string repairedName, std::string parentName);
    Routine TakeSignatureDish(Ref<SousGorm> cook, Ref<BaseItemScript> dish);
    Routine WalkUpTo(Ref<BaseItemScript> item);
    static void ApplyServedItemEffect(const BaseItemScript& itemTemplate);

    static inline PerGame<std::shared_ptr<ForemanViewModel>> _viewModel;
    Ref<Repairable> _nextItemToRepair;
    bool _isWorking = false;
};
