#pragma once

#include "engine/core/Ref.h"

class BaseItemScript;

/// So many of one kind of item.
struct ItemQuantity
{
    Ref<BaseItemScript> Item;
    int Count = 0;
};
