#pragma once

#include "engine/scene/Component.h"

/// Shows a truck's level by what sits on its roof. It stands on the truck's model.
class FoodTruck_Index : public Component
{
public:
    Ref<SceneObject> TopperA, TopperB, TopperC; // templates, for the levels 0 to 2
    Ref<SceneObject> topperJoint;
    Ref<SceneObject> Topper; // the one that is shown

    int GetTruckLevel() const { return TruckLevel; }
    void SetTruckLevel(int newTruckLevel);

    DESCRIBE(FoodTruck_Index, (Component), (TopperA, TopperB, TopperC, topperJoint, SetTruckLevel))

private:
    void LoadTopper();

    int TruckLevel = -1;
};
