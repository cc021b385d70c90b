/*
 * Keeps JSON models in memory, each as its text together with the parsed value, in front of a
 * database table. A read looks in the cache, then in the table, and then does the same under the
 * player's earlier id. A write changes the cache and notes the new text for the checkpoint under
 * one lock, and tells the subscribers once the lock is free. The table lags behind the cache until
 * a checkpoint is taken, so whatever lists, clears or closes it takes one first.
 */
#include "backend/services/state/DataStore.h"

#include "backend/services/state/Checkpoint.h"
#include "backend/services/state/QSConfigs.h"
#include "engine/core/Salvage.h"

#include <boost/algorithm/string.hpp>
#include <fmt/format.h>

namespace
{
std::string TablePrefix()
{
    return fmt::format("quillstone_{}_", QSConfigs::AppId.Value());
}
}

// The base is initialised before the members, so the topic is built from the strings before they
// are moved away.
ModelUpdateMessage::ModelUpdateMessage(std::shared_ptr<const void> sender, std::string model_, std::string id_,
                                       std::string sk_, JsonData data_)
    : Message(GetTopicName(model_, id_, sk_), std::move(sender)), model(std::move(model_)), id(std::move(id_)),
      sk(std::move(sk_)), data(std::move(data_))
{
}

std::string ModelUpdateMessage::GetTopicName(const std::string& model, const std::string& id, const std::string& sk)
{
    return fmt::format("ModelUpdateMessage-{}-{}-{}", model, id, sk);
}

DataStore::DataStore() : _dataBase(QSConfigs::DBFilePath.Value(), table)
{
}

void DataStore::Dispose()
{
    Checkpoint::Take();
    _dataBase.Dispose();
}

std::string DataStore::GetModelName(const std::string& modelOrTableName)
{
    // With an AppId of 7, both "quillstone_7_Gold" and "Gold" give "Gold", so GetTableName can add
    // the prefix without doubling it.
    return boost::erase_all_copy(modelOrTableName, TablePrefix());
}

std::string DataStore::GetTableName(const std::string& modelOrTableName)
{
    return TablePrefix() + GetModelName(modelOrTableName);
}

std::string DataStore::GetStorageKey(const std::string& model, const std::string& id, const std::string& sk)
{
    return fmt::format("{}:{}:{}", GetTableName(model), id, sk);
}

JsonData DataStore::GetModel(const std::string& model, const std::string& id, const std::string& sk)
{
    const Found found = Find(model, id, sk);
    return found ? found->value : JsonData();
}

DataStore::Text DataStore::GetText(const std::string& model, const std::string& id, const std::string& sk)
{
    const Found found = Find(model, id, sk);
    return found ? found->text : Text();
}

// FindStored gives none for a removed model as well as for an unknown one, so in both cases the
// earlier id is tried next. What is found there is converted and parsed again on each call, as it
// is not cached under the new key.
DataStore::Found DataStore::Find(const std::string& model, const std::string& id, const std::string& sk)
{
    if (Found stored = FindStored(GetStorageKey(model, id, sk)))
        return stored;
    const std::string earlierId = QSConfigs::ConvertToFallbackUserId(id);
    const std::string earlierSk = QSConfigs::ConvertToFallbackUserId(sk);
    if (earlierId == id && earlierSk == sk)
        return nullptr;
    const Found earlier = FindStored(GetStorageKey(model, earlierId, earlierSk));
    if (!earlier)
        return nullptr;
    std::string text = QSConfigs::ConvertToActualUserId(earlier->text);
    JsonData value = JsonData::Parse(text);
    return std::make_shared<Entry>(Entry{std::move(text), std::move(value)});
}

DataStore::Found DataStore::FindStored(const std::string& key)
{
    // Held over the database read as well: otherwise a SetModel in between could be overwritten in
    // the cache by the older row.
    std::scoped_lock guard(_lock);
    if (const auto cached = _dataCache.find(key); cached != _dataCache.end())
        return cached->second;
    Found found;
    Text text;
    Guarded("A stored model can't be read and begins anew",
            [&]
            {
                text = _dataBase.Get(key);
                if (text)
                    found = std::make_shared<Entry>(Entry{*text, JsonData::Parse(*text)});
            });
    // There is a text but no entry when parsing failed. If the read itself failed, there is
    // nothing to copy.
    if (text && !found)
        KeepCopy(key, *text);
    if (found)
        _dataCache[key] = found;
    return found;
}

void DataStore::SetModel(const std::string& model, const std::string& id, const std::string& sk, const Text& data)
{
    const std::string key = GetStorageKey(model, id, sk);
    const JsonData value = JsonData::FromString(data.value_or(""));
    {
        std::scoped_lock guard(_lock);
        const Found entry = value ? std::make_shared<Entry>(Entry{*data, value}) : nullptr;
        // A removed model stays in the cache as a null entry, which hides the row that the table
        // may still have.
        _dataCache[key] = entry;
        Checkpoint::Note(table, key, Checkpoint::Text(entry, entry ? &entry->text : nullptr));
    }
    // Outside the lock, because a subscriber may read or write models in turn and the mutex is not
    // recursive.
    OnModelChanged(GetModelName(model), id, sk, value);
}

void DataStore::SetAside(const std::string& model, const std::string& id, const std::string& sk)
{
    if (const Text text = GetText(model, id, sk))
        KeepCopy(GetStorageKey(model, id, sk), *text);
    // Both addresses must be emptied, or Find would bring the model back from the earlier id.
    SetModel(model, QSConfigs::ConvertToFallbackUserId(id), QSConfigs::ConvertToFallbackUserId(sk), {});
    SetModel(model, id, sk, {});
}

// FindStored calls this with the lock held, so it must not take the lock itself. The hash in the
// key lets the same text overwrite its own copy, while another damaged text gets a new one.
void DataStore::KeepCopy(const std::string& key, const std::string& text)
{
    _dataBase.Set(fmt::format("unreadable:{}:{:x}", key, std::hash<std::string>()(text)), text);
    hasLostModel = true;
    Salvage::NoteLoss();
}

void DataStore::OnModelChanged(const std::string& model, const std::string& id, const std::string& sk,
                               const JsonData& data)
{
    // shared_from_this needs a store that a shared_ptr owns.
    const auto publish = [&](const std::string& knownId, const std::string& knownSk)
    { PubSubCenter::Publish(ModelUpdateMessage(shared_from_this(), model, knownId, knownSk, data)); };

    publish(id, sk);
    // Whoever has observed the model since before the login knows it by the player's other id.
    for (auto convert : {QSConfigs::ConvertToActualUserId, QSConfigs::ConvertToFallbackUserId})
        if (convert(id) != id || convert(sk) != sk)
            publish(convert(id), convert(sk));
}

std::vector<DataStore::Address> DataStore::Addresses() const
{
    // The keys come from the table alone, so a model that was only noted would be missing.
    Checkpoint::Take();
    std::vector<Address> addresses;
    for (const std::string& key : _dataBase.Keys())
        if (std::vector<std::string> parts;
            key.starts_with(TablePrefix()) && boost::split(parts, key, boost::is_any_of(":")).size() == 3)
            addresses.push_back({GetModelName(parts[0]), parts[1], parts[2]});
    return addresses;
}

// The kept copies of unreadable models go too, since they share the table, and no subscriber is
// told.
void DataStore::Clear()
{
    Checkpoint::Take(); // or what it holds would come back with the next one
    std::scoped_lock guard(_lock);
    _dataBase.Clear();
    _dataCache.clear();
}
