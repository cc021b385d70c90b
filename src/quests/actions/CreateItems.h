#pragma once

#include "engine/scene/Component.h"
#include "world/GridUtil.h"

#include <vector>

/// Puts items on the board or into the pantry, once: its object goes with that.
class CreateItems : public Component
{
public:
    std::vector<int> itemIDsToCreate;
    std::vector<glm::vec3> itemLocations; // beside them; each goes to the nearest free cell, or into the bubble
    bool inARow = false;                  // at the first location, side by side, where there is room for all
    GroundType groundTypeToSpawnOn = GroundType::Default;
    bool offGrid = false; // they face the origin
    bool addToStorage = false;
    bool autoActivate = false;
    Ref<SceneObject> vfxObject;
    std::vector<Ref<SceneObject>> permanentsToCreate;

    void Activate();

    DESCRIBE(CreateItems, (Component),
             (itemIDsToCreate, itemLocations, groundTypeToSpawnOn, inARow, offGrid, addToStorage, autoActivate,
              vfxObject, permanentsToCreate, Activate))

private:
    void OnStart() override;
    void LineUp();
    void Place(int itemID, glm::ivec2 wanted) const;
};
