/*
 * Chooses what to call the player back for, asks for leave first and follows a tap into the level.
 * A long enough wait among the queued notifications sets off the question, and the answer is kept
 * in Preferences. When the player leaves, ScheduleEverything fills the pending list if that is
 * allowed, and the base class then thins it out and passes it to the platform. On return, the
 * payload of the tapped notification names the appliance to which the camera moves.
 */
#include "reports/notifications/LocalNotificationsManager.h"

#include "engine/core/NumberText.h"
#include "engine/core/Preferences.h"
#include "engine/core/Rounding.h"
#include "frame/time/GameTime.h"
#include "hud/notifications/NotificationManager.h"
#include "items/model/BaseItemScript.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "params/IParameterManager.h"
#include "params/records/LocalNotificationParameters.h"
#include "progression/economy/EnergyManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/Turns.h"
#include "ui/menus/UIManager.h"
#include "ui/windows/QuestionWindow.h"
#include "world/CameraManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(LocalNotificationsManager)

namespace
{
constexpr const char* allowedSetting = "UserAllowedNotificationsViaGameDialog";
constexpr const char* lastAskedSetting = "LastAskedPermissionUtc";
constexpr const char* triggerSetting = "HitNotificationsTrigger";
constexpr const char* fakeClickSetting = "CreateFakeClickForNextForegrounding";
constexpr std::int64_t utcMark = std::int64_t(1) << 62; // added to the ticks of a stored date

auto Wording()
{
    return AppInterface::ParameterManager->Settings<PryxParameters::LocalNotificationParameters>();
}

std::string PayloadFor(std::int64_t applianceInstance)
{
    return fmt::format("{}{}", LocalNotificationsManager::GoToAppliancePrefix, applianceInstance);
}

void CoverEverything(QuestionWindow& window)
{
    window.shouldHideMenusBelowMenu = window.shouldDimBackground = true;
    window.Object().Add<Turns>();
}
}

void LocalNotificationsManager::Init()
{
    // The base Init already calls OnForegrounding when there is a platform, so a tap that was
    // waiting before the start is followed too.
    AppInterface::NotificationManager->StateChanged.Add(this, &LocalNotificationsManager::CheckForNewNotifications);
    NotificationsManager::Init();
}

// ---- What the player has said

bool LocalNotificationsManager::UserAllowedNotificationsViaGameDialog()
{
    return Preferences::GetInt(allowedSetting) == 1;
}

void LocalNotificationsManager::SetUserAllowedNotificationsViaGameDialog(bool allowed)
{
    Preferences::Set(allowedSetting, int(allowed));
}

DateTime LocalNotificationsManager::LastAskedPermissionUtc()
{
    // The mask keeps the bits below utcMark: a stored 2^62 + 5 gives 5, and a plain 5 would as
    // well. A missing entry or one that is no number gives 0, which HasAskedPermission takes for
    // never asked.
    return {ParseNumber<std::int64_t>(Preferences::GetText(lastAskedSetting, "0")).value_or(0) & (utcMark - 1)};
}

void LocalNotificationsManager::SetLastAskedPermissionUtc(DateTime time)
{
    Preferences::Set(lastAskedSetting, std::to_string(time == DateTime() ? 0 : time.ticks + utcMark));
}

bool LocalNotificationsManager::HitNotificationsTrigger()
{
    return Preferences::GetInt(triggerSetting) == 1;
}

void LocalNotificationsManager::SetHitNotificationsTrigger(bool hit)
{
    Preferences::Set(triggerSetting, int(hit));
}

bool LocalNotificationsManager::ShouldScheduleNotifications() const
{
    return UserAllowedNotificationsViaGameDialog() &&
           GetDeviceAuthorizationStatus() != DeviceAuthorizationStatus::Denied;
}

// ---- Asking

void LocalNotificationsManager::CheckForNewNotifications()
{
    if (HasAskedPermission())
        return;
    // Several timers may be queued. The first that is long enough sets the trigger, and the calls
    // for the rest return at once.
    for (const QueuedNotification& queued : AppInterface::NotificationManager->QueuedNotifications())
        if (queued.RequiredTime() != DateTime())
            RequestAuthorizationBasedOnTimer(queued.RequiredTime() - GameTime::Now());
}

void LocalNotificationsManager::RequestAuthorizationBasedOnTimer(TimeSpan timerDuration)
{
    // The wait is rounded to whole seconds: with a minimum of 600, a wait of 599.6 counts and one
    // of 599.4 doesn't. Short waits leave the trigger unset, so a later long one can still ask.
    if (HitNotificationsTrigger() ||
        ToNearest(timerDuration.TotalSeconds()) < Wording().MinTimerSecondsBeforeAskingUser())
        return;
    // Set before the question is shown, so a timer won't bring it again even if the player closes
    // it without an answer.
    SetHitNotificationsTrigger(true);
    if (!UserAllowedNotificationsViaGameDialog())
        RequestAuthorizationInGame();
}

void LocalNotificationsManager::RequestAuthorizationInGame(const Action& yesAction, const Action& noAction)
{
    // While a question is open, a second request is dropped together with its actions.
    if (!_asking.IsRunning())
        _asking = Run(Ask(yesAction, noAction));
}

Routine LocalNotificationsManager::Ask(Action yesAction, Action noAction)
{
    co_await NextFrame();
    const Ref<QuestionWindow> question = AppInterface::UIManager->ShowQuestionWindow(
        Wording().RequestAuthorizationTitleLocalizationKey(), Wording().RequestAuthorizationQuestionLocalizationKey(),
        [this, yesAction] { TakeAnswer(true, yesAction); }, [this, noAction] { TakeAnswer(false, noAction); }, false,
        CoverEverything);
    // The routine lasts as long as the window, because _asking.IsRunning() is what keeps a second
    // question away.
    while (question)
        co_await NextFrame();
}

