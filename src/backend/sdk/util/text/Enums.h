/*
 * Turns described enumerators into their names and back. ForEachEnumerator visits them at
 * compile-time known types, and NameOf, TryParseEnum and ParseEnum each pass it a function that
 * picks or gathers what they need.
 */
#pragma once

#include "backend/sdk/util/Failure.h"
#include "backend/sdk/util/text/Text.h"
#include "backend/sdk/util/text/TypeName.h"

#include <boost/describe/enum.hpp>
#include <boost/describe/enumerators.hpp>
#include <boost/mp11/algorithm.hpp>
#include <fmt/format.h>

namespace Morvo
{
// For enumerations whose values are named with BOOST_DESCRIBE_ENUM.

template<class Enum, class Visit>
void ForEachEnumerator(Visit visit)
{
    static_assert(std::is_enum_v<Enum>, "Type must be enum");
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<Enum>>([&](auto e) { visit(e.value, e.name); });
}

/// The number when the value has no name.
template<class Enum>
std::string NameOf(Enum value)
{
    std::string text = std::to_string(int(value));
    // Every enumerator is visited without stopping early, so of two names for one value the later
    // one wins. Without a match the number stays.
    ForEachEnumerator<Enum>([&](Enum known, const char* name) { text = known == value ? name : text; });
    return text;
}

/// By name, in any case.
template<class Enum>
std::optional<Enum> TryParseEnum(std::string_view text)
{
    std::optional<Enum> value;
    ForEachEnumerator<Enum>([&](Enum known, const char* name)
                            { value = EqualsIgnoringCase(name, Trim(text)) ? known : value; });
    return value;
}

template<class Enum>
Enum ParseEnum(std::string_view text)
{
    if (const auto value = TryParseEnum<Enum>(text))
        return *value;
    // Gathered only on failure, to list the valid names in the message.
    std::vector<std::string> names;
    ForEachEnumerator<Enum>([&](Enum, const char* name) { names.push_back(name); });
    throw ArgumentException(fmt::format("Unable to parse value {0} as enum of type {1}. Valid values are: {2}", text,
                                        FullTypeName(typeid(Enum)), Join(names)));
}
}
