#pragma once

#include "backend/services/state/JsonData.h"
#include "engine/core/Task.h"

class QSRuntime;
struct PendingAction;

/// The road of one action: to the service, unless the game is played offline, and through the rules on this device.
/// Any thread may use it but the scripts' own.
class ActionRunner : public std::enable_shared_from_this<ActionRunner>
{
public:
    explicit ActionRunner(std::shared_ptr<QSRuntime> runtime) : _qsRuntime(std::move(runtime)) {}

    /// Runs the action with a list of inputs, one for each call that it stands for. An ordinary action is done when
    /// this returns and has no results. One that only the server can answer is waited for, however long it takes.
    std::vector<JsonData> Run(const std::string& action, const Json& inputs, const std::string& source);
    /// The same on a thread of its own. Gives the first result, if there is one.
    Task<JsonData> RunAsync(const std::string& action, const Json& inputs, const std::string& source);

private:
    std::string LocalExecuteAction(const PendingAction& action, const std::string& seeds);

    const std::shared_ptr<QSRuntime> _qsRuntime;
};