void LocalNotificationsManager::TakeAnswer(bool isYes, const Action& then)
{
    // The answer is stored before the action runs, so the action can already rely on it. A yes
    // stays stored even when the device denies; the player is then told how to change that.
    SetUserAllowedNotificationsViaGameDialog(isYes);
    SetLastAskedPermissionUtc(DateTime::UtcNow());
    if (isYes && GetDeviceAuthorizationStatus() == DeviceAuthorizationStatus::Denied)
        AppInterface::UIManager->ShowAlertWindow(Wording().ChangeDeviceTitleLocalizationKey(),
                                                 Wording().ChangeDeviceInstructionLocalizationKey(), {}, false,
                                                 CoverEverything);
    if (then)
        then();
}

void LocalNotificationsManager::RequestDeviceAuthorization(const Action& onFinish)
{
    // This only reports the wrong order; the request goes on all the same.
    if (!UserAllowedNotificationsViaGameDialog())
        Log::Error("Notifications permission was requested from the device before asking the user.");
    NotificationsManager::RequestDeviceAuthorization(onFinish);
}

// ---- Calling

PendingNotification& LocalNotificationsManager::ScheduleNotification(const std::string& text, DateTime localTime,
                                                                     const std::string& title)
{
    // The reference is to the entry in the pending list itself, so the icons set here, and the
    // data a caller adds, are what is sent.
    PendingNotification& pending = NotificationsManager::ScheduleNotification(text, localTime, title);
    pending.Notification.SmallIcon = "icon_0";
    pending.Notification.LargeIcon = "icon_1";
    return pending;
}

void LocalNotificationsManager::OnBackgrounding()
{
    // Leave sends whatever the list holds after this call, so without leave from the player it has
    // to be emptied, including entries from other callers.
    if (ShouldScheduleNotifications())
        ScheduleEverything();
    else
        PendingNotifications.clear();
    NotificationsManager::OnBackgrounding();
}

void LocalNotificationsManager::ScheduleEverything()
{
    for (const QueuedNotification& queued : AppInterface::NotificationManager->QueuedNotifications())
    {
        if (queued.RequiredTime() == DateTime())
            continue;
        // The queue counts in game time, while the platform goes by the device's clock.
        auto& pending =
            ScheduleNotification(queued.text, GameTime::GetLocalTimeFromGameTime(queued.RequiredTime()), {});
        if (queued.userClickAction == UserClickAction::GoToAppliance)
            pending.Notification.Data = PayloadFor(queued.targetItemInstance);
    }
    // Full energy leaves no time to wait and gets no message.
    if (const TimeSpan untilFull = AppInterface::EnergyManager->TimeUntilFull(); untilFull > TimeSpan())
        ScheduleNotification(StringExtensions::GetLocalizedString(Wording().FullEnergyMessageLocalizationKey()),
                             LocalNow() + untilFull, {});

    // Both are counted from the moment of leaving: 86400 seconds is one day, 172800 two. Return
    // cancels the schedule, so they reach only a player who has stayed away that long. A blank key
    // in the parameters switches its reminder off.
    for (const auto& [reminder, seconds] :
         {std::pair(Wording().NotPlayedOneDayMessageLocalizationKey(), Reminder1Seconds),
          {Wording().NotPlayedTwoDaysMessageLocalizationKey(), Reminder2Seconds}})
        if (reminder.find_first_not_of(" \t\r\n") != reminder.npos)
            ScheduleNotification(StringExtensions::GetLocalizedString(reminder),
                                 LocalNow() + TimeSpan::FromSeconds(seconds), {});
}

// ---- Following a tap

void LocalNotificationsManager::OnForegrounding()
{
    NotificationsManager::OnForegrounding();
    // The base call above has to come first, as it fetches _lastNotification. A real tap with data
    // wins over the fake one, whose setting is removed either way and so serves a single return.
    const bool wasTapped = _lastNotification && !_lastNotification->Data.empty();
    const std::string payload = wasTapped ? _lastNotification->Data : Preferences::GetText(fakeClickSetting);
    Preferences::Remove(fakeClickSetting);
    if (!payload.starts_with(GoToAppliancePrefix))
        return;
    // From "GoToAppliance:42" the 14 characters of the prefix are cut and 42 is left. A rest that
    // is no number is ignored.
    if (const auto instanceId = ParseNumber<std::int64_t>(std::string_view(payload).substr(GoToAppliancePrefix.size())))
        Run(GoToAppliance(*instanceId));
}

Routine LocalNotificationsManager::GoToAppliance(std::int64_t instanceId)
{
    // After a fresh start the level may not be there yet. The appliance may also be gone since the
    // message was scheduled, and then the camera stays where it is.
    co_await Until([] { return GameLevel::Current && GameLevel::Current->IsSetup; });
    if (const auto* appliance = GameLevel::Current->Ground->ItemInstances().Get(instanceId))
        CameraManager::instance->MoveCameraToObject(**appliance, 0.5f);
}

std::string LocalNotificationsManager::CreateFakeClickForNextForegrounding()
{
    if (!GameLevel::Current)
        return {};
    // Takes the first appliance found cooking. The payload has the same form as a real one, so the
    // next return goes the same way as after a tap.
    for (const auto& [instanceId, item] : GameLevel::Current->Ground->ItemInstances())
        if (const auto* appliance = item->Find<ApplianceScript>(); appliance && appliance->IsCooking())
        {
            Preferences::Set(fakeClickSetting, PayloadFor(instanceId));
            return item->displayName;
        }
    return {};
}
