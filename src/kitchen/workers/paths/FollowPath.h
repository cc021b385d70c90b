#pragma once

#include "engine/core/Sprite.h"
#include "kitchen/workers/paths/MovementPath.h"

class Image;

/// A marker that travels along a path, with one picture for the way up and one for the way down.
class FollowPath : public Component
{
public:
    enum class MovementType
    {
        MoveTowards, // at an even pace
        LerpTowards  // slower as it gets near
    };
    DESCRIBE_NESTED_ENUM(MovementType, MoveTowards, LerpTowards)

    MovementType Type = MovementType::MoveTowards;
    Ref<MovementPath> MyPath;
    float Speed = 1;
    float MaxDistanceToGoal = 0.1f;
    bool ableToMove = false;
    Ref<Image> truck;
    Sprite truckUp, truckDown;

    /// One frame's step.
    void Move();

    DESCRIBE(FollowPath, (Component), (Type, MyPath, Speed, MaxDistanceToGoal, ableToMove, truck, truckUp, truckDown))

private:
    void OnStart() override;
    void OnFrame() override;

    MovementPath::Points pointInPath;
};
