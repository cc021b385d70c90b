#pragma once

#include "engine/scene/Component.h"

#include <memory>
#include <optional>

class ChatClient;
class ChatMessageDispatcher;

enum class ConnectionState
{
    Disconnected,
    Connecting,
    Connected,
    Disconnecting
};

/// The line on which the game-state service tells this device about answers and changed models. What it says goes to
/// the `PubSubCenter`, as a `ChatNotificationMessage`. A failed attempt to connect is not repeated: the next one comes
/// with the next login or return to the game.
class ChatService : public Component
{
public:
    void Initialize(const std::string& appId, std::shared_ptr<ChatClient> client);

    /// Takes leave of another user first. Nothing happens without a user.
    RoutineHandle ConnectAsync(std::optional<std::string> userId) { return Run(Connect(std::move(userId))); }
    RoutineHandle DisconnectAsync() { return Run(Disconnect()); }

    /// Of the current or the last attempt.
    const std::optional<std::string>& UserId() const { return _userId; }
    ConnectionState State() const { return _state; }
    ChatMessageDispatcher& MessageDispatcher() const { return *_dispatcher; }
    bool IsConnected() const { return _state == ConnectionState::Connected; }

    DESCRIBE(ChatService, (Component), (IsConnected))

private:
    Routine Connect(std::optional<std::string> userId);
    Routine Disconnect();

    std::shared_ptr<ChatClient> _client;
    std::shared_ptr<ChatMessageDispatcher> _dispatcher;
    std::optional<std::string> _userId;
    ConnectionState _state = ConnectionState::Disconnected;
};
