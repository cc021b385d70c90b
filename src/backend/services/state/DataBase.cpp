#include "backend/services/state/DataBase.h"

#include "engine/core/Log.h"
#include "engine/core/Salvage.h"

#include <fcntl.h>
#include <fstream>
#include <map>
#include <mutex>
#include <sqlite3.h>
#include <sys/stat.h>
#include <unistd.h>

namespace
{
std::mutex lock;
std::map<Files::Path, std::weak_ptr<DataBase>> openFiles;

/// What lies on the disk for one database, by the ends of the names.
const std::string parts[] = {"", "-wal", "-shm"};

struct Damaged : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

/// The file holds the receipts of purchases: nobody else on this machine may read it.
void MakePrivate(const Files::Path& file)
{
    const int descriptor = open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (descriptor < 0)
        return;
    fchmod(descriptor, 0600);
    close(descriptor);
}

/// SQLite deletes the file that a journal names at its end. The game's own journals name none, but a stranger's town
/// may bring one that does, or a pipe at which SQLite would wait for ever.
void RemoveForeignJournal(const Files::Path& file)
{
    const Files::Path journal = file.string() + "-journal";
    const bool isFile = std::filesystem::is_regular_file(journal);
    char end[8] = {};
    if (isFile)
        std::ifstream(journal).seekg(-8, std::ios::end).read(end, sizeof end);
    if (!isFile || std::string_view(end, sizeof end) == "\xd9\xd5\x05\xf9\x20\xa1\x63\xd7")
        std::filesystem::remove(journal);
}

sqlite3* Connect(const Files::Path& file)
{
    if (std::filesystem::is_symlink(file))
        throw std::runtime_error(file.string() + " is a link and could lead to another town's");
    RemoveForeignJournal(file);
    MakePrivate(file);
    sqlite3* connection = nullptr;
    sqlite3_open_v2(file.c_str(), &connection, SQLITE_OPEN_READWRITE | SQLITE_OPEN_FULLMUTEX, nullptr);
    // The game has none of either. A stranger's could write until the disk is full.
    for (const int part : {SQLITE_DBCONFIG_ENABLE_TRIGGER, SQLITE_DBCONFIG_ENABLE_VIEW})
        sqlite3_db_config(connection, part, 0, nullptr);
    return connection;
}

void SetPartsAside(const Files::Path& file, const std::string& mark)
{
    for (const std::string& part : parts)
        Salvage::SetAside(file.string() + part, mark);
}

void SetClosedFileAside(const Files::Path& file)
{
    if (!openFiles[file].expired())
        throw std::runtime_error(file.string() + " is in use and can't be set aside");
    SetPartsAside(file, ".unreadable");
}

std::shared_ptr<DataBase> OpenOrBegin(const Files::Path& file)
{
    try
    {
        return std::make_shared<DataBase>(file);
    }
    catch (const Damaged& damage)
    {
        Log::Error("{} is damaged ({}). It is set aside and a new one begun", file.string(), damage.what());
        SetPartsAside(file, ".damaged");
        Salvage::NoteLoss();
        return std::make_shared<DataBase>(file);
    }
}
}

std::shared_ptr<DataBase> DataBase::Open(const std::string& path)
{
    const Files::Path file = DBGlobalPath(path);
    std::scoped_lock guard(lock);
    auto database = openFiles[file].lock();
    if (!database)
        openFiles[file] = database = OpenOrBegin(file);
    return database;
}

void DataBase::DeleteDBFile(const std::string& path)
{
    const Files::Path file = DBGlobalPath(path);
    std::scoped_lock guard(lock);
    if (!openFiles[file].expired())
        return Log::Error("{} is in use and can't be deleted", file.string());
    for (const std::string& part : parts)
        std::filesystem::remove(file.string() + part);
    std::filesystem::remove(CopyOf(path));
}

void DataBase::SetAside(const std::string& path)
{
    std::scoped_lock guard(lock);
    SetClosedFileAside(DBGlobalPath(path));
    Salvage::SetAside(CopyOf(path));
}

