#pragma once

#include "backend/services/state/PersistentDictionary.h"
#include "engine/core/JsonValues.h"
#include "engine/core/Log.h"

/// A table of described records, each found by its `Key`.
template<class T>
class DataTable
{
public:
    DataTable(const std::string& dbPath, const std::string& table) : _rows(dbPath, table) {}
    void Dispose() { _rows.Dispose(); }

    std::optional<T> Get(const std::string& key) const
    {
        const auto row = _rows.Get(key);
        return row ? std::optional(Read(*row)) : std::nullopt;
    }
    bool Exists(const std::string& key) const { return _rows.ContainsKey(key); }
    int Count() const { return _rows.Count(); }

    void Upsert(const T& row) { _rows.Set(row.Key, ToJson(row).dump()); }
    bool Delete(const std::string& key) { return _rows.Remove(key); }
    void DeleteAll() { _rows.Clear(); }

    /// The rows from a key on, in the order in which they came. One that can't be read is left out, but stays.
    std::vector<T> List(const std::string& firstKey = {}) const
    {
        std::vector<T> rows;
        for (const auto& entry : _rows.Entries(firstKey))
            Guarded("A stored record can't be read", [&] { rows.push_back(Read(entry.second)); });
        return rows;
    }

    template<class Member>
    std::vector<T> List(Member T::*orderBy, bool descending = false, const std::string& firstKey = {}) const
    {
        std::vector<T> rows = List(firstKey);
        std::ranges::stable_sort(rows, {}, orderBy);
        if (descending)
            std::ranges::reverse(rows);
        return rows;
    }

private:
    static T Read(const std::string& row) { return FromJson<T>(Json::parse(row)); }

    PersistentDictionary _rows;
};
