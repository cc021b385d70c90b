/*
 * Drives a wanderer's brain in small steps of time and checks when its actions begin and end. The
 * test hands over one action through a pointer that is emptied on reading, so the brain then finds
 * nothing to follow it and its current action becomes null.
 */
#include "engine/scene/SceneObject.h"
#include "engine/view/Animator.h"
#include "items/Board.h"
#include "progression/wandering/WandererAction.h"
#include "progression/wandering/WandererBrain.h"

namespace
{
class Wandering : public Board
{
protected:
    Wandering()
    {
        rest.animationBoolParam = "Rest";
        // The longest time is below the shortest here, and the tests expect a rest of 2 seconds.
        rest.minDuration = 2;
        rest.maxDuration = 1;
        stroll.wander = true;
        animator.motions = {{"Rest", "Bob"}};
    }

    void Think(float seconds)
    {
        for (const double end = Clock::time + double(seconds); Clock::time < end; Pass(0.01f))
            brain.Update();
    }

    WandererAction rest, stroll;
    WandererAction* next = nullptr;
    // The order of these members matters: the animator is added to the body, and the brain is
    // built from both.
    SceneObject& body = SceneObject::Create("Wanderer");
    Animator& animator = body.Add<Animator>();
    WandererBrain brain{&animator, body, [this] { return std::exchange(next, nullptr); },
                        [] { return glm::vec3(0, 0, -3); }};
};
}

TEST_F(Wandering, ARestEndsWithItsTimeUnlessItIsLocked)
{
    next = &rest;
    Think(1.8f);
    EXPECT_TRUE(animator.Flag("Rest"));
    Think(0.4f);
    EXPECT_FALSE(animator.Flag("Rest"));

    brain.LockAction(&rest);
    // Three seconds are more than the rest's time, so only the lock keeps it going. Once unlocked
    // it ends almost at once.
    Think(3);
    EXPECT_EQ(brain.CurrentAction(), &rest);
    brain.UnlockAction();
    Think(0.1f);
    EXPECT_EQ(brain.CurrentAction(), nullptr);
}

TEST_F(Wandering, AStrollTurnsOnTheSpotAndEndsOnlyAtItsDestination)
{
    stroll.minDuration = 1;
    next = &stroll;
    Think(0.4f);
    EXPECT_EQ(body.Position(), glm::vec3(0));
    // After 1.9 seconds the minimum of 1 is over, but the destination 3 units away isn't reached,
    // so the stroll goes on.
    Think(1.5f);
    EXPECT_EQ(brain.CurrentAction(), &stroll);
    Think(3);
    EXPECT_EQ(brain.CurrentAction(), nullptr);
    EXPECT_LT(glm::distance(body.Position(), glm::vec3(0, 0, -3)), brain.Acceptance);
}

TEST_F(Wandering, APropGoesAfterItsTime)
{
    rest.randomPrefabsToSpawn = {&SceneObject::Create("Prop")};
    rest.destroyPrefabAfterSeconds = 1;
    next = &rest;
    Think(0.5f);
    EXPECT_EQ(body.Children().size(), 1u);
    Think(1);
    EXPECT_TRUE(body.Children().empty());
}
