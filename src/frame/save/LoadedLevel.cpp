/*
 * Keeps the text of each item so that saving a level only writes down the items that changed.
 * ItemChanged drops a text and queues the id, WriteDownSomeItems works the queue off, and Text
 * makes up whatever is still lacking.
 */
#include "frame/save/LoadedLevel.h"

#include "engine/core/Types.h"
#include "frame/save/ItemData.h"

void LoadedLevel::ItemChanged(std::int64_t instanceID)
{
    Dirty = true;
    _texts.erase(instanceID);
    // An id may be queued twice; the second time TextOf finds the text ready.
    _changed.push_back(instanceID);
}

void LoadedLevel::ForgetTexts()
{
    _texts.clear();
    _changed.clear();
    for (const auto& [id, item] : Data->items)
        _changed.push_back(id);
}

void LoadedLevel::WriteDownSomeItems()
{
    // With 50 changed items, three calls do 20, 20 and 10. Ids of removed items count too, but are
    // skipped.
    for (int i = 0; i < 20 && !_changed.empty(); ++i)
    {
        const std::int64_t id = _changed.back();
        _changed.pop_back();
        if (const auto* item = Data->items.Get(id))
            TextOf(id, **item);
    }
}

const std::shared_ptr<const std::string>& LoadedLevel::TextOf(std::int64_t instanceID, const ItemData& item)
{
    // Creates an empty entry if there is none, which is then filled below.
    auto& text = _texts[instanceID];
    if (!text)
    {
        Json json;
        WriteObject(item, json);
        text = SaveFiles::LineOf(std::to_string(instanceID), json);
    }
    return text;
}

SaveText LoadedLevel::Text()
{
    // A level record without its items. A new field of LevelData must be copied here as well, or
    // it won't be saved.
    LevelData frame;
    frame.savedGameDataVersion = Data->savedGameDataVersion;
    frame.levelIdentifier = Data->levelIdentifier;
    frame.initialized = Data->initialized;
    frame.persistedObjects = Data->persistedObjects;

    SaveText text = SaveFiles::TextAround(frame, "items");
    text.records.reserve(Data->items.size());
    for (const auto& [id, item] : Data->items)
        text.records.push_back(TextOf(id, *item));
    return text;
}
