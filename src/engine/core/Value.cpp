/*
 * Implements the parts of Value that don't depend on a caller's type: tests, text, comparison and
 * the wrapping of plain records. Records travel as objects, packed into a RecordCopy by BoxRecord
 * and unpacked by RecordOf, so the variant needs no case for each record type. Failed reads end in
 * FailToRead.
 */
#include "engine/core/Value.h"

#include "engine/core/Types.h"

#include <fmt/format.h>

Value::Value() = default;
Value::Value(const Value&) = default;
Value::Value(Value&&) noexcept = default;
Value& Value::operator=(const Value&) = default;
Value& Value::operator=(Value&&) noexcept = default;
Value::~Value() = default;

namespace
{
// Only a property that isn't static counts, not a field named Text. Its value goes through ToText
// again, so it may be a number or another object. An unregistered class throws.
std::string TextOfObject(Described* object)
{
    const TypeInfo* type = object ? &TypeInfo::Of(*object) : nullptr;
    const Member* text = type ? type->FindMember("Text", Member::Kind::Property) : nullptr;
    return text ? type->Get(*text, object).ToText() : std::string();
}
}

// A value can become none without being changed, when the object it refers to goes. An empty
// string or list is not none.
bool Value::IsNone() const
{
    const ObjectRef* object = Object();
    return _content.index() == 0 || (object && !*object);
}

const Value::List* Value::Items() const
{
    const auto* list = std::get_if<std::shared_ptr<const List>>(&_content);
    return list ? list->get() : nullptr;
}

// A truth value gives nothing. Whole numbers beyond 2^53 may be rounded.
std::optional<double> Value::Number() const
{
    if (const auto* whole = std::get_if<std::int64_t>(&_content))
        return double(*whole);
    if (const auto* single = std::get_if<float>(&_content))
        return *single;
    if (const auto* real = std::get_if<double>(&_content))
        return *real;
    return {};
}

std::string Value::ToText() const
{
    return std::visit(
        [](const auto& content) -> std::string
        {
            using T = std::decay_t<decltype(content)>;
            // Seven and fifteen digits hide binary rounding: 0.1f reads "0.1", not "0.100000001".
            if constexpr (std::is_same_v<T, std::string>)
                return content;
            else if constexpr (std::is_same_v<T, float>)
                return fmt::format("{:.7g}", content);
            else if constexpr (std::is_same_v<T, double>)
                return fmt::format("{:.15g}", content);
            else if constexpr (std::is_same_v<T, bool>)
                return content ? "True" : "False";
            else if constexpr (std::is_same_v<T, std::int64_t>)
                return std::to_string(content);
            else if constexpr (std::is_same_v<T, Sprite>)
                return content.name;
            else if constexpr (std::is_same_v<T, DateTime> || std::is_same_v<T, TimeSpan>)
                return content.ToText();
            else if constexpr (std::is_same_v<T, ObjectRef>)
                return TextOfObject(content.Get());
            else
                return {};
        },
        _content);
}

bool Value::operator==(const Value& other) const
{
    // The variant would compare lists by pointer, so their items are compared instead. Otherwise
    // the kinds must match: whole 1 and real 1.0 differ, and so do two separately boxed copies of
    // equal records, as objects compare by address.
    if (const List* mine = Items(), *theirs = other.Items(); mine && theirs)
        return *mine == *theirs;
    return _content == other._content;
}

Value::Content Value::BoxRecord(const std::type_info& type, std::shared_ptr<void> record)
{
    auto copy = std::make_shared<RecordCopy>();
    copy->type = &type;
    copy->record = std::move(record);
    return ObjectRef(std::move(copy));
}

// The type must match exactly; a base class won't do. An empty value throws too, whereas As reads
// it as null for pointers and as an empty list for vectors.
const void* Value::RecordOf(const std::type_info& type) const
{
    const auto* copy = Object() ? Object()->As<RecordCopy>() : nullptr;
    if (!copy || *copy->type != type)
        FailToRead("a record of another type");
    return copy->record.get();
}

void Value::FailToRead(const char* wanted)
{
    throw TypeError(fmt::format("The value can't be read as {}", wanted));
}
