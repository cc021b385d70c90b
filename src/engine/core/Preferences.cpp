#include "engine/core/Preferences.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/PerGame.h"

#include <nlohmann/json.hpp>

namespace
{
using Json = nlohmann::ordered_json;

struct Stored
{
    Files::Path file;
    Json values;
};

/// Each game reads them anew: its data folder may be another one.
Stored& Current()
{
    static PerGame<std::optional<Stored>> stored;
    if (const Files::Path file = Files::DataFolder() / "preferences.json"; !*stored || (*stored)->file != file)
    {
        *stored = {file, Json::parse(Files::Read(file).value_or("{}"), nullptr, false)};
        if (!(*stored)->values.is_object())
            (*stored)->values = Json::object();
    }
    return **stored;
}

void Save()
{
    Guarded("The preferences can't be saved", [] { Files::Write(Current().file, Current().values.dump(1)); });
}

template<class T>
T Get(const std::string& key, T otherwise, bool (Json::*fits)() const noexcept)
{
    const Json& values = Current().values;
    const auto found = values.find(key);
    return found != values.end() && ((*found).*fits)() ? found->template get<T>() : otherwise;
}

template<class T>
void Put(const std::string& key, const T& value)
{
    Json& stored = Current().values[key];
    if (stored == Json(value))
        return;
    stored = value;
    Save();
}
}

int Preferences::GetInt(const std::string& key, int otherwise)
{
    return Get(key, otherwise, &Json::is_number_integer);
}
float Preferences::GetFloat(const std::string& key, float otherwise)
{
    return Get(key, otherwise, &Json::is_number);
}
std::string Preferences::GetText(const std::string& key, const std::string& otherwise)
{
    return Get(key, otherwise, &Json::is_string);
}

void Preferences::Set(const std::string& key, int value)
{
    Put(key, value);
}
void Preferences::Set(const std::string& key, float value)
{
    Put(key, value);
}
void Preferences::Set(const std::string& key, const std::string& value)
{
    Put(key, value);
}

bool Preferences::Has(const std::string& key)
{
    return Current().values.contains(key);
}

void Preferences::Remove(const std::string& key)
{
    if (Current().values.erase(key))
        Save();
}

void Preferences::Clear()
{
    Current().values = Json::object();
    Save();
}
