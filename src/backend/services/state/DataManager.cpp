/*
 * Ties the scripts, the action queue and the synchronized models together for the game. An action
 * first flushes the batcher and then goes through the `ActionRunner`, on the caller's thread or on
 * one of `CallThreads`. A model is read by turning its key into an address, which the scripts work
 * out, and asking the `SynchronizationManager` for it. Updates arrive through the `PubSubCenter`
 * and wait in the callback queue before they reach observers.
 */
#include "backend/services/state/DataManager.h"

#include "backend/services/state/ActionBatcher.h"
#include "backend/services/state/ActionQueue.h"
#include "backend/services/state/ActionRunner.h"
#include "backend/services/state/CallbackQueue.h"
#include "backend/services/state/QSConfigs.h"
#include "backend/services/state/QSRuntime.h"
#include "backend/services/state/SynchronizationManager.h"
#include "engine/core/CallThreads.h"
#include "engine/core/Ref.h"

namespace
{
// Where a method also looks at `_disposed`, this check comes first, so a wrong call throws even
// after the end.
void Require(bool isGiven)
{
    if (!isGiven)
        throw std::logic_error("Arguments must be non-null");
}

/// `{}` in a call is null, and the rules want an object.
Json Argument(const Json& input)
{
    return input.is_null() ? Json::object() : input;
}

// A null key means the current player: for the user "u1" it becomes {"uid": "u1"}. Any other key
// stays as it is.
Json KeyOrDefault(const Json& key)
{
    return key.is_null() ? Json{{"uid", QSConfigs::UserId()}} : key;
}
}

/// Who hears of which model. The hub knows it by this record, since an observer may end at any time.
struct DataManager::Observation
{
    Ref<IDataObserver> observer; // main thread only
    std::string model;
    Json key;
    // Adding and removing compare this and not the key, so two keys that lead to the same address
    // count as one.
    std::string topic;
};

// The destructor doesn't run for an object whose constructor throws. Hence the catch disposes of
// what `Start` has made so far and unlocks the options again.
DataManager::DataManager(const ScriptLoader& scripts) : _callbackQueue(std::make_shared<CallbackQueue>())
{
    QSLockableOption::Lock();
    try
    {
        Start(scripts);
    }
    catch (...)
    {
        Dispose();
        throw;
    }
}

DataManager::~DataManager()
{
    Dispose();
}

void DataManager::Start(const ScriptLoader& scripts)
{
    _actionQueue = ActionQueue::Start();
    // This callback needs `_actionRunner` and `_batcher`, which are made further down.
    _synchronizationManager =
        SynchronizationManager::Start([this](const std::string& action) { return DoActionAsync(action); });

    QSRuntime::Client client;
    client.queueAction = std::bind_front(&DataManager::SendActionLater, this);
    client.getModel =
        [models = _synchronizationManager](const std::string& model, const std::string& id, const std::string& sk)
    { return models->GetModelAsync(model, id, sk); };
    client.setModel = [models = _synchronizationManager](const std::string& model, const std::string& id,
                                                         const std::string& sk, const JsValue::Text& data)
    { models->SetModelAsync(model, id, sk, data); };
    client.setAside = std::bind_front(&SynchronizationManager::SetAside, _synchronizationManager);
    _qsRuntime = std::make_shared<QSRuntime>(client, scripts);
    _actionRunner = std::make_shared<ActionRunner>(_actionQueue, _qsRuntime);
    // The user is read when a batch runs, not when its inputs were added. `DoActionAsync` reads it
    // at the call instead.
    _batcher = std::make_shared<ActionBatcher>([runner = _actionRunner](const std::string& action, const Json& inputs)
                                               { runner->Run(action, inputs, QSConfigs::UserId()); });

    // Comes last, because the fetch actions named by the scripts are sent through the callback
    // above, and by now all it uses exists.
    const JsonData fetching = JsonData::Parse(_qsRuntime->GetFetchModelActionMetadata());
    _synchronizationManager->StartSynchronization(
        fetching["actions"].ToValue<std::vector<std::string>>(),
        fetching["modelToActionMap"].ToValue<std::map<std::string, std::string>>());
}

void DataManager::Dispose()
{
    // Only the first call does anything, so the one `Lock` of the constructor meets one `Unlock`.
    // The parts are tested for null below because `Start` may have failed before making them.
    if (std::exchange(_disposed, true))
        return;
    // The scripts first, since they use all the others. Whatever is still on its way shares what it needs.
    if (_qsRuntime)
        _qsRuntime->Dispose();
    if (_synchronizationManager)
        _synchronizationManager->Dispose();
    if (_actionQueue)
        _actionQueue->Dispose();
    for (const auto& observation : _observations)
        PubSubCenter::Unsubscribe(observation.get());
    QSLockableOption::Unlock();
}

