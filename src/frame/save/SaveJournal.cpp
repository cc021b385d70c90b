/*
 * Keeps in a database table the records that a save file lacks, and lays them over its text when
 * it is read. The constructor loads the entries of one file: a ':' after the name marks a record,
 * a '#' the checksum of a text that the records fit. Complete merges them, and Take then either
 * returns their keys or drops them for a text they don't fit. WillWrite has to come before a write
 * and HasWritten after it, so that a write cut short leaves a text that the table still knows.
 */
#include "frame/save/SaveJournal.h"

#include "backend/services/state/PersistentDictionary.h"
#include "backend/services/state/QSConfigs.h"

#include <nlohmann/json.hpp>
#include <zlib.h>

namespace
{
constexpr char beforeRecord = ':', beforeChecksum = '#', beforeId = '/';

PersistentDictionary Table()
{
    return {QSConfigs::DBFilePath.Value(), SaveJournal::table};
}
}

std::string SaveJournal::KeyOf(const Files::Path& file, const std::string& member, const std::string& id)
{
    // Member "items" and id "7" of save_LVL_3.dat give "save_LVL_3.dat:items/7". Without both it
    // is "save_LVL_3.dat:/", which LayOver takes for the frame.
    return file.filename().string() + beforeRecord + member + beforeId + id;
}

std::string SaveJournal::KeyOfNoText(const Files::Path& file)
{
    return file.filename().string() + beforeChecksum + Checksum({});
}

std::string SaveJournal::Checksum(const Text& text)
{
    // An empty text still gets digits and a length, so it isn't mistaken for a missing file.
    if (!text)
        return "none";
    const auto* bytes = reinterpret_cast<const Bytef*>(text->data());
    return fmt::format("{:08x}{:x}", crc32_z(0, bytes, text->size()), text->size());
}

// A backup loses its ending: save_LVL_3.dat.bak uses the keys of save_LVL_3.dat.
SaveJournal::SaveJournal(const Files::Path& file)
    : _file((file.extension() == ".bak" ? file.stem() : file.filename()).string())
{
    if (!std::filesystem::exists(DataBase::DBGlobalPath(QSConfigs::DBFilePath.Value())))
        return; // it would be taken for one that the game has lost
    // The sign after the name keeps out longer names that begin alike: "save" must not take what
    // belongs to save_LVL_3.dat.
    for (auto& [key, value] : Table().Entries(_file))
        if (key.starts_with(_file + beforeRecord))
            _records.emplace_back(std::move(key), std::move(value));
        else if (key.starts_with(_file + beforeChecksum))
            _texts.insert(key.substr(_file.size() + 1));
}

std::shared_ptr<const Json> SaveJournal::Complete(const Text& text) const
{
    if (!text && !StandsAlone())
        throw std::runtime_error("it can't be read");
    const auto content = std::make_shared<Json>(text ? JsonReader::Parse(*text) : Json::object());
    // A text with an unknown checksum is returned as it stands, without the records.
    if (BelongsTo(text))
        LayOver(*content);
    return content;
}

void SaveJournal::LayOver(Json& content) const
{
    for (const auto& [key, line] : _records)
    {
        // In "save:items/7" member is 5 and end is 10, which gives "items" and "7". The first '/'
        // counts, so an id may contain one, but a member's name may not.
        const std::size_t member = _file.size() + 1, end = key.find(beforeId, member);
        // Lines are stored without their outer braces. A broken one is discarded instead of
        // throwing, so the others are still laid over. An empty one means that the record is gone.
        const Json record = Json::parse("{" + line + "}", nullptr, false);
        if (record.is_discarded())
            Log::Error("{} can't be read and is as it was when its file was written.", key);
        else if (end == member)
            for (const auto& [name, value] : record.items())
                value.is_object() && content.contains(name) ? void() : void(content[name] = value);
        else if (record.empty())
            content[key.substr(member, end - member)].erase(key.substr(end + 1));
        else
            content[key.substr(member, end - member)].update(record);
    }
}

std::set<std::string> SaveJournal::Take(const Text& text)
{
    std::set<std::string> keys;
    for (const auto& [key, line] : _records)
        keys.insert(key);
    if (BelongsTo(text))
        return keys;
    if (!text && keys.empty())
        return {}; // a new game's database begins with the first change
    PersistentDictionary table = Table();
    for (const std::string& key : keys)
        table.Remove(key);
    for (const std::string& other : _texts)
        table.Remove(_file + beforeChecksum + other);
    // The new text is noted last. While old records remained, the note would let them be laid over
    // it.
    table.Set(_file + beforeChecksum + Checksum(text), "");
    return {};
}

void SaveJournal::WillWrite(const Files::Path& file, const std::string& text)
{
    const auto database = DataBase::Open(QSConfigs::DBFilePath.Value());
    PersistentDictionary(database, table).Set(file.filename().string() + beforeChecksum + Checksum(text), "");
    database->Sync(); // or a power cut could leave boards that are newer than the game state
}

void SaveJournal::HasWritten(const Files::Path& file, const std::string& text)
{
    const std::string texts = file.filename().string() + beforeChecksum;
    PersistentDictionary written = Table();
    // An older note would let newer records be laid over an older file that somebody restores.
    for (const auto& [key, value] : written.Entries(texts))
        if (key.starts_with(texts) && key != texts + Checksum(text))
            written.Remove(key);
}

void SaveJournal::Clear()
{
    Table().Clear();
}
