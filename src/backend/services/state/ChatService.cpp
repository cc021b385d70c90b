#include "backend/services/state/ChatService.h"

#include "backend/services/state/ChatClient.h"
#include "backend/services/state/ChatNotificationMessage.h"
#include "engine/core/Log.h"
#include "engine/core/Types.h"

REGISTER_TYPE(ChatService)

void ChatService::Initialize(const std::string& appId, std::shared_ptr<ChatClient> client)
{
    _client = client ? std::move(client) : std::make_shared<ChatClient>();
    _client->onMessageReceived = OnMessageReceived;
    _client->Initialize(appId);
}

Routine ChatService::Connect(std::optional<std::string> userId)
{
    while (_state != ConnectionState::Disconnected)
    {
        if (IsConnected() && _userId == userId)
            co_return;
        if (IsConnected())
            co_await Disconnect();
        else
        {
            const bool isAttempt = _state == ConnectionState::Connecting;
            co_await NextFrame();
            if (isAttempt && _state == ConnectionState::Disconnected)
                co_return; // it has failed, and so would this one
        }
    }
    _userId = userId;
    if (!userId)
        co_return;

    _state = ConnectionState::Connecting;
    try
    {
        co_await _client->Connect(*userId);
        _state = ConnectionState::Connected;
    }
    catch (...)
    {
        _state = ConnectionState::Disconnected;
        throw;
    }
}

Routine ChatService::Disconnect()
{
    while (_state == ConnectionState::Connecting || _state == ConnectionState::Disconnecting)
        co_await NextFrame();
    if (_state == ConnectionState::Disconnected)
        co_return;

    _state = ConnectionState::Disconnecting;
    try
    {
        co_await _client->Disconnect();
    }
    catch (const std::exception& failure)
    {
        Log::Warning("The chat was left without goodbye: {}", failure.what());
    }
    _state = ConnectionState::Disconnected;
}

void ChatService::OnMessageReceived(const ChatMessage& message)
{
    if (message.channelType != "notifications")
        return;
    if (!message.isFromAdmin)
        return Log::Error("Should never receive non-admin messages");
    PubSubCenter::Publish(ChatNotificationMessage(message.customType, message.text));
}
