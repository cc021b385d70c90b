/*
 * Fills the settings window once when it is created, then passes each tap on to the service behind
 * it. OnCreated decides which parts appear: a missing service leaves its label empty or its button
 * hidden, and the tap handlers rely on that. The mute toggle and the notification icon mirror the
 * state held by their managers, so the window keeps no copy of its own.
 */
#include "hud/SettingsMenu.h"

#include "backend/services/identity/UserIDService.h"
#include "backend/services/identity/windows/AccountWindows.h"
#include "engine/core/Preferences.h"
#include "engine/platform/Browser.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "frame/AppInterface.h"
#include "frame/config/BuildTexts.h"
#include "frame/quality/QualitySettingsManager.h"
#include "params/dlc/IDLCManager.h"
#include "reports/feedback/HelpDeskManager.h"
#include "reports/feedback/IHelpDesk.h"
#include "reports/notifications/LocalNotificationsManager.h"
#include "ui/SoundManager.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(SettingsMenu)

void SettingsMenu::OnCreated()
{
    constexpr std::size_t shortHash = 5;
    const ::UserIDService* account = AppInterface::UserIDService.Get().get();
    userIDText->SetText(account ? account->UserID(false).value_or("") : "");
    // A hash that begins 3fa9c1e7 shows as [3fa9c]; a shorter one is shown whole.
    versionText->SetText(fmt::format("v{} [{}]", FENWOBLE_VERSION, GitUtil::GitHash().substr(0, shortHash)));
    const IDLCManager* downloads = AppInterface::DLCManager.Get().get();
    const IDLCConfig* levels = downloads ? downloads->CurrentConfig() : nullptr;
    contentVersionText->SetText(levels ? ContentVersion(*levels) : "");
    Show(contentVersionText, levels && levels->Mode() == DLCMode::Remote); // else they are the game's own

    // Set without notice so that showing the current state does not run the toggle's listeners as
    // a tap would.
    muteButton->SetWithoutNotice(AppInterface::SoundManager && AppInterface::SoundManager->IsMuted());
    ShowNotificationsState();

    const ::QualitySettingsManager* device = QualitySettingsManager::Main;
    const bool showsDevice = device && Preferences::GetInt("TV/Settings/ShowDeviceInfo") == 1;
    deviceInfoText->Object().SetActive(showsDevice);
    if (showsDevice)
        deviceInfoText->SetText(device->GetDeviceInfo(true, true));
    // The pages are `website` plus a path, so without it there is nothing to open.
    for (const auto& link : links)
        link->SetActive(!website.empty());
    // The button goes for good unless there is an account service with email linking switched on.
    if (accountButton && !(account && account->EmailLinkingEnabled()))
        Destroy(accountButton);

    const ::HelpDeskManager* help = AppInterface::HelpDeskManager;
    Show(helpButton, help);
    Show(myTicketsButton, help && help->HelpDesk().TakesTickets());
    helpButton->onClick.Raised.Add(this, &SettingsMenu::OpenHelpCenter);
    // OpenSupport takes tags and a click brings none, so the lambda passes an empty list.
    myTicketsButton->onClick.Raised.Add(this, [this] { OpenSupport({}); });
}

// Version "1_4_2" reads "1.4.2" in production; in other stages it keeps its underscores and the
// stage follows in brackets. With no version the mode stands in its place, and the stage is shown
// even for production.
std::string SettingsMenu::ContentVersion(const IDLCConfig& levels)
{
    std::string version = levels.Version();
    const std::string stage = ToJson(levels.Stage()).get<std::string>();
    if (version.empty())
        return fmt::format("{} [{}]", ToJson(levels.Mode()).get<std::string>(), stage);
    if (levels.Stage() != DLCStage::Production)
        return fmt::format("{} [{}]", version, stage);
    std::replace(version.begin(), version.end(), '_', '.');
    return version;
}

// The tap is played before the new state is set, so it still falls under the old one.
void SettingsMenu::MuteSound(bool isMuted)
{
    ::SoundManager::Play(&::SoundManager::MenuTap);
    if (AppInterface::SoundManager)
        AppInterface::SoundManager->SetIsMuted(isMuted);
}

void SettingsMenu::AskNotificationsPermission()
{
    ::SoundManager::Play(&::SoundManager::MenuTap);
    // The answer may come after the window has closed, so the callback holds a Ref and tests it.
    // Both callbacks are the same: the icon is read afresh from the manager whichever of them
    // runs.
    const auto refresh = [settings = Ref(this)]
    {
        if (settings)
            settings->ShowNotificationsState();
    };
    AppInterface::LocalNotificationsManager->RequestAuthorizationInGame(refresh, refresh);
}

void SettingsMenu::ShowNotificationsState()
{
    const ::LocalNotificationsManager* notifications = AppInterface::LocalNotificationsManager;
    Show(notificationsEnabledIcon, notifications && notifications->ShouldScheduleNotifications());
}

void SettingsMenu::OpenLicenseMenu()
{
    AppInterface::UIManager->ShowLicensesMenu();
}

// `website` must not end in a slash, since the path starts with one.
void SettingsMenu::LinkTerms()
{
    ::SoundManager::Play(&::SoundManager::MenuTap);
    Browser::Open(website + "/terms-of-service");
}

void SettingsMenu::LinkPrivacy()
{
    ::SoundManager::Play(&::SoundManager::MenuTap);
    Browser::Open(website + "/privacy-policy");
}

void SettingsMenu::OpenAccountMenu()
{
    ShowUserAccountMenu();
}

// Needs the help desk manager; OnCreated hides the button when there is none.
void SettingsMenu::OpenHelpCenter()
{
    ::SoundManager::Play(&::SoundManager::MenuTap);
    AppInterface::HelpDeskManager->HelpDesk().OpenHelpCenter();
}

void SettingsMenu::OpenSupport(const std::vector<std::string>& tags)
{
    ::SoundManager::Play(&::SoundManager::MenuTap);
    AppInterface::HelpDeskManager->HelpDesk().OpenSupport(tags);
}

void SettingsMenu::AcceptTerms()
{
    // Brings the HUD back before this window closes.
    AppInterface::UIManager->ShowGameOverlayWindow();
    CloseMenu();
}

void SettingsMenu::OnClickCloseButton()
{
    CloseMenuWithSound();
}
