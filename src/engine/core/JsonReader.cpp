/*
 * Builds a document from JSON text and words the failures of reading. Parse hands a builder to the
 * library's event parser; the builder keeps a stack of the containers that are still open, and
 * when one ends, its values become one value in the container beneath, or the document itself.
 * Failures leave as a JsonError, and those of a reader carry the names of the places open at that
 * moment, joined by dots.
 */
#include "engine/core/JsonReader.h"

#include <fmt/ranges.h>
#include <nlohmann/json.hpp>

namespace
{
/// Builds a document as the library does, but that one searches all of an object's keys for each new one.
class DocumentBuilder final : public nlohmann::json_sax<Json>
{
public:
    Json document;

    bool null() override { return Add(nullptr); }
    bool boolean(bool value) override { return Add(value); }
    bool number_integer(number_integer_t value) override { return Add(value); }
    bool number_unsigned(number_unsigned_t value) override { return Add(value); }
    bool number_float(number_float_t value, const string_t&) override { return Add(value); }
    bool string(string_t& value) override { return Add(std::move(value)); }
    bool binary(binary_t&) override { return false; }
    bool start_object(std::size_t) override { return Begin(); }
    bool start_array(std::size_t) override { return Begin(); }

    bool key(string_t& name) override
    {
        _open.back().keys.push_back(std::move(name));
        return true;
    }

    bool end_array() override { return Add(End().values); }

    /// A key that comes again keeps its first place and takes its last value.
    bool end_object() override
    {
        // Up to 16 keys the object's own search from the front is cheap; above that a hash map
        // finds the place.
        constexpr std::size_t fewKeys = 16;
        Container members = End();
        Json::object_t object;
        // The pointers in `places` need this room: with a slot for every key, emplace_back never
        // moves the members they point to. The string views in it stay good because `members.keys`
        // isn't changed here.
        object.reserve(members.keys.size());
        std::unordered_map<std::string_view, Json*> places;
        for (std::size_t i = 0; i < members.keys.size(); ++i)
        {
            const std::string& name = members.keys[i];
            if (members.keys.size() <= fewKeys)
            {
                object[name] = std::move(members.values[i]);
                continue;
            }
            Json*& place = places[name];
            if (!place)
                place = &object.emplace_back(name, nullptr).second;
            *place = std::move(members.values[i]);
        }
        return Add(std::move(object));
    }

    bool parse_error(std::size_t, const std::string&, const Json::exception& failure) override
    {
        // Throwing ends the parse, so Parse needn't look at what sax_parse returns.
        throw JsonError(failure.what());
    }

private:
    struct Container
    {
        std::vector<std::string> keys; // of an object
        Json::array_t values;
    };

    bool Add(Json value)
    {
        (_open.empty() ? document : _open.back().values.emplace_back()) = std::move(value);
        return true;
    }

    bool Begin()
    {
        constexpr std::size_t maxDepth = 200;
        // Checked before the push: 201 containers can be open at once, and the 202nd throws.
        if (_open.size() > maxDepth)
            throw JsonError("The document is nested too deeply");
        _open.emplace_back();
        return true;
    }

    Container End()
    {
        Container ended = std::move(_open.back());
        _open.pop_back();
        return ended;
    }

    std::vector<Container> _open;
};
}

Json JsonReader::Parse(std::string_view text)
{
    DocumentBuilder builder;
    Json::sax_parse(text, &builder);
    return std::move(builder.document);
}

Described* JsonReader::Resolve(std::string_view reference, Fits)
{
    Fail(fmt::format("the reference {} can't stand here", reference));
}

void JsonReader::NoteOddity(std::string_view what)
{
    _oddities.push_back(fmt::format("{}: {}", fmt::join(_places, "."), what));
}

void JsonReader::Fail(const std::string& what) const
{
    // Source "a.json" with the places Items and 3 gives "a.json: Items.3: " before the text;
    // without source and places the text stands alone.
    std::string place = source;
    if (!_places.empty())
        place += fmt::format("{}{}", place.empty() ? "" : ": ", fmt::join(_places, "."));
    throw JsonError(place.empty() ? what : place + ": " + what);
}
