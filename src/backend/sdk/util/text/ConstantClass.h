#pragma once

#include "backend/sdk/util/text/Text.h"

#include <functional>
#include <string>

namespace Morvo
{
/// The base of enumerations of texts. Case doesn't matter, and a text that this version doesn't know is kept, so that
/// a newer server breaks nothing.
///
///     struct Flavour : ConstantClass<Flavour>
///     {
///         using ConstantClass::ConstantClass;
///         static constexpr std::string_view declared[] = {"Sweet", "Sour"};
///     };
template<class Derived>
class ConstantClass
{
public:
    ConstantClass() = default;
    explicit ConstantClass(std::string value) : _value(std::move(value)) {}

    /// The declared value with this text, else a new one.
    static Derived FindValue(std::string_view value) { return Derived(Derived(std::string(value)).ToString()); }

    /// As it was given.
    const std::string& Value() const { return _value; }

    /// As it is declared.
    std::string ToString() const
    {
        std::string_view spelling = _value;
        for (const std::string_view known : Derived::declared)
            if (EqualsIgnoringCase(known, _value))
                spelling = known;
        return std::string(spelling);
    }

    Derived Intern() const { return Derived(ToString()); }
    std::size_t GetHashCode() const { return std::hash<std::string>()(ToUpper(_value)); }

    bool operator==(const ConstantClass& other) const { return EqualsIgnoringCase(_value, other._value); }
    bool operator==(std::string_view text) const { return EqualsIgnoringCase(_value, text); }

private:
    std::string _value;
};
}
