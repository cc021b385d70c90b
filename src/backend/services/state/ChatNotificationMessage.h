#pragma once

#include "backend/services/state/PubSubCenter.h"

/// What the game-state service tells this player: a JSON text. Its topic is one of those below.
struct ChatNotificationMessage : Message
{
    static constexpr const char* update = "quillstone-update";
    static constexpr const char* failure = "quillstone-failure";

    ChatNotificationMessage(std::string notificationTopic, std::string message)
        : Message(std::move(notificationTopic), std::make_shared<const std::string>("admin")), text(std::move(message))
    {
    }

    const std::string text;
};
