/*
 * Adds movement and a single cancellable action to what SousGorm offers. On start and whenever a
 * dish becomes ready to give, he is put on a free cell near the truck. Longer actions go through
 * StartActionCoroutine, which cancels the one before; leaving the level or quitting cancels too.
 * Walk and Rise only animate the model over time, while his grid cell changes at once through
 * MoveNearTruck.
 */
#include "kitchen/workers/Gorm.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "world/GameLevel.h"

REGISTER_TYPE(Gorm)

void Gorm::OnStart()
{
    SousGorm::OnStart();
    if (GameLevel* level = BaseItem()->Level)
        level->Exited.Add(this, &Gorm::CancelAction);
    if (resetToTruck)
        MoveNearTruck();
}

// Compares before and after, so he moves only when the offer turns from not cooked to cooked, and
// later updates leave him where he is. SousGorm::OnStart reaches this override too, so a dish
// already in the pantry brings him to the truck at the start.
void Gorm::UpdateReadyItem()
{
    const bool wasCooked = ReadyItemIsCooked();
    SousGorm::UpdateReadyItem();
    if (!wasCooked && ReadyItemIsCooked())
        MoveNearTruck();
}

void Gorm::DidTapItemUi()
{
    if (CanInteract())
        return SousGorm::DidTapItemUi();
    // With nothing to offer, a tap makes him turn to the side, but not in the middle of an action,
    // whose pose would be spoilt.
    if (_currentCoroutine.IsRunning())
        return;
    BaseItemRendererScript& view = *BaseItem()->Renderer();
    const glm::vec3 facing = view.RenderQuadsContainer->Forward();
    // The angle comes from where the model faces now: facing (0, 1) in x and z gives 0 + 90 = 90
    // degrees, facing (1, 0) gives 90 + 90 = 180.
    view.SetModelRotation(glm::degrees(std::atan2(facing.x, facing.z)) + 90);
    Fire("Turn");
}

// ---- Moving

/// Whoever arrives in a level looks at the truck.
bool Gorm::IsFarFromTruck() const
{
    constexpr float inView = 6;
    const ApplianceScript* truck = TruckInstance();
    return truck &&
           glm::distance(glm::vec2(BaseItem()->GetGridPoint()), glm::vec2(truck->BaseItem()->GetGridPoint())) > inView;
}

void Gorm::MoveNearTruck() const
{
    if (const auto cell = TruckInstance() ? FreeCellNear(TruckInstance()->BaseItem()->GetGridPoint()) : std::nullopt)
        BaseItem()->SetGridPoint(*cell, true);
}

std::optional<glm::ivec2> Gorm::CellToWorkOn(const BaseItemScript& item) const
{
    const glm::ivec2 own = BaseItem()->GetGridPoint(), apart = glm::abs(own - item.GetGridPoint());
    // The larger of the two offsets counts, so diagonal neighbours touch: from (5, 5) an item at
    // (6, 4) lets him stay, one at (7, 5) starts a search.
    return std::max(apart.x, apart.y) <= 1 ? own : FreeCellNear(item.GetGridPoint());
}

RoutineHandle Gorm::MoveAlongPath(std::vector<glm::ivec2> path, Action onEnd)
{
    return Run(Walk(std::move(path), std::move(onEnd)));
}

Routine Gorm::Walk(std::vector<glm::ivec2> path, Action onEnd)
{
    // Steps are one fewer than cells: 5 cells at speed 8 take 4 / 8 = 0.5 seconds, and 17 cells
    // would take 2 but are cut to 1. The size becomes a float before 1 is taken off, so an empty
    // path gives -1, clamped to 0, instead of wrapping around. It must be read before the path is
    // moved away.
    const float time = std::clamp((float(path.size()) - 1) / moveSpeed, 0.f, maxMovementTime);
    BaseItem()->Renderer()->LerpViewAlongPathOverTime(std::move(path), time, false);
    co_await Seconds(time);
    if (onEnd)
        onEnd();
}

void Gorm::PlayIntroAnimation()
{
    Run(Rise());
}

Routine Gorm::Rise()
{
    constexpr float depth = -2, seconds = 1;
    SceneObject& model = *BaseItem()->Renderer()->RenderQuadsContainer;
    const glm::vec3 rest = model.LocalPosition();
    model.SetLocalPosition({rest.x, depth, rest.z});
    co_await Seconds(0.2f); // the trucks are parked first
    // Moving him now, while the model is still held at its starting depth, spares the player a
    // visible jump.
    if (IsFarFromTruck())
        MoveNearTruck();
    for (float time = 0; time < seconds; time += Clock::frameTime)
    {
        model.SetLocalPosition({rest.x, glm::mix(depth, rest.y, time / seconds), rest.z});
        co_await NextFrame();
    }
    // The loop ends without drawing the last step, so the exact resting place is set here.
    model.SetLocalPosition(rest);
    Fire("Spawn");
}

// ---- One thing at a time

void Gorm::StartActionCoroutine(Routine routine, Action cancelAction)
{
    // The old action must be cancelled before its callback is overwritten, or its cleanup would be
    // lost.
    CancelAction();
    _coroutineCancelAction = std::move(cancelAction);
    _currentCoroutine = Run(std::move(routine));
}

void Gorm::ActionCoroutineFinished()
{
    // The routine calls this while it is still running. With handle and callback emptied, a later
    // CancelAction finds nothing to stop and doesn't undo finished work.
    _currentCoroutine = {};
    _coroutineCancelAction = {};
}

void Gorm::CancelAction()
{
    // The callback is taken out first, so it runs once at most, even if it leads back here. When
    // the routine has already ended, it is dropped without being called.
    const Action cancel = std::exchange(_coroutineCancelAction, {});
    if (!_currentCoroutine.IsRunning())
        return;
    std::exchange(_currentCoroutine, {}).Stop();
    if (cancel)
        cancel();
}

void Gorm::OnQuit()
{
    CancelAction(); // what the player has paid for is finished at once
}
