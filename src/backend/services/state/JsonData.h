#pragma once

#include "engine/core/JsonValues.h"

/// A read-only view of one value of the game state. None when there is no such value; a JSON null is a value.
/// It shares the document that it came from, so copies are cheap and may go to other threads.
class JsonData
{
public:
    JsonData() = default;
    explicit JsonData(Json value) : _value(std::make_shared<const Json>(std::move(value))) {}

    /// Throws JsonError for a text that is no JSON.
    static JsonData Parse(std::string_view text);
    /// The same, but none for an empty text.
    static JsonData FromString(std::string_view text) { return text.empty() ? JsonData() : Parse(text); }

    explicit operator bool() const { return _value != nullptr; }
    bool IsArray() const { return _value && _value->is_array(); }
    bool IsObject() const { return _value && _value->is_object(); }

    /// None when the object has no such member. A key is also tried with a small first letter.
    JsonData operator[](std::string_view key) const;
    JsonData operator[](int index) const;
    int Size() const;

    std::vector<JsonData> ToList() const;
    /// In the order of the document.
    std::vector<std::pair<std::string, JsonData>> ToDict() const;

    /// The value as a T. Members fit by name, in any case; what T doesn't have is skipped.
    template<class T>
    T ToValue() const
    {
        return FromJson<T>(Tree());
    }

    /// A text without its quotes, anything else as JSON with indents; empty for none.
    std::string ToText() const;
    std::string ToJson() const { return Tree().dump(); }

private:
    const Json& Tree() const;
    JsonData Part(const Json& part) const;

    std::shared_ptr<const Json> _value;
};
