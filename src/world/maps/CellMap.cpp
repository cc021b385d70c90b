#include "world/maps/CellMap.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(CellMap)

std::vector<CellMap::Letter> CellMap::Letters() const
{
    std::vector<Letter> letters;
    glm::ivec2 cell = corner;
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
    std::size_t width = 0;
    for (const std::string& row : rows)
        width = std::max(width, row.size());
    return {int(width), int(rows.size())};
}

void CellMap::FailForLetter(const Letter& letter) const
{
    throw JsonError(fmt::format("{}{}: '{}' at cell {}, {} has no meaning", Object().ScenePath(),
                                TypeInfo::Of(*this).shortName, letter.letter, letter.cell.x, letter.cell.y));
}
