#pragma once

#include "engine/scene/Component.h"
#include "hud/notifications/QueuedNotification.h"

class Button;
class Label;

/// A short message that goes by itself, and at once when it is true no longer. A tap leads to what it is about.
class NotificationWindow : public Component
{
public:
    float lifetime = 5; // seconds
    Ref<Label> notificationText;
    Ref<Button> clickButton;
    QueuedNotification notification;

    void Dismiss();

    DESCRIBE(NotificationWindow, (Component), (lifetime, notificationText, clickButton))

private:
    void OnFrame() override;
};
