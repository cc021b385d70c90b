/*
 * Puts its object on the first point of a path and then moves it from point to point while
 * ableToMove is set. The path itself switches that flag, on in GoToLevel and off when its walk has
 * nowhere further to go.
 */
#include "kitchen/workers/paths/FollowPath.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

REGISTER_TYPE(FollowPath)

void FollowPath::OnStart()
{
    if (!MyPath)
        return Log::Error("Movement Path cannot be null, I must have a path to follow. ({})", Name());
    pointInPath = MyPath->GetNextPathPoint();
    pointInPath.MoveNext();
    if (!pointInPath.Current())
        return Log::Error("A path must have points in it to follow ({})", Name());
    Log::Info("{} starts at {}", Name(), pointInPath.Current()->Name());
    Object().SetPosition(pointInPath.Current()->Position());
}

void FollowPath::OnFrame()
{
    if (ableToMove)
    {
        Log::Info("Gorm is moving.");
        Move();
    }
    if (const SceneObject* point = pointInPath.Current(); point && truck)
        truck->sprite = point->Position().y > Object().Position().y ? truckUp : truckDown;
}

void FollowPath::Move()
{
    if (!pointInPath.Current())
        return;
    const glm::vec3 from = Object().Position(), goal = pointInPath.Current()->Position();
    const float step = Speed * Clock::frameTime, distance = glm::distance(from, goal);
    // The share of the remaining way to cover now. At an even pace, step 0.2 over distance 0.8
    // gives 0.25; a distance of 0.2 or less gives 1, which prevents overshooting and a division by
    // zero.
    const float part = Type == MovementType::LerpTowards ? std::min(step, 1.f) : step < distance ? step / distance : 1;
    Object().SetPosition(glm::mix(from, goal, part));
    if (glm::distance(Object().Position(), goal) < MaxDistanceToGoal)
        pointInPath.MoveNext();
}
