/*
 * Holds the settings as one JSON object in memory and writes it as a whole to preferences.json in
 * the data folder. Each access goes through Current, which loads the file on first use and again
 * when the data folder has changed. Changes only set a flag; SaveSoon or Save later hands a copy
 * of the values to a worker. The task of the latest write tells whether it is still running and
 * whether it succeeded.
 */
#include "engine/core/Preferences.h"

#include "engine/core/Clock.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/PerGame.h"
#include "engine/core/Pool.h"
#include "engine/core/Salvage.h"

#include <nlohmann/json.hpp>

namespace
{
using Json = nlohmann::ordered_json;

constexpr double secondsUntilNextTry = 30; // a full disk would refuse each frame's

struct Stored
{
    Files::Path file;
    Json values;
    bool hasChanged = false;                     // since the last write began
    Task<bool> written = Task<bool>::Done(true); // false when the file couldn't be written
    double nextTry = 0;

    // Waits for the write before, so two never overlap on the file. A failed one is repeated even
    // if nothing has changed since.
    void Write()
    {
        if (written.Result() && !hasChanged)
            return;
        // Cleared before the write, so a change made while the worker is busy counts for the next
        // one.
        hasChanged = false;
        nextTry = Clock::realTime + secondsUntilNextTry;
        // The worker gets its own copies of the path and the values; the main thread may go on
        // changing the originals.
        written = Pool::Run(
            [file = file, values = values]
            {
                bool isWritten = false;
                Guarded("The preferences can't be saved",
                        [&]
                        {
                            Files::Write(file, values.dump(1));
                            isWritten = true;
                        });
                return isWritten;
            });
    }
};

PerGame<std::optional<Stored>> stored; // its data folder may be another one

Json Read(const Files::Path& file)
{
    // The false makes bad JSON come back as a discarded value instead of an exception. It then
    // fails the is_object test, as a list or a bare number does.
    Json values = Json::parse(Files::Read(file).value_or(""), nullptr, false);
    if (values.is_object())
        return values;
    Guarded("The preferences can't be set aside", [&] { Salvage::SetAside(file); });
    return Json::object();
}

Stored& Current()
{
    if (const Files::Path file = Files::DataFolder() / "preferences.json"; !*stored || (*stored)->file != file)
    {
        // Before the switch, so that unsaved changes still reach the old folder's file.
        Preferences::Save();
        *stored = {file, Read(file)};
    }
    return **stored;
}

Json& Changing()
{
    Current().hasChanged = true;
    return Current().values;
}

// A value of another kind counts as missing: a stored 2.5 gives GetInt its fallback, while a
// stored 3 satisfies GetFloat.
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
    const auto known = Current().values.find(key);
    // Setting an equal value marks no change, so code may set the same one in every frame without
    // causing writes.
    if (known == Current().values.end() || *known != Json(value))
        Changing()[key] = value;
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
    if (Has(key))
        Changing().erase(key);
}

void Preferences::Clear()
{
    Changing() = Json::object();
}

void Preferences::SaveSoon()
{
    // IsDone comes first, so Result can't block the frame. After a failed write begun at second
    // 100, the next try waits until second 130.
    if (*stored && (*stored)->written.IsDone() &&
        ((*stored)->written.Result() || Clock::realTime >= (*stored)->nextTry))
        (*stored)->Write();
}

// Ignores the pause after a failure. Write waits for a write under way, and Result for the one
// just begun.
void Preferences::Save()
{
    if (!*stored)
        return;
    (*stored)->Write();
    (*stored)->written.Result();
}
