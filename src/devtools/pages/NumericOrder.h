#pragma once

#include <compare>
#include <optional>
#include <string>

/// The number with which a name begins: 9 of "9_Soup", -1.5 of "-1.5b".
std::optional<double> TryParseNumberAsPrefix(const std::string& name);

/// "9_Soup" comes before "10_Pie". Names without a number follow, by the alphabet.
std::partial_ordering CompareNumerically(const std::string& a, const std::string& b);
