#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Described.h"

#include <optional>
#include <string>

/// A message that reaches the player outside of the game.
struct GameNotification
{
    std::optional<int> Id = {};
    std::string Title = {}, Body = {};
    std::optional<DateTime> DeliveryTime = {}; // on the device's clock; none is at once
    std::string SmallIcon = {}, LargeIcon = {};
    std::string Data = {}; // comes back when it is tapped
};

enum class NotificationStyle
{
    None = 0,
    NoSound = 2,
    Default = 3,
    Popup = 4
};
DESCRIBE_ENUM(NotificationStyle, None, NoSound, Default, Popup)

struct NotificationChannel
{
    std::string id, name, description;
    NotificationStyle style = NotificationStyle::Default;
};

/// Whoever shows messages while the player looks elsewhere. No call waits for it.
class INotificationCenter
{
public:
    virtual ~INotificationCenter() = default;
    virtual void Open(const NotificationChannel& channel) = 0;
    /// What is scheduled will be shown.
    virtual bool IsEnabled() const = 0;

    virtual void Schedule(const GameNotification& notification, TimeSpan delay) = 0;
    virtual void CancelAllScheduled() = 0;
    /// Takes back what is being shown: the one with this id, or all.
    virtual void Dismiss(std::optional<int> id) = 0;
    /// The one that the player has tapped since the last call.
    virtual std::optional<GameNotification> TakeLastTapped() = 0;
};
