#pragma once

#include "engine/core/PerGame.h"
#include "engine/scene/Component.h"
#include "reports/notifications/INotificationCenter.h"

#include <memory>

/// Shows messages through the desktop's own service. A minimised game has no frames, so a thread watches the clock. It
/// ends with the game, and what was scheduled with it.
class DesktopNotifications : public Component, public INotificationCenter
{
public:
    /// Another bus than the session's. Without one, a game that has no window leaves the desktop alone.
    static inline PerGame<std::string> busAddress;

    DesktopNotifications();
    ~DesktopNotifications() override;

    void Open(const NotificationChannel& channel) override;
    bool IsEnabled() const override;
    void Schedule(const GameNotification& notification, TimeSpan delay) override;
    void CancelAllScheduled() override;
    void Dismiss(std::optional<int> id) override;
    std::optional<GameNotification> TakeLastTapped() override;

    DESCRIBE(DesktopNotifications, (Component), ())

private:
    class Courier;

    void OnApplicationFocus(bool focused) override;

    std::unique_ptr<Courier> _courier;
};
