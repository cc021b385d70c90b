#include "backend/services/state/ActionRunner.h"

#include "backend/services/state/ActionQueue.h"
#include "backend/services/state/QSConfigs.h"
#include "backend/services/state/QSRuntime.h"

namespace
{
/// One member of each of the server's results, which are JSON texts; null where it is missing.
Json Collect(const JsonData& results, std::string_view member)
{
    Json collected = Json::array();
    for (const JsonData& result : results.ToListEnumerable())
    {
        const JsonData text = result.IsObject() ? result[member] : JsonData();
        collected.push_back(text ? JsonData::Parse(text.ToText()).ToValue<Json>() : Json());
    }
    return collected;
}
}

std::vector<JsonData> ActionRunner::Run(const std::string& name, const Json& inputs, const std::string& source) const
{
    PendingAction action(name, inputs, source);
    if (!QSConfigs::UseServer())
        return _qsRuntime->Together([&] { return RunOffline(action); });

    const JsonData meta = JsonData::Parse(_qsRuntime->GetActionMeta(name, action.SerializedInputs));
    action.Ordered = meta["actionType"].ToText() != "readonly";
    return RunWithServer(action, meta["seedType"].ToText() == "server");
}

std::vector<JsonData> ActionRunner::RunOffline(const PendingAction& action) const
{
    const JsonData meta = JsonData::Parse(_qsRuntime->GetActionMeta(action.Action, action.SerializedInputs));
    const std::string seeds = _qsRuntime->GetRngSeeds(action.Action, action.SerializedInputs);
    const std::string results = LocalExecuteAction(action, seeds);
    return meta["actionType"].ToText() == "readonly" ? JsonData::Parse(results).ToList() : std::vector<JsonData>();
}

std::vector<JsonData> ActionRunner::RunWithServer(const PendingAction& action, bool hasServerSeeds) const
{
    const Task<ActionAnswer> answer = _actionQueue->QueueActionAsync(action);
    if (action.Ordered && !hasServerSeeds)
    {
        const Json noSeeds(JsonData::Parse(action.SerializedInputs).Size(), nullptr);
        LocalExecuteAction(action, noSeeds.dump());
        return {};
    }
    const auto [success, results] = answer.Result();
    if (!success || !results)
        return {};
    if (action.Ordered)
        LocalExecuteAction(action, Collect(results, "seed").dump());
    return JsonData(Collect(results, "result")).ToList();
}

std::string ActionRunner::LocalExecuteAction(const PendingAction& action, const std::string& seeds) const
{
    return _qsRuntime->ExecuteAction(action.Action, action.SerializedInputs, seeds, action.CreationTimestamp(),
                                     action.DeduplicationId(), QSConfigs::ConvertToActualUserId(action.Source));
}