JsonData DataManager::DoAction(const std::string& action, const Json& input)
{
    Require(!action.empty());
    if (_disposed)
        return {};
    // Inputs that were batched earlier run before this action, so it sees their effects.
    _batcher->Flush();
    // The runner takes an array of inputs and gives a list of results. One input goes in here, so
    // the first result is the answer.
    const std::vector<JsonData> results =
        _actionRunner->Run(action, Json::array({Argument(input)}), QSConfigs::UserId());
    _callbackQueue->Flush();
    ActionDone.Raise();
    return results.empty() ? JsonData() : results.front();
}

Task<JsonData> DataManager::DoActionAsync(const std::string& action, const Json& input)
{
    Require(!action.empty());
    return SendActionAsync(action, Json::array({Argument(input)}), QSConfigs::UserId());
}

// The inputs are the text of a whole array, not of one input as in `DoActionAsync`. Without them
// "[{}]" runs the action once with an empty object. Nobody waits for the result; it is asked for
// only so that a failure gets logged.
void DataManager::SendActionLater(const std::string& action, const std::optional<std::string>& inputs,
                                  const std::string& source)
{
    SendActionAsync(action, Json::parse(inputs.value_or("[{}]")), source)
        .Then([](const Task<JsonData>& ended) { Guarded("An action of the scripts failed", [&] { ended.Result(); }); });
}

Task<JsonData> DataManager::SendActionAsync(const std::string& action, const Json& inputs, const std::string& source)
{
    const Task<JsonData> task;
    // The thread gets shared pointers and copies, not `this`, so it can finish after the manager
    // is gone. The copied `task` is the one the caller holds: `Run` ends it with the result or the
    // exception.
    CallThreads::Run({},
                     [runner = _actionRunner, batcher = _batcher, action, inputs, source, task](std::stop_token)
                     {
                         task.Run(
                             [&]
                             {
                                 batcher->Flush();
                                 const std::vector<JsonData> results = runner->Run(action, inputs, source);
                                 return results.empty() ? JsonData() : results.front();
                             });
                     });
    return task;
}

void DataManager::DoAction(const std::string& action, const Json& input, int batchSize, float batchInterval)
{
    Require(!action.empty());
    if (batchSize < 0 || batchInterval < 0)
        throw std::logic_error("BatchSize and batchInterval must be non-negative");
    if (_disposed)
        return;
    // The interval comes in seconds and is cut to whole milliseconds: 0.25 becomes 250.
    _batcher->DoAction(action, Argument(input), std::size_t(batchSize),
                       std::chrono::milliseconds(int(batchInterval * 1000)));
    _callbackQueue->Flush();
}

// The scripts are asked once for each model and key text. A second call with the same key is
// answered from `_addresses`.
const DataManager::Address& DataManager::GetModelKey(const std::string& model, const Json& key)
{
    const std::string keyText = key.dump();
    if (const auto known = _addresses.find({model, keyText}); known != _addresses.end())
        return known->second;
    const JsonData address = JsonData::Parse(_qsRuntime->GetDbKey(model, keyText));
    return _addresses[{model, keyText}] = {address["_id"].ToText(), address["_sk"].ToText()};
}

JsonData DataManager::GetModel(const std::string& model, const Json& key)
{
    Require(!model.empty());
    if (_disposed)
        return {};
    const auto& [id, sk] = GetModelKey(model, KeyOrDefault(key));
    return _synchronizationManager->GetModel(model, id, sk);
}

// Returns the model as it is now, so the observer has a state to start from and hears of later
// changes by callback.
JsonData DataManager::AddDataObserver(IDataObserver* observer, const std::string& model, const Json& key)
{
    Require(observer && !model.empty());
    if (_disposed)
        return {};
    const Json fullKey = KeyOrDefault(key);
    const auto& [id, sk] = GetModelKey(model, fullKey);
    const std::string topic = ModelUpdateMessage::GetTopicName(model, id, sk);

    // Records of observers that have ended are cleared out here, with the next one added.
    std::erase_if(_observations, [](const auto& known) { return !known->observer; });
    const auto isSame = [&](const auto& known) { return known->observer.Get() == observer && known->topic == topic; };
    // Adding the same observer twice for one address changes nothing; a second record would tell
    // it of each update twice.
    if (std::none_of(_observations.begin(), _observations.end(), isSame))
    {
        const auto& observation =
            _observations.emplace_back(std::make_shared<Observation>(Observation{observer, model, fullKey, topic}));
        PubSubCenter::Subscribe(observation, topic,
                                [callbacks = _callbackQueue, known = std::weak_ptr(observation)](const Message& message)
                                {
                                    const auto* update = dynamic_cast<const ModelUpdateMessage*>(&message);
                                    if (!update)
                                        return;
                                    // The observer belongs to the main thread, so the subscription
                                    // doesn't touch it. It queues the data, and the queued call
                                    // looks for the observer.
                                    callbacks->Add(
                                        [known, data = update->data]
                                        {
                                            // The record or its observer may have ended since the
                                            // update was queued. Then the update is dropped.
                                            const auto observed = known.lock();
                                            if (IDataObserver* alive = observed ? observed->observer.Get() : nullptr)
                                                alive->DidUpdateModel(observed->model, observed->key, data);
                                        });
                                });
    }
    return _synchronizationManager->GetModel(model, id, sk);
}

