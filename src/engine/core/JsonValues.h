/*
 * Picks at compile time, from the type of a value, how it goes to and from JSON. ReadJson and
 * WriteJson call themselves for what lies in lists, maps, optionals and shared pointers, and pass
 * described classes on to functions that know them by their type_info. One reader goes down
 * through all these calls: its rules decide what is forgiven, and its places tell where a failure
 * happened. The concepts tell other templates which types can be read, boxed or searched for
 * references, and FollowReferences walks through values in a similar way to redirect the
 * references in a copy.
 */
#pragma once

// Reads and writes JSON for every type that a described member may have.

#include "engine/core/Described.h"
#include "engine/core/JsonReader.h"
#include "engine/core/NumberText.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Value.h"

#include <boost/describe/enum_from_string.hpp>
#include <boost/describe/enum_to_string.hpp>
#include <fmt/format.h>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <map>
#include <nlohmann/json.hpp>
#include <optional>
#include <set>
#include <unordered_map>

template<class T>
void ReadJson(const Json& json, T& value, JsonReader& reader);
template<class T>
void WriteJson(const T& value, Json& json);

/// A value under the rules of game state and saves. Throws JsonError when it doesn't fit.
template<class T>
T FromJson(const Json& json, JsonReader::Rules rules = JsonReader::Rules::Model, std::string source = {})
{
    // This reader ends with the call, and the oddities noted in it are lost. Who wants them makes
    // a reader and calls ReadJson.
    JsonReader reader(rules, std::move(source));
    T value{};
    ReadJson(json, value, reader);
    return value;
}

template<class T>
Json ToJson(const T& value)
{
    // Starts as null and stays so if nothing is written into it.
    Json json;
    WriteJson(value, json);
    return json;
}

// ---------------------------------------------------------------------------------------------------------------

template<class T>
constexpr bool isMap = false;
template<class K, class V>
constexpr bool isMap<OrderedMap<K, V>> = true;
template<class K, class V, class C>
constexpr bool isMap<std::map<K, V, C>> = true;
// Only maps with the default hash fit here, while a std::map fits with any order. A class derived
// from a map fits neither.
template<class K, class V>
constexpr bool isMap<std::unordered_map<K, V>> = true;
template<class T>
constexpr bool isSet = false;
template<class T, class C>
constexpr bool isSet<std::set<T, C>> = true;
template<class T>
constexpr bool isOptional = false;
template<class T>
constexpr bool isOptional<std::optional<T>> = true;

/// A type with a form of its own: it has members Read(json, reader) and Write(json).
template<class T>
concept ReadsItself = requires(T value, const Json& in, Json& out, JsonReader& reader)
{
    value.Read(in, reader);
    value.Write(out);
};

// Containers are judged by what they hold: a vector of optional ints comes down to int and passes.
// The keys of a map and the target of a shared pointer are not looked at, so an unfit one only
// shows when ReadJson is compiled for it.
template<class T>
constexpr bool IsJsonReadable()
{
    if constexpr (isVector<T> || isSet<T>)
        return IsJsonReadable<typename T::value_type>();
    else if constexpr (isOptional<T>)
        return IsJsonReadable<typename T::value_type>();
    else if constexpr (isMap<T>)
        return IsJsonReadable<typename T::value_type::second_type>();
    else
        return ReadsItself<T> || std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_same_v<T, std::string> ||
               isRef<T> || isSharedPointer<T> || std::is_same_v<T, Json> || std::is_same_v<T, glm::vec2> ||
               std::is_same_v<T, glm::vec3> || std::is_same_v<T, glm::ivec2> || std::is_same_v<T, glm::ivec3> ||
               std::is_same_v<T, TimeSpan> || std::is_same_v<T, DateTime> || std::is_same_v<T, Color> ||
               std::is_same_v<T, Sprite> || (DescribedClass<T> && std::is_default_constructible_v<T>);
}
template<class T>
concept JsonReadable = IsJsonReadable<T>();

// Other than for reading, a shared pointer passes only when it points to a Described, and raw
// pointers pass too. A vector is judged by its items.
template<class T>
constexpr bool IsBoxable()
{
    if constexpr (isVector<T>)
        return IsBoxable<typename T::value_type>();
    else if constexpr (isSharedPointer<T>)
        return std::is_base_of_v<Described, typename T::element_type>;
    else
        return std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_same_v<T, std::string> || isRef<T> ||
               std::is_pointer_v<T> || std::is_same_v<T, TimeSpan> || std::is_same_v<T, DateTime> ||
               std::is_same_v<T, Color> || std::is_same_v<T, Sprite> || std::is_same_v<T, Value> ||
               std::is_same_v<T, ObjectRef> || PlainRecord<T>;
}
template<class T>
concept Boxable = IsBoxable<T>();

