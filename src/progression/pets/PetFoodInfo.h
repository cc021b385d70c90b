#pragma once

#include "engine/core/Ref.h"

class BaseItemScript;

/// What a pet eats, and how much that counts.
struct PetFoodInfo
{
    Ref<BaseItemScript> FoodItem;
    int Value = 0;

    DESCRIBE(PetFoodInfo, (), (FoodItem, Value))
};
