#pragma once

#include "engine/core/DateTime.h"
#include "frame/save/PersistedObjectBase.h"

#include <glm/vec3.hpp>

class Animator;
class BaseItemScript;
class WorldLabel;

class MergeBonusItemData : public StateRecord
{
public:
    DateTime spawnTime;
    bool isClaimable = false; // it is bought
    bool didClaim = false;    // and has been released
    int templateId = 0;
    std::int64_t instanceId = 0;
    float positionX = 0, positionY = 0; // on the ground: the world's x and z

    static std::shared_ptr<MergeBonusItemData> Create(const BaseItemScript& sourceItem);

    DESCRIBE(MergeBonusItemData, (StateRecord),
             (spawnTime, isClaimable, didClaim, templateId, instanceId, positionX, positionY))
};

/// A bubble that offers one more of what was just merged, for gems and for a while. Once it is bought, a tap pops it.
class MergeBonusItem : public PersistedObjectBase<MergeBonusItemData>
{
public:
    Ref<SceneObject> itemAttachmentNode;
    std::string offerDescriptionText;
    Ref<Animator> animator; // its triggers "Exit" and "FlyAway"
    Ref<SceneObject> claimableVfxTemplate, celebrationVfxTemplate, idleVfxTemplate;
    Ref<WorldLabel> timerLabel;
    Ref<SceneObject> particleEffectRoot;
    Ref<SceneObject> billboard; // the sign with the countdown
    Ref<SceneObject> pulsingRootTransform;
    float pulsingScaleFactor = 1;

    const std::shared_ptr<::MergeBonusItemData>& MergeBonusItemData() const { return InternalState; }
    BaseItemScript* SourceBaseItemTemplate() const { return _sourceBaseItemTemplate; }
    DateTime ExpirationDateTime() const;

    void OnTap();
    void OnDrag(const glm::vec3& dragPosition);
    /// Drifts aside when it floats before this point.
    void MakeWayFor(const glm::vec3& point);
    /// Nothing when the offer is over or the gems are too few.
    void Purchase();

    std::string ID() const override { return std::to_string(InternalState->instanceId); }
    PersistedObjectRegistrationMode RegistrationMode() const override
    {
        return PersistedObjectRegistrationMode::Manual;
    }
    using PersistedObjectBase::LoadState;
    void LoadState() override {}
    void LoadState(const std::shared_ptr<StateRecord>& record) override;
    void NotifyStateChanged() override;

    DESCRIBE(MergeBonusItem, (ObservableComponent),
             (itemAttachmentNode, offerDescriptionText, animator, claimableVfxTemplate, celebrationVfxTemplate,
              idleVfxTemplate, timerLabel, particleEffectRoot, billboard, pulsingRootTransform, pulsingScaleFactor))

private:
    void OnCreated() override;
    void OnFrame() override;

    void MoveTo(float x, float z);
    Routine Drift(float distance);
    void ShowEffect(const SceneObject* effectTemplate);
    void OpenOffer();
    void FlyAway();
    void Release();
    Routine Exit();

    RoutineHandle _exitRoutine;
    Ref<SceneObject> _effect; // of the offer, of being bought, or of popping
    glm::vec3 _originalPulsingRootScale{1};
    Ref<BaseItemScript> _sourceBaseItemTemplate;
    std::int64_t _shownSeconds = -1;
};
