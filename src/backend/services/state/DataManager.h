#pragma once

#include "backend/services/state/IDataObserver.h"
#include "backend/services/state/JsonData.h"
#include "backend/services/state/ScriptLoader.h"
#include "engine/core/Event.h"
#include "engine/core/Task.h"

class ActionBatcher;
class ActionQueue;
class ActionRunner;
class CallbackQueue;
class QSRuntime;
class SynchronizationManager;

/// The game-state client. Currencies, energy, quests and the like are models that only named actions change; the rules
/// of the actions are the scripts under content/Scripts. Set `QSConfigs` before you make one, on the main thread.
///
///     AppInterface::DataManager->DoAction("SetGoldAction", {{"amount", total}});
///
/// Managers that mirror one model derive from `QSPersistedManager`.
class DataManager
{
public:
    explicit DataManager(const ScriptLoader& scripts = ScriptLoader());
    ~DataManager();
    /// From here on nothing happens any more and no model is found, so that frames which still run do no harm.
    void Dispose();

    /// An action has changed the models, and their observers know it.
    Event<> ActionDone;

    /// Runs an action. The models are changed and their observers told when this returns. Throws when the rule fails.
    /// The members of `input` go to the rule in their order. Ordinary actions give none.
    JsonData DoAction(const std::string& action, const Json& input = Json::object());
    /// The same without waiting.
    Task<JsonData> DoActionAsync(const std::string& action, const Json& input = Json::object());
    /// For calls that come in quick succession: up to `batchSize` of them travel as one action, `batchInterval` seconds
    /// after the first at the latest. Until then the models stay as they are.
    void DoAction(const std::string& action, const Json& input, int batchSize, float batchInterval);

    /// None when there is no such model. Without a key it is the player's own.
    JsonData GetModel(const std::string& model, const Json& key = {});
    template<class T>
    std::optional<T> GetModel(const std::string& model, const Json& key = {})
    {
        const JsonData data = GetModel(model, key);
        return data ? std::optional(data.ToValue<T>()) : std::nullopt;
    }

    /// Gives the model as it is now. The observer, a component or another object that a Ref can follow, hears of all
    /// changes until it ends.
    JsonData AddDataObserver(IDataObserver* observer, const std::string& model, const Json& key = {});
    void RemoveDataObserver(IDataObserver* observer, const std::string& model, const Json& key = {});

    /// What is stored under this name of everybody who has played here.
    std::vector<JsonData> ModelsOfAll(const std::string& model);

    /// Calls a function of a module of rules, by the module's name.
    JsonData RunStaticMethod(const std::string& module, const std::string& method, const Json& input = Json::object());

    /// Whether the service has yet to hear of something that was played.
    bool IsSending() const;
    /// What the service knows of the player's game: a list of {"model", "id", "sk", "data"}.
    Task<JsonData> AskForModelsAsync();
    /// Replaces the models of this device by the service's; one task for each action that fetches some. What has not
    /// been sent by then is played in vain.
    std::vector<Task<>> FetchModelsAsync();

    /// Brings the player's whole game to the service, behind all that waits. True when it was taken.
    Task<bool> HandOverGame();

    /// A new game gets its models, an old one what the rules have added since.
    void InitializeGameState();
    /// For a stored model that can't be used: a copy of it is kept, and it is what it is in a new game.
    void BeginAnew(const std::string& model, const JsonError& damage, const Json& key = {});

    /// Deletes the models and what waits to be sent; for developers.
    void Clear();

private:
    struct Address
    {
        std::string id, sk;
    };
    struct Observation;

    void Start(const ScriptLoader& scripts);
    const Address& GetModelKey(const std::string& model, const Json& key);
    /// What the scripts ask for while they run. `inputs` is a JSON list.
    void SendActionLater(const std::string& action, const std::optional<std::string>& inputs,
                         const std::string& source);
    Task<JsonData> SendActionAsync(const std::string& action, const Json& inputs, const std::string& source);

    bool _disposed = false;
    std::shared_ptr<ActionQueue> _actionQueue;
    std::shared_ptr<SynchronizationManager> _synchronizationManager;
    std::shared_ptr<QSRuntime> _qsRuntime;
    std::shared_ptr<ActionRunner> _actionRunner;
    std::shared_ptr<ActionBatcher> _batcher;
    const std::shared_ptr<CallbackQueue> _callbackQueue;
    std::vector<std::shared_ptr<Observation>> _observations;
    std::map<std::pair<std::string, std::string>, Address> _addresses; // of models, by their names and keys
};
