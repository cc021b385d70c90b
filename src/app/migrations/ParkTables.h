#pragma once

#include "engine/core/Described.h"

#include <glm/vec2.hpp>
#include <string>
#include <vector>

// Rows of content/Migrations. A unique id is that of an item's template.
namespace Migrations
{
/// The floor, sign and seating of a truck become one area, as far repaired as they were.
struct FoodTruckMigration
{
    std::string name;
    int floorBrokenUniqueId = 0, floorFixedUniqueId = 0;
    int decoSignBrokenUniqueId = 0, decoSignFixedUniqueId = 0;
    int seatingBroken1UniqueId = 0, seatingBroken2UniqueId = 0;
    int foodTruckUniqueId = 0;
    int gormUniqueId = -1; // its cook; -1: none to move
    int customerSpawnerUniqueId = 0;
    int truckArea1UniqueId = 0, truckArea2UniqueId = 0, truckArea3UniqueId = 0, truckArea4UniqueId = 0;
    bool hasNewFoodTruckPosition = false;
    glm::ivec2 newPosition{0}, newGormPosition{0}, newFoodTruckPosition{0};

    DESCRIBE(FoodTruckMigration, (),
             (name, floorBrokenUniqueId, floorFixedUniqueId, decoSignBrokenUniqueId, decoSignFixedUniqueId,
              seatingBroken1UniqueId, seatingBroken2UniqueId, foodTruckUniqueId, gormUniqueId, customerSpawnerUniqueId,
              truckArea1UniqueId, truckArea2UniqueId, truckArea3UniqueId, truckArea4UniqueId, hasNewFoodTruckPosition,
              newPosition, newGormPosition, newFoodTruckPosition))
};

/// "Where these stand and those don't, put the new ones there."
struct ItemMigration
{
    std::string name;
    std::vector<int> oldUniqueIds; // they go, whether the row applies or not
    std::vector<int> oldUniqueIdsThatShouldNotExist;
    std::vector<int> precedingUniqueIdsToDiscover;
    std::vector<int> newUniqueIds;
    std::vector<glm::ivec2> newPositions; // beside them

    DESCRIBE(ItemMigration, (),
             (name, oldUniqueIds, oldUniqueIdsThatShouldNotExist, precedingUniqueIdsToDiscover, newUniqueIds,
              newPositions))
};
}
