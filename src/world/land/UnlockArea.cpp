/*
 * Works out which cells an area has and switches them between locked and cleared: shade, floor,
 * walls and effects. OnCreated fills gridPoints, and the methods that lay shade, floor and walls
 * go through that list, so it has to come first. The two Setup methods put an area into its state
 * at once, while UpdateAsCleared plays the change as a routine. The area remembers the cells it
 * has shaded itself and takes the shade only from those.
 */
#include "world/land/UnlockArea.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Animator.h"
#include "engine/view/Ground.h"
#include "items/model/BaseItemScript.h"
#include "ui/widgets/Show.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(UnlockArea)

CellRect UnlockArea::AreaBounds() const
{
    return {GridUtil::ToGridPoint(Object().Position()), areaSize};
}

bool UnlockArea::Allows(int itemID) const
{
    return !onlyAllowedItem || onlyAllowedItem->uniqueId == itemID;
}

void UnlockArea::OnAuthored()
{
    if (!gridObject)
        gridObject = FindAbove<Ground>();
}

void UnlockArea::OnCreated()
{
    std::size_t index = 0;
    for (const glm::ivec2 cell : AreaBounds())
    {
        // The index counts each cell of the rectangle, also those left out, to stay in step with
        // the mask. For an area of 2 by 2 and a mask of true, false, true, true, the cells 0, 2
        // and 3 are kept. Cells beyond the end of a shorter mask are left out.
        if (containedSquares.empty() || (index < containedSquares.size() && containedSquares[index]))
            gridPoints.push_back(cell);
        ++index;
    }
}

void UnlockArea::OnStart()
{
    if (autoUnlock)
        UpdateAsCleared();
}

void UnlockArea::SetupClearedArea()
{
    UnshadeAll();
    GameLevel::Current->Ground->RegisterPointsInArea(*this);
    ShowLand(true);
    state = AreaState::CLEARED;
}

void UnlockArea::SetupLockedArea()
{
    GroundManager& ground = *GameLevel::Current->Ground;
    for (const glm::ivec2 cell : gridPoints)
    {
        ground.ShadeNode(cell, false);
        shadedAreas.push_back(cell);
    }
    ground.RegisterPointsInArea(*this);
    ShowLand(false);
    state = AreaState::LOCKED;
}

// The state changes at once and the looks follow in the routine, so HasBeenCleared is already true
// while the effect still plays.
void UnlockArea::UpdateAsCleared()
{
    state = AreaState::CLEARED;
    Run(Unlock(autoUnlock));
}

void UnlockArea::UpdateAsContested()
{
    if (autoUnlock)
        UpdateAsCleared();
    else
        state = AreaState::CONTESTED;
}

// The exchange empties the list before the loop, so a second call finds nothing and no cell is
// unshaded twice.
void UnlockArea::UnshadeAll()
{
    for (const glm::ivec2 cell : std::exchange(shadedAreas, {}))
        GameLevel::Current->Ground->UnShadeNode(cell, false);
}

void UnlockArea::ShowLand(bool isClear)
{
    if (!gridObject ||
        !(hasOwnFloor || GroundTypeUtils::Intersects(groundTypes, GroundType::Default | GroundType::Pets)))
        return;
    Show(groundGridParent, !isClear);
    // Locked land is laid on its own ground if there is one, cleared land on gridObject. Only
    // cleared land is chequered: cell (2, 3) has the odd sum 5 and gets gridSquarePrefab, cell (2,
    // 2) gets floorTileObject.
    Ground& ground = !isClear && groundGridParent ? *groundGridParent : *gridObject;
    for (const glm::ivec2 cell : gridPoints)
        ground.SetCell(cell, isClear && (cell.x + cell.y) % 2 ? gridSquarePrefab : floorTileObject);
}

