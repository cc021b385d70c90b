#pragma once

#include <string>
#include <string_view>

/// Throws std::runtime_error for a stream that is damaged, unfinished or unreasonably large.
std::string DecodeBrotli(std::string_view encoded);
