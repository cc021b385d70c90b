#include "backend/services/state/ActionRunner.h"

#include "backend/services/state/PendingAction.h"
#include "backend/services/state/QSConfigs.h"
#include "backend/services/state/QSRuntime.h"
#include "engine/core/Pool.h"

std::vector<JsonData> ActionRunner::Run(const std::string& name, const Json& inputs, const std::string& source)
{
    const PendingAction action(name, inputs, source);
    const JsonData meta = JsonData::Parse(_qsRuntime->GetActionMeta(name, action.SerializedInputs));
    const bool isReadOnly = meta["actionType"].ToText() == "readonly";
    // LATER(backend): send it to the service when there is one
    const std::string results = LocalExecuteAction(action, _qsRuntime->GetRngSeeds(name, action.SerializedInputs));
    return isReadOnly ? JsonData::Parse(results).ToList() : std::vector<JsonData>();
}

std::string ActionRunner::LocalExecuteAction(const PendingAction& action, const std::string& seeds)
{
    return _qsRuntime->ExecuteAction(action.Action, action.SerializedInputs, seeds, action.CreationTimestamp(),
                                     action.DeduplicationId(), QSConfigs::ConvertToActualUserId(action.Source));
}

Task<JsonData> ActionRunner::RunAsync(const std::string& action, const Json& inputs, const std::string& source)
{
    return Pool::Run(
        [self = shared_from_this(), action, inputs, source]
        {
            const auto results = self->Run(action, inputs, source);
            return results.empty() ? JsonData() : results.front();
        });
}
