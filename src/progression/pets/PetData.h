#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Described.h"

#include <string>

/// One pet in the save.
struct PetData
{
    int prefabID = 0; // of its item
    std::int64_t instanceID = 0;
    int levelIndex = 0;
    int food = 0;            // towards the next level
    DateTime nextChargeTime; // of the next gift
    bool readyToCollect = false;
    std::string name; // a text key, until the player gives it one

    DESCRIBE(PetData, (), (prefabID, instanceID, levelIndex, food, nextChargeTime, readyToCollect, name))
};
