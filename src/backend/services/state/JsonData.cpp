/*
 * Gives read access to a parsed JSON tree through light handles. A handle to a part shares
 * ownership of the whole tree, so it stays valid after the handle it came from is gone. Asking for
 * the wrong kind of value throws JsonError, while a missing member gives an empty handle.
 */
#include "backend/services/state/JsonData.h"

namespace
{
std::string ToCamelCase(std::string_view text)
{
    std::string result(text);
    // The cast matters because tolower is undefined for negative values, which a plain char can
    // have.
    if (!result.empty())
        result[0] = char(std::tolower(static_cast<unsigned char>(result[0])));
    return result;
}
}

JsonData JsonData::Parse(std::string_view text)
{
    if (text.empty())
        throw JsonError("Must use a non-empty string to create JsonData");
    return JsonData(JsonReader::Parse(text));
}

// The reference is valid only while some handle still holds the tree.
const Json& JsonData::Tree() const
{
    if (!_value)
        throw JsonError("There is no value to read");
    return *_value;
}

JsonData JsonData::Part(const Json& part) const
{
    JsonData data;
    // Points at the part but counts as an owner of the tree, so nothing is copied.
    data._value = {_value, &part};
    return data;
}

JsonData JsonData::operator[](std::string_view key) const
{
    if (!IsObject())
        throw JsonError("JsonData is not an object");
    auto found = _value->find(key);
    // The exact name wins. Only the first letter changes for the second try: "MaxEnergy" also
    // finds "maxEnergy", but "maxEnergy" doesn't find "MaxEnergy".
    if (found == _value->end())
        found = _value->find(ToCamelCase(key));
    return found == _value->end() ? JsonData() : Part(*found);
}

JsonData JsonData::operator[](int index) const
{
    if (!IsArray())
        throw JsonError("JsonData is not an array");
    // An index past the end throws from at(), and so does -1, which becomes a huge size_t.
    return Part(_value->at(std::size_t(index)));
}

int JsonData::Size() const
{
    if (!IsArray() && !IsObject())
        throw JsonError("Size is not available for primitive values.");
    return int(_value->size());
}

std::vector<JsonData> JsonData::ToList() const
{
    if (!IsArray())
        throw JsonError("JsonData is not an array");
    std::vector<JsonData> list;
    for (const Json& element : *_value)
        list.push_back(Part(element));
    return list;
}

std::vector<JsonData::Member> JsonData::ToDict() const
{
    if (!IsObject())
        throw JsonError("JsonData is not an object");
    std::vector<Member> members;
    for (const auto& [name, value] : _value->items())
        members.emplace_back(name, Part(value));
    return members;
}

JsonEnumerable<JsonData> JsonData::ToListEnumerable() const
{
    if (!IsArray())
        throw JsonError("JsonData content is not an array. List enumeration is not supported.");
    return JsonEnumerable<JsonData>(*this);
}

JsonEnumerable<JsonData::Member> JsonData::ToDictEnumerable() const
{
    if (!IsObject())
        throw JsonError("JsonData content is not an object. Dict enumeration is not supported.");
    return Enumerate();
}

JsonEnumerable<JsonData::Member> JsonData::Enumerate() const
{
    if (!IsArray() && !IsObject())
        throw JsonError("JsonData content is not a collection. Enumeration is not supported.");
    return JsonEnumerable<Member>(*this);
}

std::string JsonData::ToText() const
{
    if (!_value)
        return {};
    // A string comes without quotes, so the result is not always JSON; other values are indented
    // by two spaces.
    return _value->is_string() ? _value->get<std::string>() : _value->dump(2);
}
