#pragma once

#include <string>
#include <string_view>

/// A text as it stands in an address: all but letters, digits and "-._~" becomes "%" and two digits.
std::string PercentEncoded(std::string_view text);
