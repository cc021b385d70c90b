/*
 * Writes the server's models into a DataStore along two paths: models pushed in a notification go
 * in directly, while announced versions are compared with the local ones and may start a fetch
 * action. Each action has one Task in _syncActionTasks, by which a running fetch is shared,
 * awaited or cancelled. Script reads and writes first wait briefly for the fetch that belongs to
 * their model. _lock guards the two maps and is released before the sender, the store or a wait is
 * reached.
 */
#include "backend/services/state/SynchronizationManager.h"

#include "backend/services/state/ChatNotificationMessage.h"
#include "engine/core/Log.h"

using namespace std::chrono_literals;

namespace
{
std::string Required(const JsonData& element, std::string_view name)
{
    const JsonData value = element[name];
    if (!value)
        throw JsonError(fmt::format("The server tells of a model without \"{}\"", name));
    return value.ToText();
}
}

std::shared_ptr<SynchronizationManager> SynchronizationManager::Start(ActionSender sender)
{
    // The fetch callbacks rely on weak_from_this, which needs an object owned by a shared_ptr.
    // Without such an owner they would get an empty pointer and drop their answers.
    const auto manager = std::make_shared<SynchronizationManager>(std::move(sender));
    for (const char* topic : {ChatNotificationMessage::update, ChatNotificationMessage::failure})
        PubSubCenter::Subscribe(manager, topic,
                                [manager = manager.get()](const Message& message) {
                                    Guarded("The server's models can't be taken over",
                                            [&] { manager->HandleSynchronizationMessage(message); });
                                });
    return manager;
}

void SynchronizationManager::Dispose()
{
    // Unsubscribing comes first, so that no later push starts a new fetch once the running ones
    // are cancelled.
    PubSubCenter::Unsubscribe(this);
    CancelFetches();
    _dataStore->Dispose();
}

JsonData SynchronizationManager::GetModel(const std::string& model, const std::string& id, const std::string& sk)
{
    return _dataStore->GetModel(model, id, sk);
}

void SynchronizationManager::Clear()
{
    // An answer that arrives after this finds its task done and is dropped, instead of refilling
    // the emptied store.
    CancelFetches();
    _dataStore->Clear();
}

void SynchronizationManager::CancelFetches()
{
    std::scoped_lock guard(_lock);
    for (const auto& [action, fetch] : _syncActionTasks)
        fetch.Cancel();
}

SynchronizationManager::Text SynchronizationManager::GetModelAsync(const std::string& model, const std::string& id,
                                                                   const std::string& sk)
{
    WaitForSynchronization(model);
    return _dataStore->GetText(model, id, sk);
}

void SynchronizationManager::SetModelAsync(const std::string& model, const std::string& id, const std::string& sk,
                                           const Text& data)
{
    WaitForSynchronization(model);
    _dataStore->SetModel(model, id, sk, data);
}

void SynchronizationManager::WaitForSynchronization(const std::string& model)
{
    Task<> fetch;
    {
        std::scoped_lock guard(_lock);
        const auto action = _modelToActionMap.find(model);
        if (action == _modelToActionMap.end())
            return;
        const auto task = _syncActionTasks.find(action->second);
        if (task == _syncActionTasks.end())
            return;
        // The task is copied so that the wait happens without _lock; otherwise the other users of
        // the maps could stand still for up to 100 ms.
        fetch = task->second;
    }
    fetch.WaitFor(100ms);
}

void SynchronizationManager::StartSynchronization(const std::vector<std::string>& actions,
                                                  std::map<std::string, std::string> modelToAction)
{
    {
        std::scoped_lock guard(_lock);
        _modelToActionMap = std::move(modelToAction);
    }
    // The lock is released by now because the overload takes it itself, and a std::mutex can't be
    // locked twice by one thread.
    for (const std::string& action : actions)
        StartSynchronization(action, false);
}

std::set<std::string> SynchronizationManager::FetchActions()
{
    std::scoped_lock guard(_lock);
    std::set<std::string> actions;
    for (const auto& [table, action] : _modelToActionMap)
        actions.insert(action);
    return actions;
}

Task<> SynchronizationManager::StartSynchronization(const std::string& action, bool force)
{
    Task<> taken;
    {
        std::scoped_lock guard(_lock);
        const auto running = _syncActionTasks.find(action);
        if (running != _syncActionTasks.end() && !running->second.IsDone())
        {
            if (!force)
                return running->second;
            running->second.Cancel(); // its answer would be the older one
        }
        // The map and the callback below hold copies of one Task, so cancelling the map's copy
        // shows as done in the callback.
        _syncActionTasks[action] = taken;
    }
    _actionSender(action).Then(
        [self = weak_from_this(), taken](const Task<JsonData>& fetched)
        {
            const auto manager = self.lock();
            if (!manager || taken.IsDone())
                return; // forgotten meanwhile
            taken.Run([&] { manager->OverwriteData(ModelsIn(fetched.Result())); });
        });
    return taken;
}

JsonData SynchronizationManager::ModelsIn(const JsonData& result)
{
    if (!result.IsObject() || !result["models"])
        throw std::runtime_error("The service has sent no models");
    return result["models"];
}

void SynchronizationManager::HandleSynchronizationMessage(const Message& message)
{
    const auto* notification = dynamic_cast<const ChatNotificationMessage*>(&message);
    if (!notification)
        throw std::logic_error("Synchronization message must be admin notifications");
    const JsonData push = JsonData::Parse(notification->text);
    // When a push has both, the models win and the versions aren't looked at.
    if (const JsonData models = push["models"])
        OverwriteData(models);
    else if (const JsonData versions = push["modelVersions"])
        CheckModelVersions(versions);
}

void SynchronizationManager::OverwriteData(const JsonData& models)
{
    for (const JsonData& model : models.ToListEnumerable())
    {
        // A model without data is stored as none. Entries are written one by one: if the second of
        // three lacks its "sk", the first stays stored and the third isn't reached.
        const JsonData data = model["data"];
        _dataStore->SetModel(Required(model, "model"), Required(model, "id"), Required(model, "sk"),
                             data ? Text(data.ToJson()) : Text());
    }
}

void SynchronizationManager::CheckModelVersions(const JsonData& versions)
{
    for (const JsonData& announced : versions.ToListEnumerable())
    {
        const std::string table = DataStore::GetTableName(Required(announced, "model"));
        std::string action;
        {
            std::scoped_lock guard(_lock);
            const auto found = _modelToActionMap.find(table);
            if (found == _modelToActionMap.end())
                throw std::logic_error("No action for fetching model " + DataStore::GetModelName(table));
            action = found->second;
        }
        const JsonData local = GetModel(table, Required(announced, "id"), Required(announced, "sk"));
        if (!local)
            return void(StartSynchronization(action, false));
        // Local version 4 against an announced 5 starts a fetch, 5 against 5 doesn't. Several
        // outdated models of one action can share a fetch, as an unfinished one is returned
        // instead of a new one.
        if (local["ver"].ToValue<std::int64_t>() < announced["data"]["ver"].ToValue<std::int64_t>())
            StartSynchronization(action, false);
    }
}
