#pragma once

#include "engine/scene/Component.h"

#include <memory>
#include <optional>

class ChatClient;
struct ChatMessage;

/// The line on which the game-state service tells this device about answers and changed models. What it says goes to
/// the `PubSubCenter`, as a `ChatNotificationMessage`. A failed attempt to connect is not repeated: the next one comes
/// with the next login or return to the game.
class ChatService : public Component
{
public:
    /// Without a client of its own it has the silent one.
    void Initialize(const std::string& appId, std::shared_ptr<ChatClient> client = nullptr);

    /// Takes leave of another user first. Nothing happens without a user.
    RoutineHandle ConnectAsync(std::optional<std::string> userId) { return Run(Connect(std::move(userId))); }
    RoutineHandle DisconnectAsync() { return Run(Disconnect()); }
    bool IsConnected() const { return _state == ConnectionState::Connected; }

    DESCRIBE(ChatService, (Component), (IsConnected))

private:
    enum class ConnectionState
    {
        Disconnected,
        Connecting,
        Connected,
        Disconnecting
    };

    Routine Connect(std::optional<std::string> userId);
    Routine Disconnect();
    static void OnMessageReceived(const ChatMessage& message);

    std::shared_ptr<ChatClient> _client;
    std::optional<std::string> _userId;
    ConnectionState _state = ConnectionState::Disconnected;
};
