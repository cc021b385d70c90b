/*
 * Marks for each area which cells of the map belong to it. The areas share one rectangle, that of
 * the whole map, and differ in their flags.
 */
#include "world/maps/LandMap.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "world/land/UnlockArea.h"

REGISTER_TYPE(LandMap)

void LandMap::OnAuthored()
{
    const glm::ivec2 size = Size();
    for (const auto& [letter, area] : areas)
    {
        area->Object().SetPosition(GridUtil::ToCenter(corner));
        area->areaSize = size;
        area->containedSquares.assign(std::size_t(size.x * size.y), false);
    }
    for (const Letter& letter : Letters())
    {
        const glm::ivec2 place = letter.cell - corner;
        // Flags run row by row from the corner: in a map 4 wide, the place 1, 1 has index 5.
        MeaningOf(letter, areas)->containedSquares[std::size_t(place.y * size.x + place.x)] = true;
    }
}
