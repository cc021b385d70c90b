#pragma once

#include "backend/services/state/FIFOTaskScheduler.h"
#include "backend/services/state/JsEngine.h"

class ScriptLoader;

/// Runs the action scripts on a thread of their own. Every call waits until the scripts have answered; a failure of
/// theirs is thrown as a ScriptError.
class QSRuntime
{
public:
    using Text = JsValue::Text;

    /// What the scripts ask of the game, on the script thread. All data is JSON text; a model without data is none.
    struct Client
    {
        std::function<void(const std::string& action, const Text& inputs, const std::string& source)> queueAction = {};
        std::function<Text(const std::string& model, const std::string& id, const std::string& sk)> getModel = {};
        std::function<void(const std::string& model, const std::string& id, const std::string& sk, const Text& data)>
            setModel = {};
        /// For a model that no rule can use.
        std::function<void(const std::string& model, const std::string& id, const std::string& sk)> setAside = {};
    };

    /// Loads the scripts and lets them set themselves up.
    QSRuntime(Client client, const ScriptLoader& scripts);

    /// Ends the scripts. Whoever waits for them, or asks them later, gets a TaskCancelled.
    void Dispose() { _backgroundScheduler.Dispose(); }

    /// Several calls in one go: each visit of the other thread costs more than a rule. Gives what `calls` gives.
    template<class Calls>
    auto Together(Calls&& calls)
    {
        return _backgroundScheduler.Dispatch(calls);
    }

    /// Changes the models as the action's rule says. Gives a list with one result for each input.
    std::string ExecuteAction(const std::string& action, const std::string& inputs, const std::string& seeds,
                              const std::string& creationTimestamp, const std::string& deduplicationId,
                              const std::string& source);
    std::string GetRngSeeds(const std::string& action, const std::string& inputs);
    std::string GetActionMeta(const std::string& action, const std::string& inputs);
    std::string GetDbKey(const std::string& model, const std::string& key);
    std::string GetFetchModelActionMetadata();
    std::string RunStaticMethod(const std::string& className, const std::string& methodName, const std::string& input);

private:
    class Report;
    using Members = std::vector<std::pair<const char*, JsValue::Argument>>;

    void Start(const Client& client, const ScriptLoader& scripts);
    /// Calls a script function that reports its answer to a callback.
    std::string Ask(const char* function, Members arguments);
    std::string Await(const Report& report);

    void StartTimers();
    /// Runs the timers that are due. False when there were none at all.
    bool Tick();
    void ScheduleUpdate();
    void Update();

    std::optional<JsEngine> _jsRuntime;
    JsValue _runtime; // the object on which the scripts and the game find each other's functions
    JsValue _tick;
    bool _isUpdateScheduled = false;
    FIFOTaskScheduler _backgroundScheduler{"QSRuntime"}; // stops before the engine goes
};
