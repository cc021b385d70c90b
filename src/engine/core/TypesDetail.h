/*
 * Turns a C++ class into run-time data: DescribeMembers passes a MemberTable to the class's
 * NameMembers, and the table hands bases, fields and functions on to AddBase, AddField and
 * AddMember. Types are erased on the way: ValueTypeOf builds one table of function pointers per
 * value type, and Access becomes one plain function per member function. Bases are looked up while
 * a class is described, so they must be registered by then.
 */
#pragma once

// How described classes become tables, and how values of each C++ type are read from and written to JSON.
// Included by Types.h alone.

#include "engine/core/JsonValues.h"

// An entry stays null where T lacks the ability, such as `box` for a type that isn't Boxable, so
// check it before calling. The table is built on first use and keeps its address from then on.
template<class T>
const ValueType& ValueTypeOf()
{
    static const ValueType type = []
    {
        ValueType table{&typeid(T), nullptr, nullptr, nullptr, nullptr, nullptr, nullptr, nullptr};
        // A reference type records what it points to, a plain record itself: Ref<X> and
        // std::shared_ptr<X> both give X.
        if constexpr (std::is_pointer_v<T> || isRef<T> || isSharedPointer<T>)
            table.object = &typeid(std::remove_reference_t<decltype(*std::declval<T>())>);
        else if constexpr (PlainRecord<T>)
            table.object = &typeid(T);
        if constexpr (JsonReadable<T>)
            table.read = [](const Json& json, void* value, JsonReader& reader)
            { ReadJson(json, *static_cast<T*>(value), reader); };
        if constexpr (JsonReadable<T>)
            table.write = [](const void* value, Json& json) { WriteJson(*static_cast<const T*>(value), json); };
        if constexpr (std::is_copy_assignable_v<T>)
            table.copy = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
        if constexpr (Boxable<T>)
        {
            table.box = [](const void* value) { return Value(*static_cast<const T*>(value)); };
            // As throws TypeError on a mismatch before the assignment runs, so the target keeps
            // its old value.
            table.unbox = [](const Value& from, void* value) { *static_cast<T*>(value) = from.As<T>(); };
        }
        if constexpr (MayRefer<T>)
            table.follow = [](void* value, const ValueType::Follow& follow)
            { FollowReferences(*static_cast<T*>(value), follow); };
        return table;
    }();
    return type;
}

// The tables of the most common types are compiled once, in Types.cpp.
extern template const ValueType& ValueTypeOf<bool>();
extern template const ValueType& ValueTypeOf<int>();
extern template const ValueType& ValueTypeOf<std::int64_t>();
extern template const ValueType& ValueTypeOf<float>();
extern template const ValueType& ValueTypeOf<double>();
extern template const ValueType& ValueTypeOf<std::string>();
extern template const ValueType& ValueTypeOf<Sprite>();
extern template const ValueType& ValueTypeOf<Color>();
extern template const ValueType& ValueTypeOf<TimeSpan>();
extern template const ValueType& ValueTypeOf<DateTime>();
extern template const ValueType& ValueTypeOf<glm::vec2>();
extern template const ValueType& ValueTypeOf<glm::vec3>();
extern template const ValueType& ValueTypeOf<glm::ivec2>();
extern template const ValueType& ValueTypeOf<std::vector<int>>();
extern template const ValueType& ValueTypeOf<std::vector<float>>();
extern template const ValueType& ValueTypeOf<std::vector<std::string>>();

/// Splits a pointer to a member function into what it gives and takes.
template<class T>
struct FunctionParts;
// The extra void* keeps element 0 valid without parameters: (int) gives int, () gives void*, which
// means nothing when `count` is 0.
template<class Result, class Class, class... Parameters>
struct FunctionParts<Result (Class::*)(Parameters...)>
{
    using Returned = std::remove_cvref_t<Result>;
    using Argument = std::remove_cvref_t<std::tuple_element_t<0, std::tuple<Parameters..., void*>>>;
    static constexpr int count = sizeof...(Parameters);
    static constexpr bool isProperty = false;
};
template<class Result, class Class, class... Parameters>
struct FunctionParts<Result (Class::*)(Parameters...) const> : FunctionParts<Result (Class::*)(Parameters...)>
{
    // `int Count() const` is a property; the same without const, or giving void, is an operation.
    static constexpr bool isProperty = sizeof...(Parameters) == 0 && !std::is_void_v<Result>;
};
// Described merely fills the class slot here. A static function can't be const, so a result and no
// parameters are enough to make it a property.
template<class Result, class... Parameters>
struct FunctionParts<Result (*)(Parameters...)> : FunctionParts<Result (Described::*)(Parameters...)>
{
    static constexpr bool isProperty = sizeof...(Parameters) == 0 && !std::is_void_v<Result>;
};

