/*
 * Squashes an object's height to nothing and back with a routine, which Restart stops and begins
 * afresh so that two folds never compete over the scale.
 */
#include "quests/windows/FoldAnimation.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(FoldAnimation)

void FoldAnimation::Restart()
{
    StopRoutines();
    if (IsRunning())
        Run(Fold());
}

void FoldAnimation::OnDisabled()
{
    Object().SetLocalScale(1);
}

Routine FoldAnimation::Fold()
{
    co_await Seconds(delay);
    for (float time = 0; time < duration; time += Clock::frameTime)
    {
        // With a duration of 0.4 the height is 1 at the start, 0 at 0.2 and 0.5 at 0.3.
        Object().SetLocalScale({1, std::abs(1 - 2 * time / duration), 1});
        co_await NextFrame();
    }
    Object().SetLocalScale(1);
}
