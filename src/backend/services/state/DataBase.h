#pragma once

#include "engine/core/Files.h"

#include <functional>
#include <memory>
#include <string>
#include <unordered_map>

struct sqlite3;
struct sqlite3_stmt;

/// An open database file in the player's data folder. All who open the same file share it; it closes with the last.
/// Its tables are `PersistentDictionary`s. Any thread may use it.
class DataBase
{
public:
    /// A damaged file is set aside and a new one begun. Throws std::runtime_error when that fails too, and for a file
    /// that can be read, but not written.
    static std::shared_ptr<DataBase> Open(const std::string& path);
    static Files::Path DBGlobalPath(const std::string& path) { return Files::DataFolder() / path; }

    // What happens to a file on purpose happens to its copy.

    /// Leaves a file alone that is open: whatever is written to it later would be lost without a word.
    static void DeleteDBFile(const std::string& path);
    /// Throws when it is open or can't be renamed.
    static void SetAside(const std::string& path);

    /// All that the file holds now.
    static std::string ContentOf(const std::string& path);
    /// Keeps it beside the file, which gets all that stood only in its log. When that fails, as on a full disk, the
    /// last copy stays.
    static void KeepCopy(const std::string& path, const std::string& content);
    static Files::Path CopyOf(const std::string& path) { return DBGlobalPath(path + ".bak"); }
    /// Puts the copy in the place of the file, which is set aside. Throws as `SetAside` does.
    static void TakeCopy(const std::string& path);

    explicit DataBase(const Files::Path& file);

    /// All that `changes` does to the tables is stored when this returns, or nothing of it, and then it throws. Nobody
    /// else writes meanwhile.
    void Together(const std::function<void()>& changes);
    /// Once this returns, what was stored outlives a power cut, too.
    void Sync() const;

    /// A statement is prepared once for all who use it, one at a time under the connection's mutex.
    sqlite3_stmt* Prepare(const std::string& sql);

    const std::unique_ptr<sqlite3, int (*)(sqlite3*)> connection;

private:
    std::string Run(const char* sql) const;

    const Files::Path _file;
    std::unordered_map<std::string, std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)>> _statements;
};

/// Keeps all other threads from a database.
class DataBaseGuard
{
public:
    explicit DataBaseGuard(sqlite3* connection);
    ~DataBaseGuard();
    DataBaseGuard(const DataBaseGuard&) = delete;

private:
    sqlite3* const _connection;
};
