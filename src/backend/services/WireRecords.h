/*
 * Turns described records into JSON and back, choosing at compile time how each type is handled.
 * ForEachMember hands a record's members with their names to a visitor: Unmarshaller's visitor
 * fills the members whose names turn up in the input, while Write's visitor passes them to
 * WriteMember, which decides whether a member is sent. Both directions call themselves again for
 * nested records, lists and optionals, so a new record needs only its DESCRIBE line.
 */
#pragma once

#include "backend/sdk/transform/CollectionUnmarshallers.h"
#include "backend/sdk/transform/JsonWriter.h"
#include "backend/sdk/util/text/ConstantClass.h"
#include "engine/core/Described.h"

/// Requests and answers are described records whose members are named as on the wire. This reads and writes them.
namespace WireRecords
{
template<class T>
constexpr bool isOptional = false;
template<class T>
constexpr bool isOptional<std::optional<T>> = true;

// Holds for a class that names itself as the argument of its ConstantClass base, as LoginTypeId
// does. Such a value travels as plain text.
template<class T>
concept Constant = std::derived_from<T, Morvo::ConstantClass<T>>;

template<class Record, class Visit>
struct MemberWalk
{
    Record& record;
    Visit visit;

    // Does nothing, so members inherited from a base are neither read nor written here.
    template<class...>
    void AddBases()
    {
    }
    template<auto member>
    void Add(std::string_view name)
    {
        visit(name, record.*member);
    }
};

template<class Record, class Visit>
void ForEachMember(Record& record, Visit visit)
{
    MemberWalk<Record, Visit> walk{record, visit};
    // The null pointer carries only a type to select the overload by. Dropping const lets reading
    // and writing find the same one, while the walk still sees a const record's members as const.
    NameMembers(static_cast<std::remove_const_t<Record>**>(nullptr), walk);
}

/// Members that this version doesn't know are passed over.
template<class T>
struct Unmarshaller
{
    static T Unmarshall(Morvo::JsonUnmarshallerContext& context)
    {
        // The optional comes first because null is a value only for it: the null is consumed and
        // gives an empty optional, and anything else is read as the inner type.
        if constexpr (isOptional<T>)
        {
            if (!context.Peek(Morvo::JsonToken::Null))
                return Unmarshaller<typename T::value_type>::Unmarshall(context);
            context.Read();
            return {};
        }
        else if constexpr (DescribedClass<T>)
            return ReadRecord(context);
        else if constexpr (Constant<T>)
            return T::FindValue(Unmarshaller<std::string>::Unmarshall(context));
        else if constexpr (std::is_arithmetic_v<T> || std::is_same_v<T, std::string>)
            return Morvo::SimpleTypeUnmarshaller<T>::Unmarshall(context);
        else
            return Morvo::ListUnmarshaller<Unmarshaller<typename T::value_type>>::Unmarshall(context);
    }

private:
    static T ReadRecord(Morvo::JsonUnmarshallerContext& context)
    {
        T record;
        if (!context.ReadStart(Morvo::JsonToken::ObjectStart))
            return record;
        // The depth is taken once the object has been entered, and both the loop and the test of
        // names are tied to it, since a member may hold records of its own.
        for (const int depth = context.CurrentDepth(); context.ReadAtDepth(depth);)
            ForEachMember(record,
                          [&]<class Member>(std::string_view name, Member& member)
                          {
                              if (context.TestExpression(name, depth))
                                  member = Unmarshaller<Member>::Unmarshall(context);
                          });
        return record;
    }
};

// Declared ahead because WriteMember and Write call each other.
template<class T>
void Write(Morvo::JsonWriter& writer, const T& value);

/// A member that holds nothing isn't sent.
template<class T>
void WriteMember(Morvo::JsonWriter& writer, std::string_view name, const T& member)
{
    // Empty optionals and empty lists are left out, but an empty plain string is still sent. A
    // member that is neither optional nor a string must have empty(), so a plain number or bool
    // has to be wrapped in std::optional to compile.
    if constexpr (isOptional<T>)
    {
        if (!member)
            return;
        writer.WritePropertyName(name);
        Write(writer, *member);
    }
    else if (std::is_same_v<T, std::string> || !member.empty())
    {
        writer.WritePropertyName(name);
        Write(writer, member);
    }
}

template<class T>
void Write(Morvo::JsonWriter& writer, const T& value)
{
    if constexpr (Constant<T>)
        writer.Write(value.ToString());
    else if constexpr (std::is_arithmetic_v<T> || std::is_same_v<T, std::string>)
        writer.Write(value);
    else if constexpr (DescribedClass<T>)
    {
        writer.WriteObjectStart();
        ForEachMember(value, [&](std::string_view name, const auto& member) { WriteMember(writer, name, member); });
        writer.WriteObjectEnd();
    }
    else if constexpr (requires { value.begin()->second; })
    {
        writer.WriteObjectStart();
        for (const auto& [name, member] : value)
            WriteMember(writer, name, member);
        writer.WriteObjectEnd();
    }
    else
    {
        writer.WriteArrayStart();
        for (const auto& item : value)
            Write(writer, item);
        writer.WriteArrayEnd();
    }
}
}
