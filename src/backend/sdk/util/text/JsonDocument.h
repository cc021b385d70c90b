#pragma once

#include "backend/sdk/util/Time.h"

#include <nlohmann/json.hpp>

namespace Morvo
{
// Small documents from outside that are read whole. They may hold keys, so no failure quotes them.

using JsonDocument = nlohmann::json;

/// Throws FormatException, also for a text that is huge or nested deeply.
JsonDocument ParseJsonDocument(std::string_view text);

/// The same for a text that must be an object.
JsonDocument ParseJsonObject(std::string_view text);

/// Empty when the member is missing or null; FormatException when it is no text.
std::string TextMember(const JsonDocument& object, const char* name);

/// The earliest instant when it is missing; FormatException when it is no date.
Instant InstantMember(const JsonDocument& object, const char* name);
}
