#pragma once

#include <string>

class TypeInfo;

// Markers by which a tool that edits content may learn how to show a field. The game never reads them.

/// The asset that the field refers to is edited in place.
struct ExpandableAttribute
{
    bool AlwaysExpanded = false;
    const TypeInfo* CreateObjectType = nullptr; // of a new asset
    std::string NewSavePath = "Data/";
};

/// The list goes entry by entry with another.
struct PairListAttribute
{
    std::string PairedListProperty;
    bool Reverse = false;
};

struct AlwaysExpandedAttribute
{
};