const TypeInfo* FindDescribed(const std::type_info& type);
void FollowDescribed(const TypeInfo* type, void* object, const std::function<Referable*(Referable*)>& follow);

/// A class that holds references of its own says how they follow a copy, with a member FollowReferences(follow).
template<class T, class Follow>
void FollowReferences(T& value, const Follow& follow)
{
    // A class's own way comes first, even when the class is also a reference, a container or
    // described.
    if constexpr (requires { value.FollowReferences(follow); })
        value.FollowReferences(follow);
    else if constexpr (isRef<T>)
    {
        using Target = std::remove_reference_t<decltype(*value)>;
        // An empty reference, or one to something that isn't Referable, stays as it is. Otherwise
        // it takes what `follow` returns, and becomes null when that is of another type than the
        // reference wants.
        if (auto* referable = dynamic_cast<Referable*>(value.Get()))
            value = dynamic_cast<Target*>(follow(referable));
    }
    else if constexpr (isVector<T>)
        for (auto& item : value)
            FollowReferences(item, follow);
    else if constexpr (isMap<T>)
        for (auto& [key, item] : value)
            FollowReferences(item, follow);
    else if constexpr (DescribedClass<T>)
    {
        // Looked up once for each T and then kept, as this runs for every such value in a copy.
        static const TypeInfo* const type = FindDescribed(typeid(T));
        FollowDescribed(type, &value, follow);
    }
}

// Tells at compile time whether FollowReferences has anything to do for a type, so its cases must
// agree with the ones there. A described class counts even if none of its members is a reference,
// since its table is only known at run time.
template<class T>
constexpr bool MayReferIn()
{
    if constexpr (isVector<T>)
        return MayReferIn<typename T::value_type>();
    else if constexpr (isMap<T>)
        return MayReferIn<typename T::value_type::second_type>();
    else
        return isRef<T> || (std::is_class_v<T> && DescribedClass<T>) ||
               requires(T value, std::function<Referable*(Referable*)> follow)
        {
            value.FollowReferences(follow);
        };
}
template<class T>
concept MayRefer = MayReferIn<T>();

// Members of a described class through its table, so that no code is made per class. See Types.cpp.
void ReadDescribed(const std::type_info& type, const Json& json, void* object, JsonReader& reader);
void WriteDescribed(const std::type_info& type, const void* object, Json& json);
/// An object that keeps its concrete type ("$type" beside its members).
std::shared_ptr<Described> ReadObject(const std::type_info& wanted, const Json& json, JsonReader& reader);
void WriteObject(const Described& object, Json& json);
// `fits` is a plain function pointer, so a lambda given here can't capture anything.
Described* ReadReference(const Json& json, JsonReader& reader, bool (*fits)(const Described&));
Color ReadColor(const Json& json, JsonReader& reader);
std::string ColorText(const Color& color);

// Takes a number only if T can hold it, so nothing is cut off or wrapped: 300 fails for an 8-bit
// T.
template<class T>
void ReadWhole(const Json& json, T& value, JsonReader& reader)
{
    if (json.is_number_integer())
    {
        const auto number = json.get<std::int64_t>();
        // An unsigned number beyond the signed range turns negative in `number`:
        // 18446744073709551615 becomes -1, which would fit an int. The second test looks at it
        // unsigned and refuses it.
        if (std::in_range<T>(number) && (!json.is_number_unsigned() || std::in_range<T>(json.get<std::uint64_t>())))
        {
            value = T(number);
            return;
        }
    }
    else if (reader.rules != JsonReader::Rules::Content && json.is_number_float())
        if (const double real = json.get<double>(); real == double(std::int64_t(real)) && std::abs(real) < 1e15)
            return ReadWhole(Json(std::int64_t(real)), value, reader);
    // Outside Content a real number without a fraction has been taken by now, 3.0 as 3. Here end
    // 3.5, whole numbers out of range, and everything that is no number.
    reader.Fail(fmt::format("{} is no whole number that fits here", json.dump()));
}

// Takes a name or a number. The name must match exactly, under all rules.
template<class T>
void ReadEnum(const Json& json, T& value, JsonReader& reader)
{
    if constexpr (boost::describe::has_describe_enumerators<T>::value)
        if (json.is_string())
        {
            const auto& name = json.get_ref<const std::string&>();
            if (boost::describe::enum_from_string(name.c_str(), value))
                return;
            // The message lists every name there is, so that a misspelt one can be put right from
            // it.
            std::string names;
            boost::mp11::mp_for_each<boost::describe::describe_enumerators<T>>(
                [&](const auto& known) { names += fmt::format(" {}", known.name); });
            reader.Fail(fmt::format("there is no value named {}; there are:{}", name, names));
        }
    // Comes here for numbers, and for enums whose names aren't described. The number must fit the
    // underlying type but needs no enumerator, so values that WriteJson wrote as numbers come
    // back.
    std::underlying_type_t<T> number{};
    ReadWhole(json, number, reader);
    value = T(number);
}

