#pragma once

#include "frame/save/SaveFiles.h"
#include "frame/save/SaveRecords.h"

#include <unordered_map>

/// The record of a level, and the text of each item in it that has not changed since it was written down.
class LoadedLevel
{
public:
    std::shared_ptr<LevelData> Data;
    bool Dirty = false;

    void ItemChanged(std::int64_t instanceID);
    /// All are to be written down anew.
    void ForgetTexts();

    /// A few in each frame, so that none has much to do when the moment of saving comes.
    void WriteDownSomeItems();
    SaveText Text();

private:
    const std::shared_ptr<const std::string>& TextOf(std::int64_t instanceID, const ItemData& item);

    std::unordered_map<std::int64_t, std::shared_ptr<const std::string>> _texts;
    std::vector<std::int64_t> _changed; // without a text, most of them
};
