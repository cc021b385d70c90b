#include "devtools/pages/NumericOrder.h"

#include <charconv>

std::optional<double> TryParseNumberAsPrefix(const std::string& name)
{
    const std::size_t digit = name.starts_with('-') ? 1 : 0;
    if (!std::isdigit(static_cast<unsigned char>(name[digit])))
        return std::nullopt;
    double number = 0;
    std::from_chars(name.data(), name.data() + name.size(), number, std::chars_format::fixed);
    return number;
}

// By one key for each name: comparing some pairs as numbers and others as texts would be no order that can be sorted
// by.
std::partial_ordering CompareNumerically(const std::string& a, const std::string& b)
{
    const auto key = [](std::string name)
    {
        const auto number = TryParseNumberAsPrefix(name);
        std::ranges::transform(name, name.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
        return std::tuple(!number, number.value_or(0), number ? "" : name);
    };
    return key(a) <=> key(b);
}
