#pragma once

#include "engine/core/Task.h"

#include <functional>
#include <string>

struct ChatChannel
{
    std::string customType; // what it is for
};

struct ChatMessage
{
    std::string customType;
    std::string text;
    bool isFromAdmin = false; // sent by the service itself, not by a player
};

struct ChannelHandler
{
    /// Called on the main thread.
    std::function<void(const ChatChannel&, const ChatMessage&)> onMessageReceived;
};

/// The hosted chat that carries the server's news to players. There is none yet that this game could reach: this one
/// takes every user and stays silent. One that speaks overrides everything.
class ChatClient
{
public:
    /// Makes the client that the game starts with. A build with a chat service puts its own maker here.
    static inline std::function<std::shared_ptr<ChatClient>()> Make = [] { return std::make_shared<ChatClient>(); };

    virtual ~ChatClient() = default;

    virtual void Initialize(const std::string& /*appId*/) {}
    virtual Task<> Connect(const std::string& /*userId*/) { return Task<>::Done(); }
    virtual Task<> Disconnect() { return Task<>::Done(); }
    /// Takes the place of an earlier handler with the same identifier.
    virtual void AddChannelHandler(const std::string& /*identifier*/, ChannelHandler) {}
};
