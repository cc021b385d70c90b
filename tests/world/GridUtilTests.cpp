/*
 * Pins down the arithmetic between world points and cells, the set logic of ground types and the
 * order of the spiral search. Points and footprints are tested in both directions, so a change to
 * the rounding in one of them shows up in the other.
 */
#include "world/GridUtil.h"
#include "world/GroundManager.h"

#include <gtest/gtest.h>

using glm::ivec2;
using glm::vec3;

TEST(GridUtil, PointsFallIntoCells)
{
    // A 2 x 2 footprint at corner 3 has its centre at 3.5. Point 4 lies halfway to the next
    // centre, 4.5, and goes to the lower corner 3, while 4.2 goes to 4.
    struct
    {
        vec3 point;
        ivec2 size, cell;
    } const cases[] = {
        {{2.5f, 0, -0.5f}, {1, 1}, {2, 0}}, // halves go to the even number
        {{3.5f, 0, 0.49f}, {1, 1}, {4, 0}}, {{3.5f, 0, 3.5f}, {2, 2}, {3, 3}}, {{4, 0, 4}, {2, 2}, {3, 3}},
        {{3.9f, 0, 4.2f}, {2, 2}, {3, 4}},  {{4, 0, 4}, {3, 1}, {3, 4}},
    };
    for (const auto& [point, size, cell] : cases)
    {
        SCOPED_TRACE(fmt::format("{}, {} for {} x {}", point.x, point.z, size.x, size.y));
        EXPECT_EQ(GridUtil::ToGridPoint(point, size), cell);
    }
    // The centre is the corner plus (size - 1) / 2: 0.5 for 2 cells, 1 for 3.
    EXPECT_EQ(GridUtil::ToCenter({0, 0}, {2, 3}), vec3(0.5f, 0, 1));
    // A ray that misses the ground must not end in undefined behaviour.
    const float nowhere = std::numeric_limits<float>::infinity();
    EXPECT_LT(GridUtil::ToGridPoint({-nowhere, 0, nowhere}).x, -1'000'000);
}

TEST(GridUtil, AFootprintComesBackFromItsCentre)
{
    // The second pair is a size, so the cells run from -3 to 3 and include negative ones.
    for (const ivec2 size : CellRect{{1, 1}, {4, 4}})
        for (const ivec2 cell : CellRect{{-3, -3}, {7, 7}})
            EXPECT_EQ(GridUtil::ToGridPoint(GridUtil::ToCenter(cell, size), size), cell);
}

TEST(GridUtil, KindsOfGround)
{
    using namespace GroundTypeUtils;
    EXPECT_TRUE(Intersects(GroundType::DefaultOrRoad, GroundType::Road));
    EXPECT_FALSE(Contains(GroundType::DefaultOrRoad, GroundType::DefaultOrRestaurant));
    EXPECT_TRUE(Contains(GroundType::Road, GroundType::None));
}

TEST(GridUtil, RingsStartAtTheirLowerLeftCorner)
{
    std::vector<ivec2> cells;
    for (const ivec2 cell : GroundManager::SpiralGridPoints(5, 5, 1))
        cells.push_back(cell);
    EXPECT_EQ(cells, (std::vector<ivec2>{{5, 5}, {4, 4}, {4, 5}, {4, 6}, {5, 6}, {6, 6}, {6, 5}, {6, 4}, {5, 4}}));

    std::set<std::pair<int, int>> all;
    for (const ivec2 cell : GroundManager::SpiralGridPoints(0, 0, 5))
        EXPECT_TRUE(all.emplace(cell.x, cell.y).second);
    // Five rings around the centre make a square of 11 x 11 = 121 cells; emplace reports any cell
    // that comes twice.
    EXPECT_EQ(all.size(), 121u);
}
