#pragma once

// How described classes become tables, and how values of each C++ type are read from and written to JSON.
// Included by Types.h alone.

#include "engine/core/JsonValues.h"

#include <boost/describe/bases.hpp>
#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>

template<class T>
const ValueType& ValueTypeOf()
{
    static const ValueType type = []
    {
        ValueType table{&typeid(T), nullptr, nullptr, nullptr, nullptr, nullptr, nullptr, nullptr};
        if constexpr (std::is_pointer_v<T> || isRef<T> || isSharedPointer<T>)
            table.object = &typeid(std::remove_reference_t<decltype(*std::declval<T>())>);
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
            table.unbox = [](const Value& from, void* value) { *static_cast<T*>(value) = from.As<T>(); };
        }
        if constexpr (MayRefer<T>)
            table.follow = [](void* value, const ValueType::Follow& follow)
            { FollowReferences(*static_cast<T*>(value), follow); };
        return table;
    }();
    return type;
}

/// Splits a pointer to a member function into what it gives and takes.
template<class T>
struct FunctionParts;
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
    static constexpr bool isProperty = sizeof...(Parameters) == 0 && !std::is_void_v<Result>;
};
template<class Result, class... Parameters>
struct FunctionParts<Result (*)(Parameters...)> : FunctionParts<Result (Described::*)(Parameters...)>
{
    static constexpr bool isProperty = sizeof...(Parameters) == 0 && !std::is_void_v<Result>;
};

template<class T, class Descriptor>
Member DescribeFunction(bool isStatic)
{
    using Parts = FunctionParts<std::remove_const_t<decltype(Descriptor::pointer)>>;
    static_assert(Parts::count <= 1, "A function called by name takes one argument at most");
    auto call = [](void* owner, auto&&... argument) -> decltype(auto)
    {
        if constexpr (std::is_member_function_pointer_v<std::remove_const_t<decltype(Descriptor::pointer)>>)
            return (static_cast<T*>(owner)->*Descriptor::pointer)(argument...);
        else
            return Descriptor::pointer(argument...);
    };
    Member member{Descriptor::name, Member::Kind::Operation, isStatic, nullptr, nullptr};
    if constexpr (Parts::isProperty)
    {
        member.kind = Member::Kind::Property;
        member.type = &ValueTypeOf<typename Parts::Returned>();
        member.access = [](void* owner, void* data) { *static_cast<Value*>(data) = Value(decltype(call)()(owner)); };
    }
    else if constexpr (Parts::count == 1)
    {
        member.type = &ValueTypeOf<typename Parts::Argument>();
        member.access = [](void* owner, void* data)
        { decltype(call)()(owner, static_cast<const Value*>(data)->As<typename Parts::Argument>()); };
    }
    else
        member.access = [](void* owner, void*) { decltype(call)()(owner); };
    return member;
}

template<class T, class Descriptor>
Member DescribeField(bool isStatic)
{
    auto address = [](void* owner, void* data)
    {
        if constexpr (std::is_member_object_pointer_v<std::remove_const_t<decltype(Descriptor::pointer)>>)
            *static_cast<const void**>(data) = &(static_cast<T*>(owner)->*Descriptor::pointer);
        else
            *static_cast<const void**>(data) = Descriptor::pointer;
    };
    using Held = std::remove_cvref_t<decltype(
        []
        {
            if constexpr (std::is_member_object_pointer_v<std::remove_const_t<decltype(Descriptor::pointer)>>)
                return std::type_identity<std::remove_reference_t<decltype(std::declval<T&>().*Descriptor::pointer)>>();
            else
                return std::type_identity<std::remove_reference_t<decltype(*Descriptor::pointer)>>();
        }())>::type;
    return {Descriptor::name, Member::Kind::Field, isStatic, &ValueTypeOf<std::remove_const_t<Held>>(), address};
}

void AddBase(TypeInfo& info, const TypeInfo& base, std::ptrdiff_t offset);
void AddMember(TypeInfo& info, const Member& member);

template<class T>
void DescribeMembers(TypeInfo& info)
{
    using namespace boost::describe;
    static_assert(has_describe_members<T>::value, "The class has no DESCRIBE line");

    boost::mp11::mp_for_each<describe_bases<T, mod_any_access>>(
        [&](auto base)
        {
            using Base = typename decltype(base)::type;
            alignas(T) static char place[sizeof(T)]; // only addresses are compared; nothing lives here
            auto* whole = reinterpret_cast<T*>(place);
            AddBase(info, TypeInfo::Of<Base>(),
                    reinterpret_cast<char*>(static_cast<Base*>(whole)) - reinterpret_cast<char*>(whole));
        });
    boost::mp11::mp_for_each<describe_members<T, mod_any_access>>(
        [&](auto d) { AddMember(info, DescribeField<T, decltype(d)>(false)); });
    boost::mp11::mp_for_each<describe_members<T, mod_any_access | mod_static>>(
        [&](auto d) { AddMember(info, DescribeField<T, decltype(d)>(true)); });
    boost::mp11::mp_for_each<describe_members<T, mod_any_access | mod_function>>(
        [&](auto d) { AddMember(info, DescribeFunction<T, decltype(d)>(false)); });
    boost::mp11::mp_for_each<describe_members<T, mod_any_access | mod_function | mod_static>>(
        [&](auto d) { AddMember(info, DescribeFunction<T, decltype(d)>(true)); });

    if constexpr (std::is_base_of_v<Described, T>)
    {
        info.address = [](Described* object) -> void* { return static_cast<T*>(object); };
        if constexpr (std::is_default_constructible_v<T> && !std::is_abstract_v<T>)
            info.create = []() -> std::unique_ptr<Described> { return std::make_unique<T>(); };
    }
}
