#pragma once

#include "engine/core/JsonValues.h"

template<class Element>
class JsonEnumerable;

/// A read-only view of one value of the game state. None when there is no such value; a JSON null is a value.
/// It shares the document that it came from, so copies are cheap and may go to other threads.
class JsonData
{
public:
    using Member = std::pair<std::string, JsonData>;

    JsonData() = default;
    explicit JsonData(Json value) : _value(std::make_shared<const Json>(std::move(value))) {}

    /// Throws JsonError for a text that is no JSON.
    static JsonData Parse(std::string_view text);
    /// The same, but none for an empty text.
    static JsonData FromString(std::string_view text) { return text.empty() ? JsonData() : Parse(text); }

    explicit operator bool() const { return _value != nullptr; }
    bool IsArray() const { return _value && _value->is_array(); }
    bool IsObject() const { return _value && _value->is_object(); }
    bool IsNull() const { return _value && _value->is_null(); }

    /// None when the object has no such member. A key is also tried with a small first letter.
    JsonData operator[](std::string_view key) const;
    JsonData operator[](int index) const;
    int Size() const;

    std::vector<JsonData> ToList() const;
    /// In the order of the document.
    std::vector<Member> ToDict() const;

    // For loops that need no list of their own.
    JsonEnumerable<JsonData> ToListEnumerable() const;
    JsonEnumerable<Member> ToDictEnumerable() const;
    /// An object or an array; the elements of an array have no names.
    JsonEnumerable<Member> Enumerate() const;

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
    template<class Element>
    friend class JsonEnumerable;

    const Json& Tree() const;
    JsonData Part(const Json& part) const;

    std::shared_ptr<const Json> _value;
};

/// Walks over what a JsonData holds, and keeps its document alive meanwhile.
template<class Element>
class JsonEnumerable
{
public:
    struct Iterator
    {
        const JsonData* whole;
        Json::const_iterator place;

        Element operator*() const
        {
            if constexpr (std::is_same_v<Element, JsonData>)
                return whole->Part(*place);
            else
                return {whole->IsObject() ? place.key() : "", whole->Part(*place)};
        }
        void operator++() { ++place; }
        bool operator==(const Iterator&) const = default;
    };

    explicit JsonEnumerable(JsonData whole) : _whole(std::move(whole)) {}
    Iterator begin() const { return {&_whole, _whole.Tree().begin()}; }
    Iterator end() const { return {&_whole, _whole.Tree().end()}; }

private:
    JsonData _whole;
};
