#pragma once

#include "engine/core/Described.h"
#include "engine/core/JsonReader.h"
#include "engine/core/Value.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class TypeInfo;

/// What can be done with values of one C++ type. One table per type, shared by all members that hold it.
struct ValueType
{
    const std::type_info* type;
    void (*read)(const Json& json, void* value, JsonReader& reader);
    void (*write)(const void* value, Json& json);
    void (*copy)(void* to, const void* from);
    Value (*box)(const void* value);
    void (*unbox)(const Value& from, void* value);
    /// Lets each reference inside the value follow a copied tree; none when it never holds one.
    using Follow = std::function<Referable*(Referable*)>;
    void (*follow)(void* value, const Follow& follow);
    /// The class of the objects that it refers to; none for numbers, texts and the like.
    const std::type_info* object;
};

/// One named member of a class.
struct Member
{
    enum class Kind : std::uint8_t
    {
        Field,
        Property,
        Operation
    };

    std::string_view name;
    Kind kind;
    bool isStatic;
    const ValueType* type; // what it holds or gives; of an operation its argument, none without one
    void (*access)(void* owner, void* data);
    std::ptrdiff_t offset = 0; // from an object of this class to the field, or to the part that declares the function

    void* Address(void* object) const
    {
        void* address = nullptr;
        access(static_cast<char*>(object) + offset, &address);
        return address;
    }
};

/// A class and its members by name.
class TypeInfo
{
public:
    std::string fullName;  // "Quests.QuestViewModel"; stored in saves and content, so it never changes
    std::string shortName; // "QuestViewModel"
    const std::type_info* type = nullptr;
    std::vector<const TypeInfo*> bases;
    std::vector<Member> members;          // those of the bases first
    std::vector<const Member*> fields;    // the instance fields among them, as authored and saved
    std::vector<const Member*> followers; // fields that may refer to other objects
    std::unique_ptr<Described> (*create)() = nullptr;
    void* (*address)(Described* object) = nullptr; // the object as this very class

    bool IsA(const TypeInfo& base) const;
    const Member* FindMember(std::string_view name, Member::Kind kind, bool isStatic = false) const;

    // `object` is the address of an object of exactly this class.
    void Read(const Json& json, void* object, JsonReader& reader) const;
    void ReadField(std::string_view name, const Json& json, void* object, JsonReader& reader) const;
    void Write(const void* object, Json& json) const;

    /// Reads a field or property, the field first. `object` may be none for static members.
    Value Get(const Member& member, Described* object) const;
    void Set(const Member& member, Described* object, const Value& value) const;
    void Call(const Member& operation, Described* object, const Value& argument = {}) const;

    /// By full name; none when there is no such class.
    static const TypeInfo* Find(std::string_view fullName);
    /// By full or short name, as content may write it. An ambiguous short name counts as unknown.
    static const TypeInfo* FindAnywhere(std::string_view name);
    /// None when the class isn't registered, as of an interface or a number.
    static const TypeInfo* Find(const std::type_info& type);
    /// Throws when the class isn't registered.
    static const TypeInfo& Of(const std::type_info& type);
    static const TypeInfo& Of(const Described& object);
    template<class T>
    static const TypeInfo& Of()
    {
        static const TypeInfo& info = Of(typeid(T));
        return info;
    }

    using Describe = void (*)(TypeInfo&);
    /// Saves and content know a class by its name alone: a second class of that name ends the start.
    static bool Register(const std::type_info& type, std::string_view name, Describe describe, const char* source);
};

/// Calls an operation by name on every component or object given; what authored hooks and messages do.
void CallByName(Described& object, std::string_view operation, const Value& argument = {});

/// Makes a described class known under its name. Stands once, in the class's source file, outside of all named scopes.
#define REGISTER_TYPE(...)                                                                                             \
    [[maybe_unused]] static const bool REGISTERED_NAME(__COUNTER__) =                                                  \
        TypeInfo::Register(typeid(__VA_ARGS__), #__VA_ARGS__, &DescribeMembers<__VA_ARGS__>, __FILE__);
#define REGISTERED_NAME(number) REGISTERED_NAME_(number)
#define REGISTERED_NAME_(number) registeredType##number

template<class T>
void DescribeMembers(TypeInfo& info);

#include "engine/core/TypesDetail.h"