// JSON has only texts as keys, so other keys are made from the text. An enum must have described
// names for this: its text goes through ReadEnum, which takes no digits in a string.
template<class Key>
Key ReadKey(const std::string& text, JsonReader& reader)
{
    if constexpr (std::is_same_v<Key, std::string>)
        return text;
    else if constexpr (std::is_enum_v<Key>)
    {
        Key key{};
        ReadEnum(Json(text), key, reader);
        return key;
    }
    else
    {
        if (const auto key = ParseNumber<Key>(text))
            return *key;
        reader.Fail(fmt::format("the key {} is no number", text));
    }
}

template<class Vector>
void ReadVector(const Json& json, Vector& value, JsonReader& reader)
{
    // The length must match exactly: [1, 2] is refused for a vec3 and not filled up.
    if (!json.is_array() || json.size() != std::size_t(Vector::length()))
        reader.Fail(fmt::format("{} numbers are wanted here", Vector::length()));
    for (int i = 0; i < Vector::length(); ++i)
        ReadJson(json[std::size_t(i)], value[i], reader);
}

// Overwrites `value`, and throws through the reader when the JSON doesn't fit. It may then be half
// read: a list holds the items before the bad one.
template<class T>
void ReadJson(const Json& json, T& value, JsonReader& reader)
{
    // The order of the branches counts. A type's own Read goes before all else, and bool must come
    // before the integral types, because std::in_range in ReadWhole doesn't accept it.
    if constexpr (ReadsItself<T>)
        value.Read(json, reader);
    else if constexpr (std::is_same_v<T, Json>)
        value = json;
    else if constexpr (std::is_same_v<T, bool>)
        json.is_boolean() ? void(value = json.get<bool>()) : reader.Fail("true or false is wanted here");
    else if constexpr (std::is_integral_v<T>)
        ReadWhole(json, value, reader);
    else if constexpr (std::is_floating_point_v<T>)
        json.is_number() ? void(value = json.get<T>()) : reader.Fail("a number is wanted here");
    else if constexpr (std::is_enum_v<T>)
        ReadEnum(json, value, reader);
    else if constexpr (std::is_same_v<T, std::string>)
    {
        // How much is forgiven depends on the rules: null is an empty text outside Content, and a
        // number becomes its text under Model alone, 12 as "12".
        if (json.is_null() && reader.rules != JsonReader::Rules::Content)
            value.clear();
        else if (json.is_string())
            value = json.get_ref<const std::string&>();
        else if (json.is_number() && reader.rules == JsonReader::Rules::Model)
            value = json.dump();
        else
            reader.Fail("a text is wanted here");
    }
    else if constexpr (std::is_same_v<T, Sprite>)
        ReadJson(json, value.name, reader);
    else if constexpr (std::is_same_v<T, Color>)
        value = ReadColor(json, reader);
    else if constexpr (std::is_same_v<T, TimeSpan> || std::is_same_v<T, DateTime>)
        ReadJson(json, value.ticks, reader);
    else if constexpr (std::is_same_v<T, glm::vec2> || std::is_same_v<T, glm::vec3> || std::is_same_v<T, glm::ivec2> ||
                       std::is_same_v<T, glm::ivec3>)
        ReadVector(json, value, reader);
    else if constexpr (isRef<T>)
    {
        using Target = std::remove_reference_t<decltype(*value)>;
        // Captures nothing, so that it converts to the function pointer ReadReference asks for.
        const auto fits = [](const Described& object) { return dynamic_cast<const Target*>(&object) != nullptr; };
        value = dynamic_cast<Target*>(ReadReference(json, reader, fits));
    }
    else if constexpr (isSharedPointer<T>)
    {
        // For a Described target this is the only way to an empty pointer, as the branch below
        // fails when it gets none.
        if (json.is_null())
            value = nullptr;
        else if constexpr (std::is_base_of_v<Described, typename T::element_type>)
        {
            // The JSON decides the concrete class, the member only the base that it must have. The
            // cast gives null when the two don't go together.
            value = std::dynamic_pointer_cast<typename T::element_type>(
                ReadObject(typeid(typename T::element_type), json, reader));
            if (!value)
                reader.Fail("the record is of another type");
        }
        else
        {
            value = std::make_shared<typename T::element_type>();
            ReadJson(json, *value, reader);
        }
    }
    else if constexpr (isOptional<T>)
    {
        // Whatever was there goes first, so an old value never shines through under the new one.
        value.reset();
        if (!json.is_null())
            ReadJson(json, value.emplace(), reader);
    }
    else if constexpr (isVector<T> || isSet<T>)
    {
        // Cleared before the test for null, so null means an empty list under all rules. The same
        // holds for maps below.
        value.clear();
        if (json.is_null())
            return;
        if (!json.is_array())
            reader.Fail("a list is wanted here");
        for (std::size_t i = 0; i < json.size(); ++i)
        {
            // Place keeps only a view of the name, so the text needs a variable of its own that is
            // declared before `at` and outlives it.
            const std::string place = std::to_string(i);
            JsonReader::Place at(reader, place);
            typename T::value_type item{};
            ReadJson(json[i], item, reader);
            // Null records are dropped outside Content, and the items after them move up: [a,
            // null, b] gives two items. Places still count as the JSON does.
            if constexpr (isSharedPointer<typename T::value_type>)
                if (!item && reader.rules != JsonReader::Rules::Content)
                    continue; // nobody who goes through a list expects it
            // Serves both kinds: a vector appends, while a set takes the end as a mere hint and
            // drops an item it already has.
            value.insert(value.end(), std::move(item));
        }
    }
    else if constexpr (isMap<T>)
    {
        value.clear();
        if (json.is_null())
            return;
        if (!json.is_object())
            reader.Fail("names with values are wanted here");
        for (const auto& [name, item] : json.items())
        {
            JsonReader::Place at(reader, name);
            using Key = std::remove_const_t<typename T::value_type::first_type>;
            // The entry is made first and the item read straight into it.
            ReadJson(item, value[ReadKey<Key>(name, reader)], reader);
        }
    }
    else
        ReadDescribed(typeid(T), json, &value, reader);
}