std::string DataBase::ContentOf(const std::string& path)
{
    const auto database = Open(path);
    sqlite3* connection = database->connection.get();
    sqlite3_int64 size = 0;
    const DataBaseGuard alone(connection);
    const std::unique_ptr<unsigned char, void (*)(void*)> content(sqlite3_serialize(connection, "main", &size, 0),
                                                                  sqlite3_free);
    if (!content)
        throw std::runtime_error(path + " can't be copied");
    return {reinterpret_cast<const char*>(content.get()), std::size_t(size)};
}

void DataBase::KeepCopy(const std::string& path, const std::string& content)
{
    // What stands only in the log beside the file is lost with it. A second connection could lose what a frame writes
    // meanwhile. Most of the wait is for the disk, and `Sync` holds up no frame.
    const auto database = Open(path);
    database->Sync();
    sqlite3_exec(database->connection.get(), "PRAGMA wal_checkpoint", nullptr, nullptr, nullptr);
    Files::Write(CopyOf(path), content, true);
}

void DataBase::TakeCopy(const std::string& path)
{
    std::scoped_lock guard(lock);
    SetClosedFileAside(DBGlobalPath(path));
    std::filesystem::rename(CopyOf(path), DBGlobalPath(path));
}

DataBase::DataBase(const Files::Path& file) : connection(Connect(file), sqlite3_close_v2), _file(file)
{
    // A write costs microseconds this way, and a killed game loses nothing.
    Run("PRAGMA busy_timeout = 2000; PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL");
    if (const std::string verdict = Run("PRAGMA quick_check(1)"); verdict != "ok")
        throw Damaged(verdict);
    if (sqlite3_db_readonly(connection.get(), "main"))
        throw std::runtime_error(file.string() + " can be read, but not written");
    Run("BEGIN IMMEDIATE; ROLLBACK"); // fails when the log beside it can't be written
}

std::string DataBase::Run(const char* sql) const
{
    std::string answer;
    const auto keep = [](void* into, int, char** row, char**)
    {
        *static_cast<std::string*>(into) = row[0] ? row[0] : "";
        return 0;
    };
    const int result = sqlite3_exec(connection.get(), sql, keep, &answer, nullptr);
    if (result == SQLITE_NOTADB || result == SQLITE_CORRUPT)
        throw Damaged(sqlite3_errstr(result));
    if (result != SQLITE_OK)
        throw std::runtime_error(_file.string() + ": " + sqlite3_errstr(result));
    return answer;
}

void DataBase::Together(const std::function<void()>& changes)
{
    const DataBaseGuard alone(connection.get());
    Run("BEGIN IMMEDIATE");
    try
    {
        changes();
        Run("COMMIT");
    }
    catch (...)
    {
        sqlite3_exec(connection.get(), "ROLLBACK", nullptr, nullptr, nullptr); // unless the failure has done so
        throw;
    }
}

void DataBase::Sync() const
{
    const int log = open((_file.string() + "-wal").c_str(), O_RDONLY | O_CLOEXEC);
    if (log < 0)
        return; // nothing was written
    fsync(log);
    close(log);
}

sqlite3_stmt* DataBase::Prepare(const std::string& sql)
{
    const DataBaseGuard alone(connection.get());
    const auto known = _statements.find(sql);
    if (known != _statements.end())
        return known->second.get();
    sqlite3_stmt* statement = nullptr;
    if (const int result = sqlite3_prepare_v2(connection.get(), sql.c_str(), -1, &statement, nullptr))
        throw std::runtime_error(_file.string() + ": " + sqlite3_errstr(result));
    _statements.emplace(sql, std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)>(statement, sqlite3_finalize));
    return statement;
}

DataBaseGuard::DataBaseGuard(sqlite3* connection) : _connection(connection)
{
    sqlite3_mutex_enter(sqlite3_db_mutex(_connection));
}

DataBaseGuard::~DataBaseGuard()
{
    sqlite3_mutex_leave(sqlite3_db_mutex(_connection));
}
