#pragma once

#include "backend/services/state/DataTable.h"
#include "backend/services/state/JsonData.h"
#include "backend/services/state/PendingAction.h"
#include "engine/core/Task.h"

#include <deque>
#include <stop_token>

struct Message;
namespace Quillstone
{
class MorvoQuillstoneClient;
}

/// Brings actions to the game-state service. Each one is on the disk before it is sent for the first time and until
/// the service has accepted it, so that none is lost by a crash or without a network; the next start sends it again.
/// Any thread may use it. What is on its way when it is disposed ends by itself.
class ActionQueue : public std::enable_shared_from_this<ActionQueue>
{
public:
    /// Begins with what earlier runs have left.
    static std::shared_ptr<ActionQueue> Start();
    ActionQueue();
    void Dispose();

    /// Ordered actions travel one after the other, in the order of these calls; the others at once. The task gives a
    /// list of {"result", "seed"}, or none when the sending was given up. It fails when the service refuses the action
    /// (a 4xx status); after all other failures there is another try, without end.
    Task<JsonData> QueueActionAsync(const PendingAction& action);
    /// Forgets everything that waits.
    void Clear();

private:
    struct Sending
    {
        PendingAction action;
        Task<JsonData> results;
    };

    void Begin(Sending sending);
    void SendOrdered(std::stop_token stop);
    void Send(const Sending& sending, std::stop_token stop);
    JsonData SendRequestNow(const PendingAction& action, std::stop_token stop);
    std::shared_ptr<const Quillstone::MorvoQuillstoneClient> CurrentClient();
    void HandlePush(const Message& message);

    DataTable<PendingAction> _actionStore;
    std::stop_source _stop;
    std::mutex _lock; // of what follows
    std::deque<Sending> _ordered;
    bool _isSendingOrdered = false;
    std::map<std::string, Task<JsonData>> _pendingAsyncActions; // whose results come as a push, by their keys
    std::shared_ptr<const Quillstone::MorvoQuillstoneClient> _qsClient;
};
