#pragma once

#include "engine/core/FieldMistake.h"

#include <functional>
#include <nlohmann/json_fwd.hpp>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

using Json = nlohmann::ordered_json;

class Described;
class TypeInfo;

/// What is wrong in a file, and where.
struct JsonError : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

/// What a value is read under: how strict, from where, and what a reference means there.
class JsonReader
{
public:
    enum class Rules
    {
        Content, // authored files: an unknown name is a mistake
        Model,   // game state: unknown members are skipped, names fit in any case
        Save     // like Model; records keep their type
    };

    /// JSON that comes from outside. Throws a JsonError, also for a text that is nested more deeply than anything the
    /// game writes: it would overflow the stack of whoever walks it.
    static Json Parse(std::string_view text);

    explicit JsonReader(Rules rules, std::string source = {}) : rules(rules), source(std::move(source)) {}
    virtual ~JsonReader() = default;

    /// What an authored reference ("@Items/Tomato") names: a template, an asset, or the component that fits.
    /// None when nothing there fits. Only content has references.
    using Fits = std::function<bool(const Described&)>;
    virtual Described* Resolve(std::string_view reference, Fits fits);

    /// Throws a JsonError that names the source and the place in it.
    [[noreturn]] void Fail(const std::string& what) const;
    /// Lets an object look at its fields. `nameOf` names it when something is wrong there.
    template<class Look, class NameOf>
    void Check(Look look, NameOf nameOf)
    {
        try
        {
            look();
        }
        catch (const FieldMistake& mistake)
        {
            const std::string name = nameOf();
            const Place at(*this, name);
            Fail(mistake.what());
        }
    }

    /// Names the part that is being read, for as long as it lives.
    class Place
    {
    public:
        Place(JsonReader& reader, std::string_view name) : _reader(reader) { _reader._places.push_back(name); }
        ~Place() { _reader._places.pop_back(); }
        Place(const Place&) = delete;

    private:
        JsonReader& _reader;
    };

    /// A save holds something here that this version has no use for, be it damaged or of another version.
    void NoteOddity(std::string_view what);
    const std::vector<std::string>& Oddities() const { return _oddities; }

    const Rules rules;
    const std::string source;

private:
    std::vector<std::string> _oddities;
    std::vector<std::string_view> _places;
};
