/*
 * Holds the limits of a model's member, and asks a model by a property's name, given as text,
 * whether that property is set, by running through the member functions that the class has listed
 * for Boost.Describe.
 */
#pragma once

#include "backend/sdk/util/Failure.h"
#include "backend/sdk/util/text/TypeName.h"

#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>
#include <cstdint>
#include <limits>
#include <optional>

namespace Morvo
{
/// What a service demands of one member of a model.
struct MorvoPropertyAttribute
{
    bool required = false;
    std::optional<std::int64_t> min = {};
    std::optional<std::int64_t> max = {};

    constexpr bool IsMinSet() const { return min.has_value(); }
    constexpr bool IsMaxSet() const { return max.has_value(); }
    // An unset bound reads as the widest one, so a comparison with Min() or Max() lets any value
    // pass without asking IsMinSet first.
    constexpr std::int64_t Min() const { return min.value_or(std::numeric_limits<std::int64_t>::min()); }
    constexpr std::int64_t Max() const { return max.value_or(std::numeric_limits<std::int64_t>::max()); }
};

/// Asks a model's function "IsSet" + name, which it has listed with BOOST_DESCRIBE_CLASS.
template<class Model>
bool IsPropertySet(const Model& model, const std::string& propertyName)
{
    const std::string type = FullTypeName(typeid(Model)), key = type + "." + propertyName;
    // Cuts off the class: Morvo::Queue::Model::Message leaves Morvo::Queue::Model, which passes
    // the test below.
    const std::string scope = type.substr(0, type.rfind("::"));
    if (!scope.starts_with("Morvo::") || !scope.ends_with("::Model"))
        throw ArgumentException("IsPropertySet can be used only on Morvo Model classes");
    if (scope == "Morvo::Storage::Model")
        throw ArgumentException("IsPropertySet doesn't support Storage");

    using namespace boost::describe;
    // Stays empty until a name matches, which keeps a missing method apart from one that answers
    // false.
    std::optional<bool> isSet;
    boost::mp11::mp_for_each<describe_members<Model, mod_any_access | mod_function>>(
        [&](auto method)
        {
            if (method.name != "IsSet" + propertyName)
                return;
            // Decided at compile time, since the lambda is built for each listed method and the
            // call wouldn't compile for one that takes arguments.
            if constexpr (std::is_same_v<decltype(method.pointer), bool (Model::*const)() const>)
                isSet = (model.*method.pointer)();
            else
                throw ArgumentException("The IsSet method for property " + key + " didn't return a bool");
        });
    if (!isSet)
        throw ArgumentException("Could not find an IsSet method for property " + key);
    return *isSet;
}
}
