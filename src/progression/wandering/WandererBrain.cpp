/*
 * Runs an idling character's actions. Update asks the selector for an action when there is none,
 * then walks or waits, and ends the action by setting none, so that the next Update asks again.
 * Actions change through SetCurrentAction, which also moves the animator's flag and restarts the
 * clock. Walking alternates between choosing a destination and stepping towards it.
 */
#include "progression/wandering/WandererBrain.h"

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/scene/DestroyLater.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Animator.h"
#include "progression/wandering/WandererAction.h"

#include <algorithm>
#include <cmath>

WandererBrain::WandererBrain(::Animator* animator, SceneObject& transform,
                             std::function<WandererAction*()> actionSelector,
                             std::function<glm::vec3()> destinationSelector)
    : Transform(&transform), ActionSelector(std::move(actionSelector)),
      DestinationSelector(std::move(destinationSelector)), _animator(animator)
{
}

void WandererBrain::Update()
{
    if (!_currentAction && ActionSelector)
        SetCurrentAction(ActionSelector());
    if (!_currentAction)
        return;

    if (_currentAction->wander)
        Wander();
    else if (IsTimeUp())
        SetCurrentAction(nullptr);
}

// ---- Actions

void WandererBrain::SetAnimator(::Animator* animator)
{
    if (animator == _animator)
        return;
    // The flag is cleared while _animator is still the old one, which would otherwise be left with
    // it set.
    SetAnimation(false);
    _animator = animator;
    SetAnimation(true);
}

void WandererBrain::SetCurrentAction(WandererAction* action)
{
    if (action == _currentAction)
        return;
    // SetAnimation reads _currentAction, so the old flag must be cleared before the assignment and
    // the new one set after it.
    SetAnimation(false);
    _currentAction = action;
    SetAnimation(true);
    RestartCurrentAction();
}

void WandererBrain::RestartCurrentAction()
{
    // Counts as arrived, so the first Wander of an action picks a new destination instead of
    // walking to the old one. It also raises ReachedDestination then.
    HasReachedDestination = true;
    if (!_currentAction)
        return;
    const float shortest = _currentAction->minDuration, longest = _currentAction->maxDuration;
    // Equal or reversed bounds give the minimum: 5 and 3 last 5 seconds.
    CurrentActionDuration = shortest >= longest ? shortest : Random::Range(shortest, longest);
    TimeStartedAction = Clock::time;
    SpawnProp();
}

void WandererBrain::LockAction(WandererAction* action)
{
    SetCurrentAction(action);
    RestartCurrentAction();
    ActionIsLocked = true;
}

bool WandererBrain::IsTimeUp() const
{
    // Begun at 10 with a duration of 4, an action is over once the clock is past 14.
    return !ActionIsLocked && Clock::time > TimeStartedAction + double(CurrentActionDuration);
}

void WandererBrain::SpawnProp() const
{
    const auto& props = _currentAction->randomPrefabsToSpawn;
    if (props.empty())
        return;
    SceneObject& prop = Instantiate(*props[std::size_t(Random::Range(0, int(props.size())))],
                                    PrefabSpawnRoot ? PrefabSpawnRoot : Transform);
    // The delayed destruction needs a component to run on; when none is found, the prop stays.
    if (const float life = _currentAction->destroyPrefabAfterSeconds; life > 0)
        if (auto* keeper = prop.FindAbove<Component>())
            keeper->Run(DestroyLater(&prop, life));
}

void WandererBrain::SetAnimation(bool value) const
{
    if (_animator && _currentAction && !_currentAction->animationBoolParam.empty())
        _animator->SetFlag(_currentAction->animationBoolParam, value);
}

// ---- Walking

void WandererBrain::SetDestination(const glm::vec3& destination)
{
    _destination = destination;
    HasReachedDestination = false;
}

void WandererBrain::Wander()
{
    const glm::vec3 way = _destination - Transform->Position();
    // Squares are compared, so 0.3 becomes 0.09 and no root is needed. Once true, the flag holds
    // until SetDestination clears it.
    HasReachedDestination = HasReachedDestination || glm::dot(way, way) < Acceptance * Acceptance;
    if (HasReachedDestination)
    {
        ReachedDestination.Raise();
        // Time is asked about only on arrival, so a walk may outlast its duration but doesn't stop
        // halfway.
        if (IsTimeUp())
            return SetCurrentAction(nullptr);
        SetDestination(DestinationSelector ? DestinationSelector() : Transform->Position());
    }
    StepTowardsDestination();
}

void WandererBrain::StepTowardsDestination() const
{
    SceneObject& body = *Transform;
    const glm::vec3 way = (_destination - body.Position()) * glm::vec3(1, 0, 1);
    // Normalizing a way of no length would give no valid direction.
    if (glm::dot(way, way) < 1e-10f)
        return;
    const glm::vec3 direction = glm::normalize(way);

    const glm::vec3 facing = body.Forward();
    const float yaw = std::atan2(facing.x, facing.z);
    // Folds the turn into half a circle either way: from 170 to -170 degrees the difference of
    // -340 becomes 20.
    const float wanted = std::remainder(std::atan2(direction.x, direction.z) - yaw, glm::radians(360.f));
    // At 180 degrees per second, a frame of 0.02 seconds allows 3.6 degrees.
    const float allowed = glm::radians(RotateSpeed) * Clock::frameTime;
    body.SetRotation(glm::angleAxis(yaw + std::clamp(wanted, -allowed, allowed), glm::vec3(0, 1, 0)));

    // Slower while turning, and never backwards.
    const glm::vec3 forward = body.Forward();
    // At 60 degrees off course it moves at half speed; from 90 degrees on it turns on the spot.
    body.SetPosition(body.Position() +
                     forward * MoveSpeed * Clock::frameTime * std::max(0.f, glm::dot(forward, direction)));
}
