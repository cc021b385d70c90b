#pragma once

#include "backend/services/state/DataBase.h"

#include <mutex>
#include <optional>
#include <vector>

/// A table of texts by key. Each change is on the disk when the call returns. Any thread may use it.
class PersistentDictionary
{
public:
    /// `table` is a name of the game's own, never one from outside.
    PersistentDictionary(const std::string& dbPath, const std::string& table)
        : PersistentDictionary(DataBase::Open(dbPath), table)
    {
    }
    PersistentDictionary(std::shared_ptr<DataBase> database, const std::string& table);
    /// Lets go of the file, which closes with its last user. Whoever comes later gets a failure.
    void Dispose();

    std::optional<std::string> Get(const std::string& key) const;
    bool ContainsKey(const std::string& key) const { return Get(key).has_value(); }
    int Count() const;
    /// A key that is there already keeps its place.
    void Set(const std::string& key, const std::string& value);
    /// False when there was no such key.
    bool Remove(const std::string& key);
    /// Removes the records whose keys sort before this one, except those in which a member has the given text. What is
    /// no record stays. False when there were none.
    bool RemoveBefore(const std::string& key, const std::string& member, const std::string& spared);
    void Clear();

    // In the order in which the keys came.
    /// From a key on, as keys sort; the others aren't even read.
    std::vector<std::pair<std::string, std::string>> Entries(const std::string& firstKey = {}) const;
    std::vector<std::string> Keys() const { return Column("key"); }
    std::vector<std::string> Values() const { return Column("value"); }

private:
    std::vector<std::string> Column(const char* name) const;

    mutable std::mutex _lock; // of all that follows
    std::shared_ptr<DataBase> _db;
    std::string _table;
};
