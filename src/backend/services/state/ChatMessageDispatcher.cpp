/*
 * Sorts incoming chat messages by the `customType` of their channel. `Register` gives a client one
 * root handler, which leads to `OnMessageReceived` and from there to the handlers stored under
 * that type, in the order they were added. Notifications take this way too and leave as a
 * `ChatNotificationMessage` whose topic is the message's own `customType`.
 */
#include "backend/services/state/ChatMessageDispatcher.h"

#include "backend/services/state/ChatNotificationMessage.h"
#include "engine/core/Log.h"

ChatMessageDispatcher::ChatMessageDispatcher()
{
    AddChannelHandler({{OnNotificationReceived}, "notifications"});
}

void ChatMessageDispatcher::AddChannelHandler(ChatChannelHandler handler)
{
    auto& ofItsType = _handlers[handler.CustomType];
    ofItsType.push_back(std::move(handler));
}

void ChatMessageDispatcher::Register(ChatClient& client)
{
    // The client may outlive the dispatcher, so it gets only a weak pointer. That needs a
    // dispatcher owned by a `shared_ptr`: otherwise `lock` finds nothing and each message is
    // dropped.
    const auto dispatch = [dispatcher = weak_from_this()](const ChatChannel& channel, const ChatMessage& message)
    {
        if (const auto self = dispatcher.lock())
            self->OnMessageReceived(channel, message);
    };
    client.AddChannelHandler("RootHandler", {dispatch});
}

void ChatMessageDispatcher::OnMessageReceived(const ChatChannel& channel, const ChatMessage& message) const
{
    const auto found = _handlers.find(channel.customType);
    if (channel.customType.empty() || found == _handlers.end())
        return;
    for (const auto handlers = found->second; const ChatChannelHandler& handler : handlers) // they may add others
        handler.onMessageReceived(channel, message);
}

void ChatMessageDispatcher::OnNotificationReceived(const ChatChannel&, const ChatMessage& message)
{
    if (!message.isFromAdmin)
        return Log::Error("Should never receive non-admin messages");
    PubSubCenter::Publish(ChatNotificationMessage(message.customType, message.text));
}
