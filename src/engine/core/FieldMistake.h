#pragma once

#include <fmt/format.h>
#include <stdexcept>

/// What an object finds wrong in its authored fields. Whoever reads it adds file and place.
struct FieldMistake : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

/// For lists whose entries go in pairs: what lacks its other half would count for nothing.
inline void RequirePairs(std::string_view name, const auto& list, std::string_view otherName, const auto& other)
{
    if (list.size() != other.size())
        throw FieldMistake(fmt::format("{} wants one of {} for each", name, otherName));
}
