#include "engine/core/Value.h"

#include <fmt/format.h>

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
            else if constexpr (std::is_same_v<T, DateTime>)
                return content.ToText();
            else
                return {};
        },
        _content);
}

bool Value::operator==(const Value& other) const
{
    if (const List* mine = Items(), *theirs = other.Items(); mine && theirs)
        return *mine == *theirs;
    return _content == other._content;
}

void Value::FailToRead(const char* wanted)
{
    throw TypeError(fmt::format("The value can't be read as {}", wanted));
}
