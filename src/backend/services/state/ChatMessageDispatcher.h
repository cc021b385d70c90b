#pragma once

#include "backend/services/state/ChatClient.h"

#include <map>

/// Hears the messages of all channels of one type.
struct ChatChannelHandler : ChannelHandler
{
    std::string CustomType;
};

/// Brings each message of the chat to the handlers of its channel's type. The server's notifications have one from the
/// beginning, which passes them on to the `PubSubCenter`.
class ChatMessageDispatcher : public std::enable_shared_from_this<ChatMessageDispatcher>
{
public:
    ChatMessageDispatcher();

    void AddChannelHandler(ChatChannelHandler handler);
    /// Listens to this client from now on.
    void Register(ChatClient& client);

private:
    void OnMessageReceived(const ChatChannel& channel, const ChatMessage& message) const;
    static void OnNotificationReceived(const ChatChannel& channel, const ChatMessage& message);

    std::map<std::string, std::vector<ChatChannelHandler>> _handlers;
};
