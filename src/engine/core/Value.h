#pragma once

#include "engine/core/Color.h"
#include "engine/core/DateTime.h"
#include "engine/core/Described.h"
#include "engine/core/Ref.h"
#include "engine/core/Sprite.h"

#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <variant>
#include <vector>

struct TypeError : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

/// Any described object: a plain one that is kept alive, or a scene object, component or asset that may go.
class ObjectRef
{
public:
    ObjectRef() = default;
    ObjectRef(std::shared_ptr<Described> object) : _shared(std::move(object)) {}
    ObjectRef(Referable* object) : _referable(object) {}

    Described* Get() const { return _shared ? _shared.get() : _referable.Get(); }
    explicit operator bool() const { return Get() != nullptr; }

    /// The object as a T, which may be an interface; none when it is gone or something else.
    template<class T>
    T* As() const
    {
        return dynamic_cast<T*>(Get());
    }
    template<class T>
    std::shared_ptr<T> Share() const
    {
        return std::dynamic_pointer_cast<T>(_shared);
    }

    bool operator==(const ObjectRef& other) const { return Get() == other.Get(); }

private:
    std::shared_ptr<Described> _shared;
    Ref<Referable> _referable;
};

/// A plain struct that names its members: a price, a reward.
template<class T>
concept PlainRecord = DescribedClass<T> && !std::is_base_of_v<Described, T> && std::is_copy_constructible_v<T>;

/// The copy of a record that a Value holds. By name it has the record's class and members.
struct RecordCopy final : Described
{
    const std::type_info* type = nullptr;
    std::shared_ptr<void> record;
};

/// What a member holds, whatever its type. Reads are exact: a whole number is never read as a real one or a truth
/// value, and a wrong type throws TypeError.
class Value
{
public:
    using List = std::vector<Value>;

    // Not inline: every source would compile the variant's copying anew.
    Value();
    Value(const Value& other);
    Value(Value&& other) noexcept;
    Value& operator=(const Value& other);
    Value& operator=(Value&& other) noexcept;
    ~Value();

    template<class T>
    Value(const T& value);

    bool IsNone() const;
    template<class T>
    T As() const;

    /// The value as a player reads it. An object reads as its property `Text`; without one, and as a list, it is empty.
    std::string ToText() const;

    const ObjectRef* Object() const { return std::get_if<ObjectRef>(&_content); }
    const List* Items() const;
    /// Whole and real numbers alike, for formats and plurals.
    std::optional<double> Number() const;

    bool operator==(const Value& other) const;

private:
    using Content = std::variant<std::monostate, bool, std::int64_t, float, double, std::string, TimeSpan, DateTime,
                                 Color, Sprite, ObjectRef, std::shared_ptr<const List>>;

    template<class T>
    static Content Box(const T& value);
    static Content BoxRecord(const std::type_info& type, std::shared_ptr<void> record);
    const void* RecordOf(const std::type_info& type) const;
    [[noreturn]] static void FailToRead(const char* wanted);

    Content _content;
};

// ---------------------------------------------------------------------------------------------------------------

template<class T>
constexpr bool isSharedPointer = false;
template<class T>
constexpr bool isSharedPointer<std::shared_ptr<T>> = true;
template<class T>
constexpr bool isRef = false;
template<class T>
constexpr bool isRef<Ref<T>> = true;
template<class T>
constexpr bool isVector = false;
template<class T>
constexpr bool isVector<std::vector<T>> = true;

template<class T>
Value::Content Value::Box(const T& value)
{
    if constexpr (std::is_same_v<T, bool> || std::is_floating_point_v<T>)
        return value;
    else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>)
        return std::int64_t(value);
    else if constexpr (std::is_convertible_v<T, std::string>)
        return std::string(value);
    else if constexpr (isVector<T>)
        return std::make_shared<const List>(value.begin(), value.end());
    else if constexpr (isRef<T>)
        return value ? Content(ObjectRef(dynamic_cast<Referable*>(value.Get()))) : Content();
    else if constexpr (std::is_pointer_v<T>)
        return value ? Content(ObjectRef(const_cast<Referable*>(dynamic_cast<const Referable*>(value)))) : Content();
    else if constexpr (isSharedPointer<T>)
        return value ? Content(ObjectRef(std::dynamic_pointer_cast<Described>(value))) : Content();
    else if constexpr (PlainRecord<T>)
        return BoxRecord(typeid(T), std::make_shared<T>(value));
    else
        return value;
}

template<class T>
Value::Value(const T& value) : _content(Box(value))
{
}

template<class T>
T Value::As() const
{
    if constexpr (std::is_same_v<T, Value>)
        return *this;
    else if constexpr (std::is_floating_point_v<T>)
    {
        if (const auto* single = std::get_if<float>(&_content))
            return T(*single);
        if (const auto* real = std::get_if<double>(&_content))
            return T(*real);
        FailToRead("a real number");
    }
    else if constexpr (!std::is_same_v<T, bool> && (std::is_integral_v<T> || std::is_enum_v<T>))
    {
        if (const auto* whole = std::get_if<std::int64_t>(&_content))
            return T(*whole);
        FailToRead("a whole number");
    }
    else if constexpr (isRef<T> || std::is_pointer_v<T> || isSharedPointer<T>)
    {
        if (IsNone())
            return nullptr;
        const ObjectRef* object = Object();
        if constexpr (isSharedPointer<T>)
        {
            if (auto found = object ? object->Share<typename T::element_type>() : nullptr)
                return found;
        }
        else if constexpr (isRef<T>)
        {
            if (auto* found = object ? object->As<std::remove_reference_t<decltype(*T())>>() : nullptr)
                return found;
        }
        else if (auto* found = object ? object->As<std::remove_pointer_t<T>>() : nullptr)
            return found;
        FailToRead("an object of another type");
    }
    else if constexpr (isVector<T>)
    {
        if (IsNone())
            return {};
        const List* items = Items();
        if (!items)
            FailToRead("a list");
        T list;
        for (const Value& item : *items)
            list.push_back(item.As<typename T::value_type>());
        return list;
    }
    else if constexpr (PlainRecord<T>)
        return *static_cast<const T*>(RecordOf(typeid(T)));
    else
    {
        if (const T* content = std::get_if<T>(&_content))
            return *content;
        if constexpr (std::is_same_v<T, std::string> || std::is_same_v<T, Sprite> || std::is_same_v<T, ObjectRef>)
            if (IsNone())
                return {};
        FailToRead("a value of another type");
    }
}
