/*
 * Keeps the list of pending notifications and trades it with the platform as focus comes and goes.
 * On leaving, OnBackgrounding may add to the list, then what is past or too frequent is dropped
 * and the rest is scheduled. On return the schedule is cancelled, only entries marked Reschedule
 * stay, and the last tap is fetched for subclasses to follow. Focus changes count only once
 * Initialized() holds.
 */
#include "reports/notifications/NotificationsManager.h"

#include "frame/time/GameTime.h"

REGISTER_TYPE(NotificationsManager)

void NotificationsManager::Init()
{
    _platform = Find<INotificationCenter>();
    if (!_platform)
        return;
    _platform->Open(
        {DefaultAndroidChannelID, DefaultAndroidChannelName, DefaultAndroidChannelDescription, AndroidStyle});
    // The start counts as a return, so a tap from before it is not lost.
    OnForegrounding();
    OnForegrounded();
    AddRateLimitationRule(MaxNotificationsRule1, SecondsForRule1);
    AddRateLimitationRule(MaxNotificationsRule2, SecondsForRule2);
}

DateTime NotificationsManager::LocalNow()
{
    return GameTime::GetLocalTimeFromGameTime(GameTime::Now());
}

PendingNotification& NotificationsManager::ScheduleNotification(const std::string& text, DateTime localTime,
                                                                const std::string& title)
{
    PendingNotifications.push_back({{.Id = ++_lastId, .Title = title, .Body = text, .DeliveryTime = localTime}});
    return PendingNotifications.back();
}

void NotificationsManager::AddRateLimitationRule(int maxNotifications, int seconds)
{
    // A negative number leaves the rule out. A maximum of 0 is a rule, and it forbids every
    // notification that has a time.
    if (maxNotifications >= 0 && seconds >= 0)
        _rateLimitRules.push_back({maxNotifications, seconds});
}

NotificationsManager::DeviceAuthorizationStatus NotificationsManager::GetDeviceAuthorizationStatus() const
{
    return _platform && _platform->IsEnabled() ? DeviceAuthorizationStatus::Authorized
                                               : DeviceAuthorizationStatus::Denied;
}

void NotificationsManager::RequestDeviceAuthorization(const Action& onFinish)
{
    if (onFinish)
        onFinish();
}

void NotificationsManager::OnApplicationFocus(bool hasFocus)
{
    if (Initialized())
        hasFocus ? Return() : Leave();
}

// ---- The player leaves

void NotificationsManager::Leave()
{
    // This comes first so that what a subclass adds here is filtered like the rest.
    OnBackgrounding();
    DropWhatIsDue();
    DropWhatComesTooOften();
    const DateTime now = LocalNow();
    // An entry without a time gets a delay of zero and is shown at once.
    for (const PendingNotification& pending : PendingNotifications)
        _platform->Schedule(pending.Notification, pending.Notification.DeliveryTime.value_or(now) - now);
    OnBackgrounded();
}

void NotificationsManager::OnBackgrounded()
{
    Backgrounded.Raise();
    _inForeground = false;
}

void NotificationsManager::DropWhatIsDue()
{
    PendingNotifications.remove_if(
        [now = LocalNow()](const PendingNotification& pending)
        { return pending.Notification.DeliveryTime && pending.Notification.DeliveryTime <= now; });
}

void NotificationsManager::DropWhatComesTooOften()
{
    // False sorts before true, so timed entries come first, earliest in front, and those without a
    // time last. The loop below stops at the first of these, so they are neither limited nor
    // counted.
    const auto order = [](const PendingNotification& pending)
    { return std::pair(!pending.Notification.DeliveryTime, pending.Notification.DeliveryTime); };
    PendingNotifications.sort([&](const auto& a, const auto& b) { return order(a) < order(b); });

    std::vector<DateTime> kept;
    for (auto pending = PendingNotifications.begin();
         pending != PendingNotifications.end() && pending->Notification.DeliveryTime;)
    {
        const DateTime time = *pending->Notification.DeliveryTime;
        const auto forbids = [&](const RateLimitRule& rule)
        {
            // With one allowed per 600 seconds and times 0, 300 and 700, the first is kept, 300 is
            // dropped, and 700 is kept, being 700 after the last one kept. Dropped entries don't
            // count, and a gap of exactly 600 is enough.
            const auto isNear = [&](DateTime before) { return time - before < TimeSpan::FromSeconds(rule.Seconds); };
            return std::ranges::count_if(kept, isNear) >= rule.MaxNotifications;
        };
        if (std::ranges::any_of(_rateLimitRules, forbids))
            pending = PendingNotifications.erase(pending);
        else
        {
            kept.push_back(time);
            ++pending;
        }
    }
}

// ---- The player returns

void NotificationsManager::Return()
{
    _platform->CancelAllScheduled();
    DropWhatIsDue();
    PendingNotifications.remove_if([](const PendingNotification& pending) { return !pending.Reschedule; });
    // Focus can come without a Leave before it, as after Init, which has already done this part.
    // Running it again would overwrite the last tap.
    if (_inForeground)
        return;
    OnForegrounding();
    OnForegrounded();
}

void NotificationsManager::OnForegrounding()
{
    _inForeground = true;
    // The platform gives a tap only once, so it is kept here until the next return replaces it,
    // with nothing if there was no tap.
    _lastNotification = _platform->TakeLastTapped();
    if (DismissAllDisplayedNotificationsOnForegrounding)
        _platform->Dismiss({});
    else if (_lastNotification && _lastNotification->Id)
        _platform->Dismiss(_lastNotification->Id);
    Foregrounding.Raise();
}