// When unlocked automatically it runs through without waiting or effects. Otherwise the shade and
// walls stay for 1.75 seconds under the first effect and go as the second one starts.
Routine UnlockArea::Unlock(bool isAutoUnlocked)
{
    if (!isAutoUnlocked)
    {
        const Ref<SceneObject> effect = ShowEffect(regionClearVFXPrefab);
        co_await Seconds(1.75f);
        Destroy(effect);
        ShowEffect(regionClearVFXEndPrefab);
    }
    UnshadeAll();
    if (wallsParent)
        wallsParent->SetActive(false);
    ShowLand(true);
    if (!isAutoUnlocked)
        co_await Seconds(1);
}

SceneObject* UnlockArea::ShowEffect(const SceneObject* effectTemplate)
{
    if (!effectTemplate)
        return nullptr;
    SceneObject& effect = Instantiate(*effectTemplate, &Object());
    effect.SetPosition((regionCenter ? *regionCenter : Object()).Position());
    return &effect;
}

void UnlockArea::HideShadowQuads()
{
    // The copy is needed because UnshadeAll empties shadedAreas, while the routine still has to go
    // through these cells afterwards.
    const std::vector<glm::ivec2> cells = shadedAreas;
    UnshadeAll();
    Run(HideShade(cells));
}

Routine UnlockArea::HideShade(std::vector<glm::ivec2> cells)
{
    // Seconds between two cells: 100 cells ask for about 0.67 seconds of waiting in all.
    constexpr float pace = 0.0067f;
    for (const glm::ivec2 cell : cells)
    {
        GameLevel::Current->Ground->HideShadedNode(cell);
        co_await Seconds(pace);
    }
}

void UnlockArea::ShowShadowQuads()
{
    for (const glm::ivec2 cell : shadedAreas)
        GameLevel::Current->Ground->ShowShadedNode(cell);
}

// Returns before the walls have risen; the number tells the caller how many were built, and is 0
// without a parent or prefab.
int UnlockArea::SpawnWalls(float delay)
{
    if (!wallsParent || !wallPrefab)
        return 0;
    int count = 0;
    for (const glm::ivec2 cell : gridPoints)
        for (const glm::ivec2 side : {glm::ivec2(-1, 0), glm::ivec2(1, 0), glm::ivec2(0, -1), glm::ivec2(0, 1)})
        {
            // A side whose neighbour belongs to the area gets no wall. A single cell has 4 walls,
            // and two cells side by side have 6, as the edge between them stays open.
            if (std::find(gridPoints.begin(), gridPoints.end(), cell + side) != gridPoints.end())
                continue;
            SceneObject& wall = Instantiate(*wallPrefab, wallsParent);
            wall.SetActive(false);
            wall.SetPosition(GridUtil::ToCenter(cell) + 0.5f * GridUtil::ToCenter(side));
            wall.SetRotation(glm::angleAxis(side.x ? glm::half_pi<float>() : 0.f, glm::vec3(0, 1, 0)));
            ++count;
        }
    Run(RaiseWalls(delay));
    return count;
}

Routine UnlockArea::RaiseWalls(float delay)
{
    const std::vector<SceneObject*> children = wallsParent->Children();
    // The routine pauses between walls and some may be destroyed meanwhile, so it holds Refs and
    // skips those that are gone. With a delay of 0 they all rise in one go.
    const std::vector<Ref<SceneObject>> walls(children.begin(), children.end());
    for (const Ref<SceneObject>& wall : walls)
    {
        if (!wall)
            continue;
        wall->SetActive(true);
        if (auto* animator = wall->Find<Animator>())
            animator->Fire("DoSpawn");
        if (delay > 0)
            co_await Seconds(delay);
    }
}

// All walls get their trigger together, and then there is one wait for the whole row, which comes
// also when there are no walls.
Routine UnlockArea::DespawnWalls(float delay)
{
    if (wallsParent)
        for (const SceneObject* wall : wallsParent->Children())
            if (auto* animator = wall->Find<Animator>())
                animator->Fire("DoDie");
    co_await Seconds(delay);
}
