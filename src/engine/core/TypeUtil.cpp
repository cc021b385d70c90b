/*
 * Answers which fields and properties can be bound, on top of the type descriptions. Single
 * lookups and full lists share Bindable, so both apply the same rules about hiding and writing.
 */
#include "engine/core/TypeUtil.h"

namespace
{
const Member* Bindable(const TypeInfo& type, std::string_view name, Member::Kind kind, TypeUtil::BindingFlags flags,
                       bool writable)
{
    const Member* member = type.FindMember(name, kind, flags == TypeUtil::BindingFlags::Static);
    return member && (!writable || TypeUtil::CanWrite(type, *member)) ? member : nullptr;
}

// A member is listed only if a lookup by its name finds that very one. When base and derived class
// both have a field x, the lookup gives the derived one, so the base's x drops out.
TypeUtil::Members AllBindable(const TypeInfo& type, Member::Kind kind, TypeUtil::BindingFlags flags, bool writable)
{
    TypeUtil::Members members;
    for (const Member& member : type.members)
        if (Bindable(type, member.name, kind, flags, writable) == &member)
            members.push_back(&member);
    return members;
}
}

std::vector<const TypeInfo*> TypeUtil::AllTypes()
{
    std::vector<const TypeInfo*> types;
    for (const std::string_view name : RegisteredTypeNames())
        types.push_back(GetType(name));
    // Outside a namespace the full name equals the short one. The names arrive sorted, and a
    // stable partition keeps them so within both groups.
    std::stable_partition(types.begin(), types.end(),
                          [](const TypeInfo* type) { return type->fullName != type->shortName; });
    return types;
}

const Member* TypeUtil::GetField(const TypeInfo& type, std::string_view name, BindingFlags flags, bool writable)
{
    return Bindable(type, name, Member::Kind::Field, flags, writable);
}

const Member* TypeUtil::GetProperty(const TypeInfo& type, std::string_view name, BindingFlags flags, bool writable)
{
    return Bindable(type, name, Member::Kind::Property, flags, writable);
}

TypeUtil::Members TypeUtil::GetAllFields(const TypeInfo& type, BindingFlags flags, bool writable)
{
    return AllBindable(type, Member::Kind::Field, flags, writable);
}

TypeUtil::Members TypeUtil::GetAllProperties(const TypeInfo& type, BindingFlags flags, bool writable)
{
    return AllBindable(type, Member::Kind::Property, flags, writable);
}

// A field needs a way to unbox a value. A property Volume needs an operation SetVolume that is
// static exactly when the property is.
bool TypeUtil::CanWrite(const TypeInfo& type, const Member& member)
{
    if (member.kind == Member::Kind::Field)
        return member.type->unbox != nullptr;
    return type.FindMember("Set" + std::string(member.name), Member::Kind::Operation, member.isStatic) != nullptr;
}
