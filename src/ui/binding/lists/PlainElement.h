#pragma once

#include "engine/core/Value.h"

/// What an entry of a list shows when its element is no object but a number, a text or a picture. The entry is
/// "manual PlainElement", and its views bind "parent PlainElement.value".
struct PlainElement : Described
{
    Value value;

    DESCRIBE(PlainElement, (), (value))
};
