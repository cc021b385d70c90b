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

    void Upsert(const T& row) { _rows.Set(row.Key, ToJson(row).dump()); }
    bool Delete(const std::string& key) { return _rows.Remove(key); }
    void DeleteAll() { _rows.Clear(); }

    /// Sorted by one member. A row that can't be read is left out and stays where it is.
    template<class Member>
    std::vector<T> List(Member T::*orderBy) const
    {
        std::vector<T> rows;
        for (const auto& [key, row] : _rows.Entries())
            Guarded("A stored record can't be read", [&] { rows.push_back(FromJson<T>(Json::parse(row))); });
        std::stable_sort(rows.begin(), rows.end(), [&](const T& a, const T& b) { return a.*orderBy < b.*orderBy; });
        return rows;
    }

private:
    PersistentDictionary _rows;
};
