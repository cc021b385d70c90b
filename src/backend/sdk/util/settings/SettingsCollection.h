#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace Morvo
{
/// The named texts of one stored object.
class ObjectSettings
{
public:
    explicit ObjectSettings(std::string uniqueKey = {}) : _uniqueKey(std::move(uniqueKey)) {}

    const std::string& UniqueKey() const { return _uniqueKey; }

    /// None when the value is missing or no text.
    std::optional<std::string> Get(const std::string& key) const;
    std::string GetValueOrDefault(const std::string& key, const std::string& defaultValue = {}) const
    {
        return Get(key).value_or(defaultValue);
    }
    void Set(const std::string& key, std::string text) { _values[key] = {std::move(text)}; }
    /// Takes another object's values in place of its own.
    void Assign(const ObjectSettings& other) { _values = other._values; }

    void Remove(const std::string& key) { _values.erase(key); }
    void Clear() { _values.clear(); }
    bool IsEmpty() const { return _values.empty(); }
    std::vector<std::string> Keys() const;

private:
    friend class SettingsCollection;

    struct Value
    {
        std::string text;
        /// Else it is the JSON of what another program wrote, which is kept for it.
        bool isText = true;
    };

    std::string _uniqueKey;
    std::map<std::string, Value> _values;
};

/// The objects of one settings file, by their unique keys.
class SettingsCollection
{
public:
    /// Throws FormatException. Secret values are decrypted.
    static SettingsCollection Parse(std::string_view json);
    /// The file's text. Secret values are encrypted; where that can't be done, it fails.
    std::string Persist() const;

    /// Whether the values of a key, or all values of an object with this key, are secret.
    static bool IsEncrypted(std::string_view key);

    /// A new key gets an empty object.
    ObjectSettings& operator[](const std::string& uniqueKey);
    /// Both replace what the key had; without a key a random one is made up.
    ObjectSettings& NewObjectSettings(const std::string& uniqueKey);
    ObjectSettings& NewObjectSettings();

    void Remove(const std::string& uniqueKey) { _objects.erase(uniqueKey); }
    void Clear() { _objects.clear(); }
    std::size_t Count() const { return _objects.size(); }
    auto begin() const { return _objects.begin(); }
    auto end() const { return _objects.end(); }

    /// Whether it wasn't read from a file.
    bool initializedEmpty = true;

private:
    std::map<std::string, ObjectSettings> _objects;
};
}
