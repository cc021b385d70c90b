#pragma once

#include "backend/services/state/DataStore.h"
#include "engine/core/Task.h"

/// Keeps this device's models in step with the server's: takes over models that the server pushes, and has the
/// scripts fetch those of which it announces a newer version.
class SynchronizationManager : public std::enable_shared_from_this<SynchronizationManager>
{
public:
    using Text = DataStore::Text;
    /// Runs an action that fetches models; its result lists them.
    using ActionSender = std::function<Task<JsonData>(const std::string& action)>;

    static std::shared_ptr<SynchronizationManager> Start(ActionSender sender);
    explicit SynchronizationManager(ActionSender sender) : _actionSender(std::move(sender)) {}
    void Dispose();

    JsonData GetModel(const std::string& model, const std::string& id, const std::string& sk);
    void SetAside(const std::string& model, const std::string& id, const std::string& sk)
    {
        _dataStore->SetAside(model, id, sk);
    }
    std::vector<DataStore::Address> Addresses() const { return _dataStore->Addresses(); }
    /// Deletes all models of this device.
    void Clear();

    /// What the scripts read and write. A model that is being fetched is waited for, but not for long.
    Text GetModelAsync(const std::string& model, const std::string& id, const std::string& sk);
    void SetModelAsync(const std::string& model, const std::string& id, const std::string& sk, const Text& data);

    /// Runs each of the fetch actions once. The map tells which one fetches the models of a table.
    void StartSynchronization(const std::vector<std::string>& actions,
                              std::map<std::string, std::string> modelToAction);
    /// Ends when the fetched models are taken over. A fetch that is on its way already will do, unless it is forced.
    Task<> StartSynchronization(const std::string& action, bool force);
    /// Of the result of such an action. Throws when it has none.
    static JsonData ModelsIn(const JsonData& result);
    /// Every action that fetches some model.
    std::set<std::string> FetchActions();

private:
    void CancelFetches();
    void WaitForSynchronization(const std::string& model);
    void HandleSynchronizationMessage(const Message& message);
    void OverwriteData(const JsonData& models);
    void CheckModelVersions(const JsonData& versions);

    const std::shared_ptr<DataStore> _dataStore = std::make_shared<DataStore>();
    const ActionSender _actionSender;
    std::mutex _lock; // of what follows
    std::map<std::string, Task<>> _syncActionTasks;
    std::map<std::string, std::string> _modelToActionMap;
};
