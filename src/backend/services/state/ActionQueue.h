#pragma once

#include "backend/services/state/DataTable.h"
#include "backend/services/state/JsonData.h"
#include "backend/services/state/PendingAction.h"
#include "engine/core/Event.h"
#include "engine/core/Task.h"

#include <deque>
#include <stop_token>

struct Message;
namespace Quillstone
{
class MorvoQuillstoneClient;
}

/// How the service has taken an action.
struct ActionAnswer
{
    bool success = false; // not when a push rejected it, or the sending was given up
    JsonData results;     // a list of {"result", "seed"}; may be none
};

/// Brings actions to the game-state service. Each one is on the disk before it is sent for the first time and until
/// the service has accepted it, so that none is lost by a crash or without a network; the next start sends it again.
/// An action travels only under the token of the player who made it; those of others wait on the disk for their return.
/// Start and dispose it on the main thread; in between any thread may use it. What is on its way then ends by itself.
class ActionQueue : public std::enable_shared_from_this<ActionQueue>
{
public:
    /// Begins with what earlier runs have left.
    static std::shared_ptr<ActionQueue> Start();
    ActionQueue();
    void Dispose();

    /// Ordered actions travel one after the other, in the order of these calls; the others at once. The task fails when
    /// the service refuses the action (a 4xx status); after all other failures there is another try, without end, and
    /// after a 401 it comes with the next session.
    Task<ActionAnswer> QueueActionAsync(PendingAction action);
    /// Whether an ordered action is still on its way.
    bool IsSending();
    /// Forgets everything that waits.
    void Clear();

private:
    struct Sending
    {
        PendingAction action;
        Task<ActionAnswer> answer;
    };

    void QueuePersistedActions();
    void SignWithActualUserId();
    void Begin(Sending sending);
    void SendOrdered(std::stop_token stop);
    void Send(const Sending& sending, std::stop_token stop);
    JsonData SendRequestNow(const PendingAction& action, std::stop_token stop);
    std::shared_ptr<const Quillstone::MorvoQuillstoneClient> UpdateQSClient();
    void HandlePush(const Message& message);
    void GiveUpWaiting();

    DataTable<PendingAction> _actionStore;
    Subscription _login;
    std::stop_source _stop;
    std::mutex _lock; // of what follows
    std::deque<Sending> _ordered;
    bool _isSendingOrdered = false;
    std::map<std::string, Task<ActionAnswer>> _pendingAsyncActions; // whose results come as a push, by their keys
    std::shared_ptr<const Quillstone::MorvoQuillstoneClient> _qsClient;
};
