/*
 * Turns the letters of a map into clouds when the map is authored. The cells are gathered by
 * cloud, and each cloud is moved to their middle. It then gets blockers, a place for its price,
 * targets for taps and a unique name. Cells are joined into rectangles, which keeps the number of
 * made objects low.
 */
#include "world/maps/CloudMap.h"

#include "engine/core/Types.h"
#include "engine/scene/ObjectUniqueName.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Collider.h"
#include "world/land/AreaBlocker.h"
#include "world/land/TapToClear.h"

REGISTER_TYPE(CloudMap)

namespace
{
/// Covers the cells, which come row by row, with few rectangles.
std::vector<CellRect> Rectangles(const std::vector<glm::ivec2>& cells)
{
    // First joins neighbours within a row into strips, then stacks strips of equal width and equal
    // left edge. The cells 0,0 1,0 0,1 1,1 make two strips of 2 by 1, then one rectangle of 2 by
    // 2. Cells in another order would still be covered, but by more pieces.
    std::vector<CellRect> strips;
    for (const glm::ivec2 cell : cells)
        if (!strips.empty() && strips.back().min + glm::ivec2(strips.back().size.x, 0) == cell)
            ++strips.back().size.x;
        else
            strips.push_back({cell, {1, 1}});

    std::vector<CellRect> rectangles;
    for (const CellRect& strip : strips)
    {
        const auto below = std::find_if(rectangles.begin(), rectangles.end(),
                                        [&](const CellRect& rectangle) {
                                            return rectangle.size.x == strip.size.x &&
                                                   rectangle.min + glm::ivec2(0, rectangle.size.y) == strip.min;
                                        });
        if (below != rectangles.end())
            ++below->size.y;
        else
            rectangles.push_back(strip);
    }
    return rectangles;
}

// Needs at least one cell, since it divides by their number.
glm::vec3 Middle(const std::vector<glm::ivec2>& cells)
{
    glm::vec3 sum(0);
    for (const glm::ivec2 cell : cells)
        sum += GridUtil::ToCenter(cell);
    return sum / float(cells.size());
}

void AddBlocker(const CellRect& rectangle, SceneObject& cloud)
{
    SceneObject& object = SceneObject::Create("Blocker", &cloud);
    object.SetPosition(GridUtil::ToCenter(rectangle.min, rectangle.size));
    object.Add<AreaBlocker>().blockingSize = rectangle.size;
}

/// A cloud that asks first can be tapped anywhere. One that takes its price at once only around that price.
void AddTapTargets(TapToClear& cloud, std::vector<glm::ivec2> cells)
{
    constexpr float reach = 1.2f;
    const glm::vec3 price = (cloud.energyUIAttach ? *cloud.energyUIAttach : cloud.Object()).Position();
    // Erasing keeps the rest in order, as Rectangles needs it.
    if (!cloud.AsksFirst())
        std::erase_if(cells, [&](glm::ivec2 cell) { return glm::distance(GridUtil::ToCenter(cell), price) > reach; });
    for (const CellRect& rectangle : Rectangles(cells))
    {
        SceneObject& object = SceneObject::Create("TapTarget", &cloud.Object());
        object.SetPosition(GridUtil::ToCenter(rectangle.min, rectangle.size));
        object.layer = "NotificationCollider";
        object.Add<Collider>().size = {rectangle.size.x, 0, rectangle.size.y};
    }
}
}

void CloudMap::OnAuthored()
{
    CompareWithLand();
    // Keyed by cloud and not by letter, so two letters that mean the same cloud share one middle.
    OrderedMap<TapToClear*, std::vector<glm::ivec2>> cellsOf;
    for (const Letter& letter : Letters())
        cellsOf[MeaningOf(letter, clouds)].push_back(letter.cell);
    for (const auto& [cloud, cells] : cellsOf)
    {
        // The cloud moves before its blockers and targets are made; moved later, it would carry
        // them along.
        cloud->Object().SetPosition(Middle(cells));
        for (const CellRect& rectangle : Rectangles(cells))
            AddBlocker(rectangle, cloud->Object());
        // A price place that was set by hand is kept. This comes before AddTapTargets, which
        // measures from that place.
        if (seenFrom && !cloud->energyUIAttach)
            PlacePrice(*cloud, cells);
        AddTapTargets(*cloud, cells);
        // The story asks for clouds and points at their signposts.
        cloud->Object().Add<ObjectUniqueName>().uniqueName = cloud->Name();
        if (cloud->energyUIAttach)
            cloud->energyUIAttach->Add<ObjectUniqueName>().uniqueName = cloud->Name() + "Sign";
    }
}

// Puts the price at the middle of the cells nearest to seenFrom, then a little further away from
// it. The cells are a copy, because sorting them by distance destroys the row order that
// AddTapTargets still needs.
void CloudMap::PlacePrice(TapToClear& cloud, std::vector<glm::ivec2> cells) const
{
    constexpr std::size_t cellsOfEdge = 8;
    constexpr float stepIntoFog = 0.15f; // clear of what stands before it
    const auto distance = [&](glm::ivec2 cell)
    { return glm::distance(GridUtil::ToCenter(cell), seenFrom->Position()); };
    std::sort(cells.begin(), cells.end(), [&](glm::ivec2 a, glm::ivec2 b) { return distance(a) < distance(b); });
    // Without the minimum, a cloud of five cells would be filled up to eight with cells at 0, 0.
    cells.resize(std::min(cells.size(), cellsOfEdge));
    SceneObject& price = SceneObject::Create("Price", &cloud.Object());
    const glm::vec3 edge = Middle(cells);
    price.SetPosition(edge + glm::normalize(edge - seenFrom->Position()) * stepIntoFog);
    cloud.energyUIAttach = &price;
}
