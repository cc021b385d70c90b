/*
 * Swaps the piece on a truck's roof for the one of its level, with levels outside 0 to 2 clamped.
 */
#include "kitchen/workers/trucks/FoodTruck_Index.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "world/GameLevel.h"

REGISTER_TYPE(FoodTruck_Index)

void FoodTruck_Index::SetTruckLevel(int newTruckLevel)
{
    const int level = std::clamp(newTruckLevel, 0, 2);
    // TruckLevel starts at -1, so even a first call with 0 counts as a change and loads a topper.
    if (std::exchange(TruckLevel, level) != level)
        LoadTopper();
}

void FoodTruck_Index::LoadTopper()
{
    const SceneObject* topper = TruckLevel == 0 ? TopperA : TruckLevel == 1 ? TopperB : TopperC;
    if (!topper || (GameLevel::Current && GameLevel::Current->Type() == LevelType::EXPEDITION))
        return;
    if (Topper)
        DestroyNow(Topper);
    Topper = &Instantiate(*topper, topperJoint);
    Topper->SetLocalPosition(glm::vec3(0));
    Topper->SetLocalRotation({1, 0, 0, 0});
}
