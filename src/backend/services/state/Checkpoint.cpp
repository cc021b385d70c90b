/*
 * Gathers changed rows in memory and writes them in one transaction when a frame ends. `Note`
 * fills `notes` from any thread; `Take` raises `Taking` for late changes, swaps the notes out and
 * hands them to `Store`. A batch that fails goes back into `notes`.
 */
#include "backend/services/state/Checkpoint.h"

#include "backend/services/state/PersistentDictionary.h"
#include "backend/services/state/QSConfigs.h"
#include "engine/Engine.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/PerGame.h"

namespace
{
using Notes = std::map<std::string, OrderedMap<std::string, Checkpoint::Text>>; // by table and key

std::mutex notesLock;
PerGame<Notes> notes;
PerGame<bool> isBehind;

const Subscription frames = Engine::FrameEnded.Add([] { Checkpoint::Take(); });

void Store(const Notes& taken)
{
    const auto database = DataBase::Open(QSConfigs::DBFilePath.Value());
    database->Together(
        [&]
        {
            for (const auto& [name, rows] : taken)
            {
                PersistentDictionary table(database, name);
                // A null value stands for a removed row.
                for (const auto& [key, value] : rows)
                    value ? table.Set(key, *value) : void(table.Remove(key));
            }
        });
}
}

void Checkpoint::Note(const std::string& table, const std::string& key, Text value)
{
    std::scoped_lock guard(notesLock);
    (*notes)[table][key] = std::move(value);
}

bool Checkpoint::Take()
{
    Taking.Raise();
    Notes taken;
    {
        std::scoped_lock guard(notesLock);
        // The lock is held just for the swap, so `Note` doesn't wait for the disk.
        taken.swap(*notes);
    }
    if (taken.empty())
        return true;
    try
    {
        Store(taken);
        isBehind = false;
    }
    catch (const std::exception&)
    {
        // Only the first failure in a row is logged, not one per frame.
        if (!std::exchange(*isBehind, true))
            Log::CurrentException("The game can't be stored");
        std::scoped_lock guard(notesLock);
        // If "1" failed and "2" was noted for the same key meanwhile, "2" replaces it in the
        // merged batch.
        for (auto& [table, rows] : *notes) // what another thread has noted meanwhile is newer
            for (auto& [key, value] : rows)
                taken[table][key] = std::move(value);
        taken.swap(*notes);
    }
    return !*isBehind;
}

bool Checkpoint::IsBehind()
{
    return *isBehind;
}
