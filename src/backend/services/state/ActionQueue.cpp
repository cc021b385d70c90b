#include "backend/services/state/ActionQueue.h"

#include "backend/services/MorvoQuillstoneClient.h"
#include "backend/services/state/ChatNotificationMessage.h"
#include "backend/services/state/QSConfigs.h"

using namespace std::chrono_literals;

namespace
{
constexpr std::int64_t longestWait = std::int64_t(7) * 24 * 60 * 60; // seconds; older actions stay where they are

Quillstone::DoActionsRequest RequestOf(const PendingAction& action)
{
    Quillstone::DoActionsRequest request{
        action.Action, action.CreationTimestamp(), action.DeduplicationId(), {}, action.Version};
    for (const Json& input : Json::parse(action.SerializedInputs))
        request.inputs.push_back(input.dump());
    return request;
}
}

std::shared_ptr<ActionQueue> ActionQueue::Start()
{
    const auto queue = std::make_shared<ActionQueue>();
    for (const char* topic : {ChatNotificationMessage::update, ChatNotificationMessage::failure})
        PubSubCenter::Subscribe(
            queue, topic,
            [queue = queue.get()](const Message& message)
            { Guarded("The answer to an action can't be read", [&] { queue->HandlePush(message); }); });

    if (!QSConfigs::UseServer())
        return queue;
    const std::int64_t oldest = (DateTime::UtcNow().ToEpoch() - longestWait) * 1000;
    for (PendingAction& action : queue->_actionStore.List(&PendingAction::Order))
        if (action.Epoch > oldest)
            queue->Begin({std::move(action), {}});
    return queue;
}

ActionQueue::ActionQueue() : _actionStore(QSConfigs::DBFilePath.Value(), "PendingAction")
{
}

void ActionQueue::Dispose()
{
    PubSubCenter::Unsubscribe(this);
    _stop.request_stop();
}

Task<JsonData> ActionQueue::QueueActionAsync(const PendingAction& action)
{
    Guarded("An action can't be stored", [&] { _actionStore.Upsert(action); });
    const Sending sending{action, {}};
    if (action.HasAsyncResponse)
    {
        std::scoped_lock guard(_lock);
        _pendingAsyncActions[action.Key] = sending.results;
    }
    Begin(sending);
    return sending.results;
}

void ActionQueue::Begin(Sending sending)
{
    const auto self = shared_from_this();
    if (!sending.action.Ordered)
        return CallThreads::Run(_stop.get_token(),
                                [self, sending](std::stop_token stop) { self->Send(sending, stop); });

    std::scoped_lock guard(_lock);
    _ordered.push_back(std::move(sending));
    if (!std::exchange(_isSendingOrdered, true))
        CallThreads::Run(_stop.get_token(), [self](std::stop_token stop) { self->SendOrdered(stop); });
}

void ActionQueue::SendOrdered(std::stop_token stop)
{
    while (true)
    {
        Sending next;
        {
            std::scoped_lock guard(_lock);
            _isSendingOrdered = !_ordered.empty();
            if (!_isSendingOrdered)
                return;
            next = std::move(_ordered.front());
            _ordered.pop_front();
        }
        Send(next, stop);
    }
}

void ActionQueue::Send(const Sending& sending, std::stop_token stop)
{
    try
    {
        const JsonData results = SendRequestNow(sending.action, stop);
        Guarded("A sent action can't be forgotten", [&] { _actionStore.Delete(sending.action.Key); });
        if (!sending.action.HasAsyncResponse)
            sending.results.Complete(results);
    }
    catch (const TaskCancelled&)
    {
        sending.results.Complete({});
    }
    catch (const std::exception& refusal)
    {
        Log::Warning("The service refused {}: {}", sending.action.Action, refusal.what());
        sending.results.Fail(std::current_exception());
    }
}

JsonData ActionQueue::SendRequestNow(const PendingAction& action, std::stop_token stop)
{
    const Quillstone::DoActionsRequest request = RequestOf(action);
    std::string lastFailure;
    for (;; CallThreads::Wait(100ms, stop))
    {
        try
        {
            if (const auto client = CurrentClient())
                return JsonData(ToJson(client->DoActions(request, stop).results));
        }
        catch (const TaskCancelled&)
        {
            throw;
        }
        catch (const HttpRequestException&)
        {
        }
        catch (const Quillstone::MorvoQuillstoneException& failure)
        {
            if (failure.statusCode >= 400 && failure.statusCode < 500)
                throw;
            CallThreads::Wait(500ms, stop);
        }
        catch (const std::exception& failure)
        {
            if (std::exchange(lastFailure, failure.what()) != failure.what())
                Log::Error("{} can't be sent: {}", action.Action, failure.what());
        }
    }
}

/// None until the player has logged in.
std::shared_ptr<const Quillstone::MorvoQuillstoneClient> ActionQueue::CurrentClient()
{
    const MorvoConfigs identity = MorvoConfigs::Current();
    if (!QSConfigs::HasActualUserId() || QSConfigs::UserId() != identity.userId)
        return nullptr;
    std::scoped_lock guard(_lock);
    if (!_qsClient || _qsClient->Config().userId != identity.userId ||
        _qsClient->Config().authToken != identity.authToken)
        _qsClient = std::make_shared<Quillstone::MorvoQuillstoneClient>();
    return _qsClient;
}

void ActionQueue::HandlePush(const Message& message)
{
    const auto* notification = dynamic_cast<const ChatNotificationMessage*>(&message);
    if (!notification)
        return;
    const JsonData push = JsonData::Parse(notification->text);
    if (notification->topic == ChatNotificationMessage::failure)
        QSConfigs::OnRemoteActionRejected(push["message"].ToText());

    const std::string creationTimestamp = push["creationTimestamp"].ToText();
    const std::string deduplicationId = push["deduplicationId"].ToText();
    if (creationTimestamp.empty() || deduplicationId.empty())
        return; // it tells of models only
    std::scoped_lock guard(_lock);
    if (const auto waiting =
            _pendingAsyncActions.extract(PendingAction::GetActionId(creationTimestamp, deduplicationId)))
        waiting.mapped().Complete(push["results"]);
}

void ActionQueue::Clear()
{
    std::deque<Sending> forgotten;
    {
        std::scoped_lock guard(_lock);
        forgotten.swap(_ordered);
    }
    _actionStore.DeleteAll();
    for (const Sending& sending : forgotten)
        sending.results.Complete({});
}
