#pragma once

#include "reports/notifications/INotificationCenter.h"

#include <functional>
#include <memory>

using GCancellable = struct _GCancellable;
using GDBusConnection = struct _GDBusConnection;
using GVariant = struct _GVariant;

/// The calls of org.freedesktop.Notifications. Each waits for its answer, so this lives on a thread of its own, whose
/// GLib context hears the clicks.
class NotificationBus
{
public:
    using Clicked = std::function<void(std::uint32_t number)>;

    /// `stop` breaks off whatever is being waited for.
    NotificationBus(const std::string& address, GCancellable* stop, Clicked clicked);
    ~NotificationBus();
    NotificationBus(const NotificationBus&) = delete;

    /// The address of the player's session bus; empty when there is none.
    static std::string SessionAddress();

    bool HasService();
    /// Gives the number under which the service knows it.
    std::optional<std::uint32_t> Notify(const GameNotification& notification, NotificationStyle style);
    void Close(std::uint32_t number);

private:
    /// None when the call fails or its answer is of another type.
    std::shared_ptr<GVariant> Call(const char* method, GVariant* arguments, const char* answerType);

    GCancellable* const _stop;
    const Clicked _clicked;
    GDBusConnection* _connection = nullptr;
    unsigned _subscription = 0;
    bool _readsMarkup = false;
};
