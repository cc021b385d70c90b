#pragma once

#include "engine/scene/Component.h"
#include "world/GridUtil.h"

#include <string>
#include <vector>

class BaseItemScript;
class Ground;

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

    // Rules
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

    // Looks
    Ref<Ground> gridObject;       // where the land is laid; left out: the nearest one above
    Ref<Ground> groundGridParent; // where it lies while it is locked; none: there as well
    bool hasOwnFloor = false;     // although it is neither plain land nor for pets
    std::string floorTileObject = "Grass";
    std::string gridSquarePrefab = "GrassDark"; // of every other cell
    Ref<SceneObject> wallsParent;
    Ref<SceneObject> wallPrefab;
    Ref<SceneObject> regionCenter;
    Ref<SceneObject> regionClearVFXPrefab, regionClearVFXEndPrefab;

    std::vector<glm::ivec2> gridPoints;
    std::vector<glm::ivec2> shadedAreas; // what this area itself has shaded

    CellRect AreaBounds() const;
    bool Allows(int itemID) const;

    void SetupClearedArea();
    void SetupLockedArea();
    void UpdateAsCleared();
    void UpdateAsContested();
    bool HasBeenCleared() const { return state == AreaState::CLEARED; }
    bool IsAreaContested() const { return state == AreaState::CONTESTED; }

    // The shade that the area itself has laid goes, one cell after the other, or is seen again.
    void HideShadowQuads();
    void ShowShadowQuads();
    /// Builds the walls around the area, which then rise one after the other. Gives their number.
    int SpawnWalls(float delay);
    /// Lets them all fall, and waits while they do.
    Routine DespawnWalls(float delay);

    // An area takes no taps and has no preview; its shade is the grid's.
    bool DidTapRegion() const { return false; }
    void SetupAreaPreview() {}
    void ToggleShadowObjects(bool) {}

    DESCRIBE(UnlockArea, (Component),
             (autoUnlock, groundTypes, onlyAllowedItem, itemRotation, modelIndex, autoReachabilityStart, state,
              areaSize, containedSquares, gridObject, groundGridParent, hasOwnFloor, floorTileObject, gridSquarePrefab,
              wallsParent, wallPrefab, regionCenter, regionClearVFXPrefab, regionClearVFXEndPrefab))

private:
    void OnAuthored() override;
    void OnCreated() override;
    void OnStart() override;

    void ShowLand(bool isClear);
    SceneObject* ShowEffect(const SceneObject* effectTemplate);
    void UnshadeAll();
    Routine Unlock(bool isAutoUnlocked);
    Routine RaiseWalls(float delay);
    Routine HideShade(std::vector<glm::ivec2> cells);
};
