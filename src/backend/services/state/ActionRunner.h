#pragma once

#include "backend/services/state/JsonData.h"

class ActionQueue;
class QSRuntime;
struct PendingAction;

/// The road of one action: to the service, unless the game is played offline, and through the rules on this device.
/// Any thread may use it but the scripts' own.
class ActionRunner
{
public:
    ActionRunner(std::shared_ptr<ActionQueue> queue, std::shared_ptr<QSRuntime> runtime)
        : _actionQueue(std::move(queue)), _qsRuntime(std::move(runtime))
    {
    }

    /// Runs the action with a list of inputs, one for each call that it stands for. An ordinary action is done when
    /// this returns and has no results. One that only the server can answer is waited for, however long it takes.
    std::vector<JsonData> Run(const std::string& action, const Json& inputs, const std::string& source) const;

private:
    std::vector<JsonData> RunOffline(const PendingAction& action) const;
    std::vector<JsonData> RunWithServer(const PendingAction& action, bool hasServerSeeds) const;
    std::string LocalExecuteAction(const PendingAction& action, const std::string& seeds) const;

    const std::shared_ptr<ActionQueue> _actionQueue;
    const std::shared_ptr<QSRuntime> _qsRuntime;
};
