#pragma once

#include "engine/core/Ref.h"

#include <string>

class BaseItemScript;

/// So many of one kind of item.
struct ItemQuantity
{
    Ref<BaseItemScript> Item;
    int Count = 0;

    /// The pantry holds that many.
    bool HasQuantity() const;
    std::string ToString() const;

    DESCRIBE(ItemQuantity, (), (Item, Count, HasQuantity, ToString))
};
