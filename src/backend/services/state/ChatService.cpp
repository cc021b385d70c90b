/*
 * Moves one connection through the four states of `ConnectionState`. `Connect` and `Disconnect`
 * are coroutines that share `_state`: whichever finds the other at work waits frame by frame until
 * the state has settled. `Initialize` has to come first, since both use the client it stores.
 */
#include "backend/services/state/ChatService.h"

#include "backend/services/state/ChatMessageDispatcher.h"
#include "engine/core/Log.h"
#include "engine/core/Types.h"

REGISTER_TYPE(ChatService)

void ChatService::Initialize(const std::string& appId, std::shared_ptr<ChatClient> client)
{
    _client = std::move(client);
    _dispatcher = std::make_shared<ChatMessageDispatcher>();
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
            // Noted before the wait, because afterwards `Disconnected` could mean either a failed
            // attempt or a finished farewell. Only the failure ends this call; after a farewell it
            // goes on to connect.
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
    _dispatcher->Register(*_client);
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
    // Reached after a failed farewell too, or a waiting `Connect` would never leave its loop.
    _state = ConnectionState::Disconnected;
}
