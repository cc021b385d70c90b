#pragma once

#include "engine/core/Event.h"
#include "engine/core/Ref.h"

#include <functional>
#include <glm/vec3.hpp>

class Animator;
class SceneObject;
class WandererAction;

/// Keeps an idling character busy, one action at a time. Its owner says what it may do and where it may go, and calls
/// Update once a frame.
class WandererBrain
{
public:
    float MoveSpeed = 1;     // world units per second
    float RotateSpeed = 180; // degrees per second
    float Acceptance = 0.3f; // nearer than this, a destination is reached
    Ref<SceneObject> Transform;
    Ref<SceneObject> PrefabSpawnRoot; // where props appear; none: on the character
    std::function<WandererAction*()> ActionSelector;
    std::function<glm::vec3()> DestinationSelector;

    bool HasReachedDestination = false;
    bool ActionIsLocked = false; // it never times out
    float CurrentActionDuration = 0;
    double TimeStartedAction = 0;
    Event<> ReachedDestination;

    /// The animator and both selectors may be none.
    WandererBrain(::Animator* animator, SceneObject& transform, std::function<WandererAction*()> actionSelector,
                  std::function<glm::vec3()> destinationSelector);

    void Update();

    ::Animator* Animator() const { return _animator; }
    void SetAnimator(::Animator* animator);
    WandererAction* CurrentAction() const { return _currentAction; }
    void SetCurrentAction(WandererAction* action);
    void RestartCurrentAction();
    /// A restart forgets the destination: lock first, then set one.
    void LockAction(WandererAction* action);
    void UnlockAction() { ActionIsLocked = false; }
    const glm::vec3& Destination() const { return _destination; }
    void SetDestination(const glm::vec3& destination);

private:
    bool IsTimeUp() const;
    void Wander();
    void StepTowardsDestination() const;
    void SpawnProp() const;
    void SetAnimation(bool value) const;

    Ref<::Animator> _animator;
    Ref<WandererAction> _currentAction;
    glm::vec3 _destination{0};
};
