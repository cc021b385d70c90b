/*
 * Keeps a table of key and value texts in SQLite, with one SQL statement for each operation. Every
 * public method takes the dictionary's own lock, then builds a `Query`, which guards the
 * connection, binds the values and is stepped with `Next`. After `Dispose` the database pointer is
 * empty, and building a `Query` throws.
 */
#include "backend/services/state/PersistentDictionary.h"

#include <fmt/format.h>
#include <sqlite3.h>
#include <stdexcept>

namespace
{
[[noreturn]] void Fail(int result)
{
    throw std::runtime_error(std::string("The game's database: ") + sqlite3_errstr(result));
}

/// One use of a statement.
class Query
{
public:
    // The values are bound with SQLITE_STATIC, so SQLite keeps pointers to the caller's texts:
    // they must outlive the query. Only values can be bound; names of tables and columns have to
    // be part of the SQL.
    Query(const std::shared_ptr<DataBase>& database, const std::string& sql,
          std::initializer_list<std::string_view> values = {})
        : _alone((database ? *database : throw std::logic_error("The game's database is closed")).connection.get()),
          _statement(database->Prepare(sql))
    {
        int place = 0;
        for (const std::string_view value : values)
            sqlite3_bind_text(_statement, ++place, value.data(), int(value.size()), SQLITE_STATIC);
    }
    ~Query()
    {
        // Runs also when `Next` throws. Without it the statement would stay in the middle of its
        // rows and keep pointers to texts that are about to go.
        sqlite3_reset(_statement);
        sqlite3_clear_bindings(_statement);
    }

    /// Goes to the next row, if there is one.
    bool Next()
    {
        const int result = sqlite3_step(_statement);
        if (result != SQLITE_ROW && result != SQLITE_DONE)
            Fail(result);
        return result == SQLITE_ROW;
    }

    std::string Text(int column) const
    {
        // The text is fetched before its size, as the fetch may convert the value and so change
        // the size. An SQL NULL becomes an empty text.
        const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(_statement, column));
        return text ? std::string(text, std::size_t(sqlite3_column_bytes(_statement, column))) : std::string();
    }

private:
    // Declared before the statement, so it is made before `Prepare` runs and released only after
    // the destructor has reset the statement.
    const DataBaseGuard _alone;
    sqlite3_stmt* const _statement;
};
}

PersistentDictionary::PersistentDictionary(std::shared_ptr<DataBase> database, const std::string& table)
    : _db(std::move(database)), _table(table)
{
    Query(_db,
          fmt::format("CREATE TABLE IF NOT EXISTS {} (id INTEGER PRIMARY KEY, key TEXT UNIQUE, value TEXT)", table))
        .Next();
}

void PersistentDictionary::Dispose()
{
    std::scoped_lock guard(_lock);
    _db.reset();
}

std::optional<std::string> PersistentDictionary::Get(const std::string& key) const
{
    std::scoped_lock guard(_lock);
    Query query(_db, fmt::format("SELECT value FROM {} WHERE key = ?", _table), {key});
    return query.Next() ? std::optional(query.Text(0)) : std::nullopt;
}

void PersistentDictionary::Set(const std::string& key, const std::string& value)
{
    std::scoped_lock guard(_lock);
    // An update instead of a replacement: the row keeps its id, and `Entries` and `Column` sort by
    // the id.
    Query(
        _db,
        fmt::format("INSERT INTO {} (key, value) VALUES (?, ?) ON CONFLICT (key) DO UPDATE SET value = excluded.value",
                    _table),
        {key, value})
        .Next();
}

bool PersistentDictionary::Remove(const std::string& key)
{
    std::scoped_lock guard(_lock);
    // RETURNING yields a row for each one deleted, so the first step tells whether there was any.
    // SQLite makes all the deletions in that step, before it hands out a row.
    return Query(_db, fmt::format("DELETE FROM {} WHERE key = ? RETURNING id", _table), {key}).Next();
}

bool PersistentDictionary::RemoveBefore(const std::string& key, const std::string& member, const std::string& spared)
{
    std::scoped_lock guard(_lock);
    // A value that is no JSON makes the CASE yield NULL, which WHERE takes as no. IS NOT also
    // holds for NULL: with "a" spared, a record without the member goes, just like one that says
    // "b".
    return Query(_db,
                 fmt::format("DELETE FROM {} WHERE key < ? AND "
                             "CASE WHEN json_valid(value) THEN json_extract(value, ?) IS NOT ? END RETURNING id",
                             _table),
                 {key, "$." + member, spared})
        .Next();
}

void PersistentDictionary::Clear()
{
    std::scoped_lock guard(_lock);
    Query(_db, "DELETE FROM " + _table).Next();
}

int PersistentDictionary::Count() const
{
    std::scoped_lock guard(_lock);
    Query query(_db, "SELECT count(*) FROM " + _table);
    query.Next();
    return std::stoi(query.Text(0));
}

std::vector<std::pair<std::string, std::string>> PersistentDictionary::Entries(const std::string& firstKey) const
{
    std::scoped_lock guard(_lock);
    std::vector<std::pair<std::string, std::string>> entries;
    // The plus keeps the database from walking the whole table for the sake of the order.
    for (Query query(_db, fmt::format("SELECT key, value FROM {} WHERE key >= ? ORDER BY +id", _table), {firstKey});
         query.Next();)
        entries.emplace_back(query.Text(0), query.Text(1));
    return entries;
}

std::vector<std::string> PersistentDictionary::Column(const char* name) const
{
    std::scoped_lock guard(_lock);
    std::vector<std::string> texts;
    for (Query query(_db, fmt::format("SELECT {} FROM {} ORDER BY id", name, _table)); query.Next();)
        texts.push_back(query.Text(0));
    return texts;
}
