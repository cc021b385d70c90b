/*
 * Turns rows of text into letters with grid cells, and measures and checks such maps. Faults in a
 * map are thrown as a FieldMistake.
 */
#include "world/maps/CellMap.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "world/GameLevel.h"
#include "world/maps/LandMap.h"

REGISTER_TYPE(CellMap)

std::vector<CellMap::Letter> CellMap::Letters() const
{
    std::vector<Letter> letters;
    glm::ivec2 cell = corner;
    // The last row is the nearest, hence the reverse order. With the corner at 2, 5 and the rows
    // "A " and " B", B comes first at 3, 5, then A at 2, 6.
    for (auto row = rows.rbegin(); row != rows.rend(); ++row, ++cell.y, cell.x = corner.x)
        for (const char letter : *row)
        {
            if (letter != ' ')
                letters.push_back({std::string(1, letter), cell});
            ++cell.x;
        }
    return letters;
}

glm::ivec2 CellMap::Size() const
{
    // Rows may differ in length; the longest counts.
    std::size_t width = 0;
    for (const std::string& row : rows)
        width = std::max(width, row.size());
    return {int(width), int(rows.size())};
}

void CellMap::CompareWithLand() const
{
    const auto* level = FindAbove<GameLevel>();
    const auto* land = level ? level->FindBelow<LandMap>() : nullptr;
    // A map with another corner may have any number of rows.
    if (land && land->corner == corner && land->rows.size() != rows.size())
        throw FieldMistake(fmt::format("there are {} rows, and {} of the land", rows.size(), land->rows.size()));
}

void CellMap::FailForLetter(const Letter& letter) const
{
    throw FieldMistake(fmt::format("'{}' at cell {}, {} has no meaning", letter.letter, letter.cell.x, letter.cell.y));
}
