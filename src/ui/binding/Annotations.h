#pragma once

#include <typeindex>

// What an authoring tool may be told about a field. The game itself reads none of it.

/// The member that a PropertyRef names must be of this type, and open in these ways.
struct PropertyRefUsage
{
    std::type_index RequiredType;
    bool Readable = false;
    bool Writable = false;
};

/// A text that is the key of its translations.
struct LocalizationKeyAttribute
{
    bool ReadOnlyInInspector = false;
};
