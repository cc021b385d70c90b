#pragma once

#include "backend/services/state/JsonData.h"
#include "backend/services/state/PersistentDictionary.h"
#include "backend/services/state/PubSubCenter.h"

#include <atomic>
#include <unordered_map>

/// A model has changed. `data` is none when it was removed.
struct ModelUpdateMessage : Message
{
    ModelUpdateMessage(std::shared_ptr<const void> publisher, std::string model, std::string id, std::string sk,
                       JsonData data);
    static std::string GetTopicName(const std::string& model, const std::string& id, const std::string& sk);

    const std::string model, id, sk;
    const JsonData data;
};

/// This device's copy of the game state: JSON models, each found by its name, an id and a sort key. Every change is
/// announced when the call returns, and stored with all others of its frame. Any thread may use it.
///
/// What was written under the player's temporary id is found under the actual one as well.
class DataStore : public std::enable_shared_from_this<DataStore>
{
public:
    using Text = std::optional<std::string>;

    static constexpr const char* table = "models"; // of the game's database

    DataStore();
    ~DataStore() { hasLostModel = false; }
    /// Lets go of the file. What has changed is stored before.
    void Dispose();

    JsonData GetModel(const std::string& model, const std::string& id, const std::string& sk);
    /// The same as JSON text.
    Text GetText(const std::string& model, const std::string& id, const std::string& sk);
    /// `data` is JSON text; none removes the model.
    void SetModel(const std::string& model, const std::string& id, const std::string& sk, const Text& data);
    /// Removes a model that can't be used, and keeps its text under another key.
    void SetAside(const std::string& model, const std::string& id, const std::string& sk);
    void Clear();
    /// What is stored of everybody who has played here. A model's address is its storage key, taken apart.
    struct Address
    {
        std::string model, id, sk;
    };
    std::vector<Address> Addresses() const;

    /// A model could not be used and begins anew.
    static bool HasLostModel() { return hasLostModel; }

    // A model may also be given by the name of its table; both name the same one.
    static std::string GetTableName(const std::string& modelOrTableName);
    static std::string GetModelName(const std::string& modelOrTableName);
    static std::string GetStorageKey(const std::string& model, const std::string& id, const std::string& sk);

private:
    struct Entry
    {
        std::string text;
        JsonData value;
    };
    using Found = std::shared_ptr<const Entry>;

    Found Find(const std::string& model, const std::string& id, const std::string& sk);
    Found FindStored(const std::string& key);
    void KeepCopy(const std::string& key, const std::string& text);
    void OnModelChanged(const std::string& model, const std::string& id, const std::string& sk, const JsonData& data);

    PersistentDictionary _dataBase;
    std::unordered_map<std::string, Found> _dataCache; // none for what was removed
    std::mutex _lock;
    static inline std::atomic<bool> hasLostModel = false;
};
