#include "backend/services/state/AllOrNothing.h"

#include "backend/services/state/DataBase.h"
#include "backend/services/state/QSConfigs.h"
#include "engine/core/Log.h"

#include <sqlite3.h>

AllOrNothing::AllOrNothing() : _db(DataBase::Open(QSConfigs::DBFilePath.Value())), _hasBegun(Run("SAVEPOINT together"))
{
}

AllOrNothing::~AllOrNothing()
{
    if (!_hasBegun || Run("RELEASE together"))
        return;
    Log::Error("Changes of the game state can't be stored");
    Run("ROLLBACK"); // or all later ones would wait with them
}

bool AllOrNothing::Run(const char* sql) const
{
    // It is busy while another thread is in the middle of a write.
    for (int milliseconds = 0; milliseconds < 500; milliseconds += sqlite3_sleep(1))
        if (const int result = sqlite3_exec(_db->connection.get(), sql, nullptr, nullptr, nullptr);
            result != SQLITE_BUSY)
            return result == SQLITE_OK;
    return false;
}
