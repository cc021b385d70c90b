#pragma once

#include "engine/scene/Component.h"
#include "world/GridUtil.h"

#include <string>
#include <vector>

class BaseItemScript;
class GroundManager;

/// A patch of usable land: its cells, what may stand there and how it looks.
class UnlockArea : public Component
{
public:
    enum class AreaState
    {
        LOCKED,
        CONTESTED,
        CLEARED
    };
    DESCRIBE_NESTED_ENUM(AreaState, LOCKED, CONTESTED, CLEARED)

    bool autoUnlock = false;
    GroundType groundTypes = GroundType::Default;
    Ref<BaseItemScript> onlyAllowedItem;
    float itemRotation = 0; // of appliances that are placed here
    int modelIndex = 0;     // of items that look different from place to place
    bool autoReachabilityStart = false;
    AreaState state = AreaState::LOCKED;

    glm::ivec2 areaSize{1};
    /// Which cells of the rectangle belong to the area, row by row from the lowest z. All of them when left out.
    std::vector<bool> containedSquares;

    std::vector<glm::ivec2> gridPoints;
    std::vector<glm::ivec2> shadedAreas; // what this area itself has shaded

    CellRect AreaBounds() const;
    void SetupClearedArea();
    void SetupLockedArea();
    void UpdateAsCleared();
    void UpdateAsContested();
    bool HasBeenCleared() const { return state == AreaState::CLEARED; }
    bool IsAreaContested() const { return state == AreaState::CONTESTED; }

    DESCRIBE(UnlockArea, (Component),
             (autoUnlock, groundTypes, onlyAllowedItem, itemRotation, modelIndex, autoReachabilityStart, state,
              areaSize, containedSquares))

private:
    void OnCreated() override;
    void OnStart() override;
};
