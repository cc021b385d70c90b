#include "backend/services/state/ActionQueue.h"

#include "backend/services/MorvoQuillstoneClient.h"
#include "backend/services/state/ChatNotificationMessage.h"
#include "backend/services/state/QSConfigs.h"

using namespace std::chrono_literals;

namespace
{
constexpr std::int64_t longestWait = std::int64_t(7) * 24 * 60 * 60; // seconds; older actions are not sent any more

std::string OldestKeyToSend()
{
    return PendingAction::TimestampOf((DateTime::UtcNow().ToEpoch() - longestWait) * 1000);
}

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

    if (QSConfigs::UseServer())
    {
        queue->_login = QSConfigs::OnActualUserIdChanged.Add([&queue = *queue](const std::string&)
                                                             { queue.SignWithActualUserId(); });
        queue->SignWithActualUserId();
        queue->QueuePersistedActions();
    }
    return queue;
}

ActionQueue::ActionQueue() : _actionStore(QSConfigs::DBFilePath.Value(), "PendingAction")
{
}

void ActionQueue::Dispose()
{
    PubSubCenter::Unsubscribe(this);
    _login.End();
    _stop.request_stop();
    GiveUpWaiting();
    std::scoped_lock guard(_lock);
    _actionStore.Dispose();
}

void ActionQueue::QueuePersistedActions()
{
    const auto database = DataBase::Open(QSConfigs::DBFilePath.Value());
    const auto giveUp = [&]
    {
        // Purchases are kept, since the support may need their receipts.
        PersistentDictionary actions(database, "PendingAction"); // `_actionStore` is locked before the database
        if (actions.RemoveBefore(OldestKeyToSend(), "Action", "ApplyIAPPurchaseAction"))
            QSConfigs::OnActionsGivenUp.RaiseOrThrow();
    };
    Guarded("Old actions can't be deleted", [&] { database->Together(giveUp); });
    for (PendingAction& action : _actionStore.List(&PendingAction::Order, false, OldestKeyToSend()))
    {
        PendingAction::ContinueAfter(action);
        Begin({std::move(action), {}});
    }
}

/// A temporary id is forgotten when somebody else logs in, and with it whose these actions were.
void ActionQueue::SignWithActualUserId()
{
    if (!QSConfigs::CanConvertId())
        return;
    std::scoped_lock guard(_lock);
    for (PendingAction& action : _actionStore.List(OldestKeyToSend()))
        if (const std::string sender = QSConfigs::ConvertToActualUserId(action.Source);
            std::exchange(action.Source, sender) != sender)
            Guarded("An action can't be stored", [&] { _actionStore.Upsert(action); });
}

Task<ActionAnswer> ActionQueue::QueueActionAsync(PendingAction action)
{
    const Task<ActionAnswer> answer;
    {
        std::scoped_lock guard(_lock);
        if (_stop.stop_requested())
            return Task<ActionAnswer>::Done();
        action.Source = QSConfigs::ConvertToActualUserId(action.Source);
        Guarded("An action can't be stored", [&] { _actionStore.Upsert(action); });
        if (action.HasAsyncResponse)
            _pendingAsyncActions[action.Key] = answer;
    }
    Begin({std::move(action), answer});
    return answer;
}

bool ActionQueue::IsSending()
{
    std::scoped_lock guard(_lock);
    return _isSendingOrdered;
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
        if (std::scoped_lock guard(_lock); !_stop.stop_requested())
            Guarded("A sent action can't be forgotten", [&] { _actionStore.Delete(sending.action.Key); });
        if (!sending.action.HasAsyncResponse)
            sending.answer.Complete({true, results});
    }
    catch (const TaskCancelled&)
    {
        sending.answer.Complete({});
    }
    catch (const std::exception& refusal)
    {
        Log::Warning("The service refused {}: {}", sending.action.Action, refusal.what());
        sending.answer.Fail(std::current_exception());
    }
}

JsonData ActionQueue::SendRequestNow(const PendingAction& action, std::stop_token stop)
{
    const Quillstone::DoActionsRequest request = RequestOf(action);
    std::string token, lastFailure;
    for (;; CallThreads::Wait(100ms, stop))
    {
        try
        {
            const auto client = UpdateQSClient();
            if (!client || (action.Ordered && QSConfigs::HoldsActions))
                continue;
            if (client->Config().userId != QSConfigs::ConvertToActualUserId(action.Source))
                throw TaskCancelled();
            token = client->Config().authToken;
            const Quillstone::DoActionsResponse answer = client->DoActions(request, stop);
            if (answer.httpStatusCode == 0) // somebody has swallowed its failure
                throw std::runtime_error("Unexpected null response");
            return JsonData(ToJson(answer.results));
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
            if (failure.statusCode == 401)
                MainThread::Post([token] { QSConfigs::OnTokenRefused.Raise(token); });
            else if (failure.statusCode >= 400 && failure.statusCode < 500)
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

/// None while the player is not logged in.
std::shared_ptr<const Quillstone::MorvoQuillstoneClient> ActionQueue::UpdateQSClient()
{
    const MorvoConfigs identity = MorvoConfigs::Current();
    if (!QSConfigs::HasActualUserId() || QSConfigs::UserId() != identity.userId || identity.authToken.empty())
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
    const bool isRejected = notification->topic == ChatNotificationMessage::failure;
    if (isRejected)
        QSConfigs::OnRemoteActionRejected(push["message"].ToText());

    const std::string creationTimestamp = push["creationTimestamp"].ToText();
    const std::string deduplicationId = push["deduplicationId"].ToText();
    if (creationTimestamp.empty() || deduplicationId.empty())
        return; // it tells of models only
    std::scoped_lock guard(_lock);
    if (const auto waiting =
            _pendingAsyncActions.extract(PendingAction::GetActionId(creationTimestamp, deduplicationId)))
        waiting.mapped().Complete({!isRejected, push["results"]});
}

void ActionQueue::Clear()
{
    GiveUpWaiting();
    _actionStore.DeleteAll();
}

void ActionQueue::GiveUpWaiting()
{
    std::scoped_lock guard(_lock);
    for (const Sending& sending : std::exchange(_ordered, {}))
        sending.answer.Complete({});
    for (const auto& [key, answer] : std::exchange(_pendingAsyncActions, {}))
        answer.Complete({});
}
