#pragma once

#include "engine/core/Described.h"

#include <boost/describe/enum_to_string.hpp>
#include <string>

/// The name of a described enumeration's value; its number when it has no name.
template<class Enumeration>
std::string EnumName(Enumeration value)
{
    const char* name = boost::describe::enum_to_string(value, nullptr);
    return name ? name : std::to_string(static_cast<long long>(value));
}
