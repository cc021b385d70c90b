/*
 * Builds the main file's text from cached lines and returns it only when it differs from the last
 * one. A changed record must be announced through RecordChanged, or its old line is used again.
 */
#include "frame/save/SavedGlobals.h"

#include "engine/core/Types.h"

std::optional<SaveText> SavedGlobals::TextIfChanged(const GameData& game)
{
    GameData frame = game;
    frame.globalPersistedObjects.clear();
    SaveText text = SaveFiles::TextAround(frame, "globalPersistedObjects");
    for (const auto& [id, record] : game.globalPersistedObjects)
    {
        auto& line = _texts[id];
        if (!line)
            line = SaveFiles::LineOf(id, ToJson(record));
        text.records.push_back(line);
    }

    // Unchanged lines are shared, so comparing pointers mostly spares comparing texts.
    const auto isSame = [](const auto& one, const auto& other) { return one == other || *one == *other; };
    const bool hasChanged = text.head != _written.head || text.tail != _written.tail ||
                            !std::ranges::equal(text.records, _written.records, isSame);
    _written = text;
    return hasChanged ? std::optional(std::move(text)) : std::nullopt;
}
