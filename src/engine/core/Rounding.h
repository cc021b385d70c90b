#pragma once

#include <cmath>
#include <limits>

/// A real number cut to a whole one. What is too large or too small becomes the nearest that fits; no number becomes 0.
template<class Whole = int>
Whole ToWhole(double value)
{
    if (std::isnan(value))
        return 0;
    if (value >= double(std::numeric_limits<Whole>::max()))
        return std::numeric_limits<Whole>::max();
    if (value <= double(std::numeric_limits<Whole>::min()))
        return std::numeric_limits<Whole>::min();
    return Whole(value);
}

/// The nearest whole number; a half goes to the even neighbour.
template<class Whole = int>
Whole ToNearest(double value)
{
    return ToWhole<Whole>(std::nearbyint(value));
}
