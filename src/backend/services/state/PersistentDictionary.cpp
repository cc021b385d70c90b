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

/// One use of a prepared statement.
class Query
{
public:
    template<class Statement>
    explicit Query(const Statement& statement, std::initializer_list<std::string_view> values = {})
        : _statement(statement.get())
    {
        if (!_statement)
            throw std::logic_error("The game's database is closed");
        int place = 0;
        for (const std::string_view value : values)
            sqlite3_bind_text(_statement, ++place, value.data(), int(value.size()), SQLITE_STATIC);
    }
    ~Query()
    {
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
        const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(_statement, column));
        return text ? std::string(text, std::size_t(sqlite3_column_bytes(_statement, column))) : std::string();
    }

private:
    sqlite3_stmt* _statement;
};
}

void PersistentDictionary::Finalize::operator()(sqlite3_stmt* statement) const
{
    sqlite3_finalize(statement);
}

PersistentDictionary::Statement PersistentDictionary::Prepare(const std::string& sql) const
{
    if (!_db)
        return nullptr;
    sqlite3_stmt* statement = nullptr;
    if (const int result = sqlite3_prepare_v2(_db->connection.get(), sql.c_str(), -1, &statement, nullptr))
        Fail(result);
    return Statement(statement);
}

PersistentDictionary::PersistentDictionary(const std::string& dbPath, const std::string& table)
    : _db(DataBase::Open(dbPath)), _table(table)
{
    Query(Prepare(fmt::format("CREATE TABLE IF NOT EXISTS {} (id INTEGER PRIMARY KEY, key TEXT UNIQUE, value TEXT)",
                              table)))
        .Next();
    _get = Prepare(fmt::format("SELECT value FROM {} WHERE key = ?", table));
    _set = Prepare(fmt::format(
        "INSERT INTO {} (key, value) VALUES (?, ?) ON CONFLICT (key) DO UPDATE SET value = excluded.value", table));
    _remove = Prepare(fmt::format("DELETE FROM {} WHERE key = ? RETURNING id", table));
}

void PersistentDictionary::Dispose()
{
    std::scoped_lock guard(_lock);
    for (Statement* statement : {&_get, &_set, &_remove})
        statement->reset();
    _db.reset();
}

std::optional<std::string> PersistentDictionary::Get(const std::string& key) const
{
    std::scoped_lock guard(_lock);
    Query query(_get, {key});
    return query.Next() ? std::optional(query.Text(0)) : std::nullopt;
}

void PersistentDictionary::Set(const std::string& key, const std::string& value)
{
    std::scoped_lock guard(_lock);
    Query(_set, {key, value}).Next();
}

bool PersistentDictionary::Remove(const std::string& key)
{
    std::scoped_lock guard(_lock);
    return Query(_remove, {key}).Next();
}

void PersistentDictionary::RemoveBefore(const std::string& key, const std::string& member, const std::string& spared)
{
    std::scoped_lock guard(_lock);
    const Statement remove = Prepare(fmt::format(
        "DELETE FROM {} WHERE key < ? AND CASE WHEN json_valid(value) THEN json_extract(value, ?) IS NOT ? END",
        _table));
    Query(remove, {key, "$." + member, spared}).Next();
}

void PersistentDictionary::Clear()
{
    std::scoped_lock guard(_lock);
    Query(Prepare("DELETE FROM " + _table)).Next();
}

bool PersistentDictionary::IsUncommitted() const
{
    std::scoped_lock guard(_lock);
    return _db && !sqlite3_get_autocommit(_db->connection.get());
}

int PersistentDictionary::Count() const
{
    std::scoped_lock guard(_lock);
    const Statement count = Prepare("SELECT count(*) FROM " + _table);
    Query query(count);
    query.Next();
    return std::stoi(query.Text(0));
}

std::vector<std::pair<std::string, std::string>> PersistentDictionary::Entries(const std::string& firstKey) const
{
    std::scoped_lock guard(_lock);
    std::vector<std::pair<std::string, std::string>> entries;
    // The plus keeps the database from walking the whole table for the sake of the order.
    const Statement list = Prepare(fmt::format("SELECT key, value FROM {} WHERE key >= ? ORDER BY +id", _table));
    for (Query query(list, {firstKey}); query.Next();)
        entries.emplace_back(query.Text(0), query.Text(1));
    return entries;
}

std::vector<std::string> PersistentDictionary::Column(const char* name) const
{
    std::scoped_lock guard(_lock);
    std::vector<std::string> texts;
    const Statement list = Prepare(fmt::format("SELECT {} FROM {} ORDER BY id", name, _table));
    for (Query query(list); query.Next();)
        texts.push_back(query.Text(0));
    return texts;
}
