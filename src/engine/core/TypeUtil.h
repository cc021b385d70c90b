#pragma once

#include "engine/core/Types.h"

/// What a binding may name: the known classes, and their fields and properties with those of their bases.
class TypeUtil
{
public:
    enum class BindingFlags
    {
        Instance,
        Static
    };
    using Members = std::vector<const Member*>;

    /// By full name; none when there is no such class.
    static const TypeInfo* GetType(std::string_view typeName) { return TypeInfo::Find(typeName); }
    /// Those in a namespace first, each group by full name.
    static std::vector<const TypeInfo*> AllTypes();

    // None when there is no such member, or it can't be written and that was asked for. All can be read.
    static const Member* GetField(const TypeInfo& type, std::string_view name, BindingFlags flags,
                                  bool writable = false);
    static const Member* GetProperty(const TypeInfo& type, std::string_view name, BindingFlags flags,
                                     bool writable = false);
    // Those of the bases first, without the ones that a derived class hides.
    static Members GetAllFields(const TypeInfo& type, BindingFlags flags, bool writable = false);
    static Members GetAllProperties(const TypeInfo& type, BindingFlags flags, bool writable = false);

    /// A property is written by the operation of its name with "Set" before it.
    static bool CanWrite(const TypeInfo& type, const Member& member);
};

/// The full names of all registered classes, sorted.
std::vector<std::string_view> RegisteredTypeNames();