void DataManager::RemoveDataObserver(IDataObserver* observer, const std::string& model, const Json& key)
{
    Require(observer && !model.empty());
    if (_disposed)
        return;
    const auto& [id, sk] = GetModelKey(model, KeyOrDefault(key));
    const std::string topic = ModelUpdateMessage::GetTopicName(model, id, sk);
    // Nothing happens when no record matches.
    std::erase_if(_observations,
                  [&](const auto& known) { return known->observer.Get() == observer && known->topic == topic; });
}

JsonData DataManager::RunStaticMethod(const std::string& module, const std::string& method, const Json& input)
{
    if (_disposed)
        return {};
    return JsonData::FromString(_qsRuntime->RunStaticMethod(module, method, input.dump()));
}

bool DataManager::IsSending() const
{
    return _actionQueue->IsSending();
}

std::vector<JsonData> DataManager::ModelsOfAll(const std::string& model)
{
    std::vector<JsonData> models;
    for (const auto& address : _synchronizationManager->Addresses())
        if (address.model == model)
            models.push_back(_synchronizationManager->GetModel(model, address.id, address.sk));
    // An address may have no data behind it; such entries are left out.
    std::erase_if(models, [](const JsonData& found) { return !found; });
    return models;
}

// Sends only the first of the fetch actions, so there must be at least one. The models are picked
// out of its answer, and since `Result` is called inside `Run`, a failure reaches the returned
// task.
Task<JsonData> DataManager::AskForModelsAsync()
{
    const Task<JsonData> models;
    DoActionAsync(*_synchronizationManager->FetchActions().begin())
        .Then([models](const Task<JsonData>& answer)
              { models.Run([&] { return SynchronizationManager::ModelsIn(answer.Result()); }); });
    return models;
}

// Starts all fetches at once and gives one task for each, in the order of the fetch actions.
std::vector<Task<>> DataManager::FetchModelsAsync()
{
    std::vector<Task<>> fetches;
    for (const std::string& action : _synchronizationManager->FetchActions())
        fetches.push_back(_synchronizationManager->StartSynchronization(action, true));
    return fetches;
}

Task<bool> DataManager::HandOverGame()
{
    const std::string player = QSConfigs::UserId();
    std::map<std::pair<std::string, std::string>, Json> models; // one may be stored under both ids of the player
    // Whatever id an address carries, the data is read under the player's own. If a model is
    // listed with the same `sk` under two ids that both convert to "u1", both lead to one entry in
    // `models`, and it is sent once. Addresses of other players are skipped.
    for (const auto& [model, id, sk] : _synchronizationManager->Addresses())
        if (const JsonData data = _synchronizationManager->GetModel(model, player, sk);
            data && QSConfigs::ConvertToActualUserId(id) == player)
            models[{model, sk}] = {{"model", model}, {"sk", sk}, {"data", data.ToValue<Json>()}};
    Json list = Json::array();
    for (auto& [address, model] : models)
        list.push_back(std::move(model));

    const Task<bool> taken;
    // Goes straight into the queue, past the batcher and the runner. The task becomes true or
    // false by the answer's `success`, and a failed request ends it with that exception.
    _actionQueue->QueueActionAsync(PendingAction("TakeOverGameAction", Json::array({{{"models", list}}}), player))
        .Then([taken](const Task<ActionAnswer>& answer) { taken.Run([&] { return answer.Result().success; }); });
    return taken;
}

void DataManager::InitializeGameState()
{
    DoAction("InitializeGameStateAction", {{"currentTs", DateTime::UtcNow().ToEpoch()}});
}

void DataManager::BeginAnew(const std::string& model, const JsonError& damage, const Json& key)
{
    Log::Error("The model {} can't be used and begins anew: {}", model, damage.what());
    const auto& [id, sk] = GetModelKey(model, KeyOrDefault(key));
    // Set aside before the game state is initialized, so that the action doesn't start from the
    // damaged model.
    _synchronizationManager->SetAside(model, id, sk);
    InitializeGameState();
}

void DataManager::Clear()
{
    if (_disposed)
        return;
    _actionQueue->Clear();
    _synchronizationManager->Clear();
    // The copy still holds the old game, and `DataBase::TakeCopy` could bring it back. A copy that
    // doesn't exist is no error.
    std::filesystem::remove(DataBase::CopyOf(QSConfigs::DBFilePath.Value()));
}