// The counterpart of ReadJson: a type needs its branch in both, and in a form that the other
// accepts.
template<class T>
void WriteJson(const T& value, Json& json)
{
    if constexpr (ReadsItself<T>)
        value.Write(json);
    else if constexpr (std::is_same_v<T, Json> || std::is_arithmetic_v<T> || std::is_same_v<T, std::string>)
        json = value;
    else if constexpr (std::is_enum_v<T>)
    {
        // The number is written first and replaced if the value has a name, so a value without one
        // isn't lost.
        json = std::underlying_type_t<T>(value);
        if constexpr (boost::describe::has_describe_enumerators<T>::value)
            if (const char* name = boost::describe::enum_to_string(value, nullptr))
                json = name;
    }
    else if constexpr (std::is_same_v<T, Sprite>)
        json = value.name;
    else if constexpr (std::is_same_v<T, Color>)
        json = ColorText(value);
    else if constexpr (std::is_same_v<T, TimeSpan> || std::is_same_v<T, DateTime>)
        json = value.ticks;
    else if constexpr (std::is_same_v<T, glm::vec2> || std::is_same_v<T, glm::vec3> || std::is_same_v<T, glm::ivec2> ||
                       std::is_same_v<T, glm::ivec3>)
    {
        json = Json::array();
        for (int i = 0; i < T::length(); ++i)
            json.push_back(value[i]);
    }
    else if constexpr (isRef<T>)
        json = nullptr; // what lives in a scene is not data
    else if constexpr (isSharedPointer<T>)
    {
        // The target is written in place with no mark of sharing: two pointers to one object come
        // back as two objects.
        if (!value)
            json = nullptr;
        else if constexpr (std::is_base_of_v<Described, typename T::element_type>)
            WriteObject(*value, json);
        else
            WriteJson(*value, json);
    }
    else if constexpr (isOptional<T>)
        value ? WriteJson(*value, json) : void(json = nullptr);
    else if constexpr (isVector<T> || isSet<T>)
    {
        // Set before the loop, so that an empty list is written as [] and not as null.
        json = Json::array();
        // The items of a vector<bool> are proxies and not bools; the cast gives WriteJson the real
        // type to choose by.
        for (const auto& item : value)
            WriteJson(static_cast<const typename T::value_type&>(item), json.emplace_back());
    }
    else if constexpr (isMap<T>)
    {
        json = Json::object();
        for (const auto& [key, item] : value)
        {
            using Key = std::remove_cvref_t<decltype(key)>;
            // Keys must become text that ReadKey understands. An enum key without a name throws
            // here, because ToJson then gives a number and get wants a string.
            if constexpr (std::is_same_v<Key, std::string>)
                WriteJson(item, json[key]);
            else if constexpr (std::is_enum_v<Key>)
                WriteJson(item, json[ToJson(key).template get<std::string>()]);
            else
                WriteJson(item, json[std::to_string(key)]);
        }
    }
    else
        WriteDescribed(typeid(T), &value, json);
}
