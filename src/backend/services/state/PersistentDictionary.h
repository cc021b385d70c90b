#pragma once

#include "backend/services/state/DataBase.h"

#include <mutex>
#include <optional>
#include <vector>

struct sqlite3_stmt;

/// A table of texts by key. Each change is on the disk when the call returns. Any thread may use it.
class PersistentDictionary
{
public:
    /// `table` is a name of the game's own, never one from outside.
    PersistentDictionary(const std::string& dbPath, const std::string& table);

    std::optional<std::string> Get(const std::string& key) const;
    /// A key that is there already keeps its place.
    void Set(const std::string& key, const std::string& value);
    /// False when there was no such key.
    bool Remove(const std::string& key);
    void Clear();

    /// Keys and values, in the order in which the keys came.
    std::vector<std::pair<std::string, std::string>> Entries() const;

private:
    struct Finalize
    {
        void operator()(sqlite3_stmt* statement) const;
    };
    using Statement = std::unique_ptr<sqlite3_stmt, Finalize>;
    Statement Prepare(const std::string& sql) const;

    std::shared_ptr<DataBase> _db;
    std::string _table;
    Statement _get, _set, _remove;
    mutable std::mutex _lock; // of the statements
};
