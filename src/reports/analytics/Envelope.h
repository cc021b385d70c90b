#pragma once

#include "engine/core/JsonReader.h"

#include <string>

/// The form in which the collector takes a report: who plays what, and one payload, which is a JSON text itself.
class Envelope
{
public:
    static Json Of(const std::string& game, Json playerId, const char* os, const char* field, const Json& payload);
    /// The payload of a custom event. A caller's field replaces one of `eventData` in its place.
    static Json CustomEvent(std::int64_t ts, Json eventData, const Json& fields);

    static int SessionId();
    static std::int64_t SessionStart();
    /// Compact, and never fails for a broken character.
    static std::string Text(const Json& json);
    /// Made by chance for this installation; it tells nothing of the device.
    static std::string DeviceUniqueIdentifier();
};
