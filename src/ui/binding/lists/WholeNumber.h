#pragma once

#include "engine/core/Described.h"

/// A number as an object, so that a list entry can be bound to it: "parent WholeNumber.value".
class WholeNumber : public Described
{
public:
    WholeNumber() = default;
    explicit WholeNumber(int number) : value(number) {}

    int value = 0;

    DESCRIBE(WholeNumber, (), (value))
};