void AddBase(TypeInfo& info, const TypeInfo& base, std::ptrdiff_t offset);
void AddField(TypeInfo& info, std::string_view name, const ValueType& type, std::ptrdiff_t offset);
void AddMember(TypeInfo& info, const Member& member);

/// What the DESCRIBE line of T tells its bases and members to.
template<class T>
struct MemberTable
{
    TypeInfo& info;

    // The cast to the base shifts the address to that part of T: a second base that lies 16 bytes
    // in gets offset 16. Bases are added in the order written.
    template<class... Bases>
    void AddBases()
    {
        (AddBase(info, TypeInfo::Of<Bases>(), Offset(static_cast<Bases*>(Whole()))), ...);
    }

    // An instance field needs just its offset. A static field gets an accessor that writes the
    // field's address to `data`, while functions go through Access, where `data` is a Value.
    template<auto pointer>
    void Add(const char* name)
    {
        using Pointer = decltype(pointer);
        if constexpr (std::is_member_object_pointer_v<Pointer>)
            AddField(info, name, ValueTypeOf<std::remove_cvref_t<decltype(Whole()->*pointer)>>(),
                     Offset(&(Whole()->*pointer)));
        else if constexpr (std::is_object_v<std::remove_pointer_t<Pointer>> && std::is_pointer_v<Pointer>)
            AddMember(info, {name, Member::Kind::Field, true, &ValueTypeOf<std::remove_cvref_t<decltype(*pointer)>>(),
                             [](void*, void* data) { *static_cast<const void**>(data) = pointer; }});
        else
        {
            using Parts = FunctionParts<Pointer>;
            static_assert(Parts::count <= 1, "A function called by name takes one argument at most");
            const ValueType* type = nullptr;
            if constexpr (Parts::isProperty)
                type = &ValueTypeOf<typename Parts::Returned>();
            else if constexpr (Parts::count == 1)
                type = &ValueTypeOf<typename Parts::Argument>();
            AddMember(info, {name, Parts::isProperty ? Member::Kind::Property : Member::Kind::Operation,
                             std::is_pointer_v<Pointer>, type, &Access<pointer>});
        }
    }

    /// `data` is the Value that takes a property or holds an operation's argument.
    template<auto function>
    static void Access([[maybe_unused]] void* owner, [[maybe_unused]] void* data)
    {
        using Parts = FunctionParts<decltype(function)>;
        // `owner` must already point to the T part, as a cast from void* shifts nothing;
        // Member::offset accounts for that in derived classes.
        const auto call = [owner](auto&&... argument) -> decltype(auto)
        {
            if constexpr (std::is_pointer_v<decltype(function)>)
                return void(owner), function(argument...);
            else
                return (static_cast<T*>(owner)->*function)(argument...);
        };
        // A wrong argument type throws in As before the function runs. The converted argument is a
        // temporary, so the function must not keep a reference to it. An operation's result is
        // dropped.
        if constexpr (Parts::isProperty)
            *static_cast<Value*>(data) = Value(call());
        else if constexpr (Parts::count == 1)
            call(static_cast<const Value*>(data)->As<typename Parts::Argument>());
        else
            call();
    }

    // Only addresses are compared; nothing lives here.
    alignas(T) static inline char place[sizeof(T)];
    static T* Whole() { return reinterpret_cast<T*>(place); }
    static std::ptrdiff_t Offset(const void* part) { return static_cast<const char*>(part) - place; }
};

template<class T>
void DescribeMembers(TypeInfo& info)
{
    static_assert(DescribedClass<T>, "The class has no DESCRIBE line");
    MemberTable<T> table{info};
    // The null pointer only carries the type. A T** doesn't convert to a pointer to a base
    // pointer, so an overload for a base can't match that way.
    NameMembers(static_cast<T**>(nullptr), table);

    // Both casts below are unchecked: the object must really be a T or, for a plain record, a
    // RecordCopy that holds one. `create` stays null for records, abstract classes and classes
    // without a default constructor.
    if constexpr (std::is_base_of_v<Described, T>)
    {
        info.address = [](Described* object) -> void* { return static_cast<T*>(object); };
        if constexpr (std::is_default_constructible_v<T> && !std::is_abstract_v<T>)
            info.create = []() -> std::unique_ptr<Described> { return std::unique_ptr<Described>(new T()); };
    }
    else
        info.address = [](Described* copy) { return static_cast<RecordCopy*>(copy)->record.get(); };
}
