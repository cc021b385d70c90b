#pragma once

#include "engine/core/Task.h"

#include <functional>
#include <string>

struct ChatMessage
{
    std::string channelType; // what its channel is for
    std::string customType;
    std::string text;
    bool isFromAdmin = false; // sent by the service itself, not by a player
};

/// The hosted chat that carries the server's news to players. There is none yet that this game could reach: this one
/// takes every user and stays silent. One that speaks overrides everything.
class ChatClient
{
public:
    virtual ~ChatClient() = default;

    virtual void Initialize(const std::string& /*appId*/) {}
    virtual Task<> Connect(const std::string& /*userId*/) { return Task<>::Done(); }
    virtual Task<> Disconnect() { return Task<>::Done(); }

    /// Called on the main thread.
    std::function<void(const ChatMessage&)> onMessageReceived;
};
