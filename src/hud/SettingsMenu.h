/*
 * Declares the settings window, whose widgets and `website` are filled in from its template and
 * whose click handlers are bound there by name. OnCreated brings the widgets up to date before the
 * handlers are of use.
 */
#pragma once

#include "ui/menus/DefaultMenu.h"

class Button;
class IDLCConfig;
class Label;
class Toggle;

/// Sound, notifications, legal pages, and what support wants to know.
class SettingsMenu : public DefaultMenu
{
public:
    Ref<Toggle> muteButton;
    Ref<SceneObject> notificationsEnabledIcon;
    Ref<Label> userIDText, versionText, contentVersionText, deviceInfoText;
    // None after OnCreated when email linking is not available, so test it before use.
    Ref<SceneObject> accountButton;
    Ref<Button> myTicketsButton, helpButton;
    std::string website;                 // "https://example.com"
    std::vector<Ref<SceneObject>> links; // to the pages there; hidden while there is no website

    void MuteSound(bool isMuted);
    void AskNotificationsPermission();
    void OpenLicenseMenu();
    void LinkTerms();
    void LinkPrivacy();
    void OpenAccountMenu();
    void OpenHelpCenter();
    void OpenSupport(const std::vector<std::string>& tags);
    void AcceptTerms();
    void OnClickCloseButton();

    // OpenHelpCenter and OpenSupport are not listed, because OnCreated connects them to their
    // buttons in code.
    DESCRIBE(SettingsMenu, (DefaultMenu),
             (muteButton, notificationsEnabledIcon, userIDText, versionText, contentVersionText, deviceInfoText,
              accountButton, myTicketsButton, helpButton, website, links, MuteSound, AskNotificationsPermission,
              OpenLicenseMenu, LinkTerms, LinkPrivacy, OpenAccountMenu, AcceptTerms, OnClickCloseButton))

private:
    void OnCreated() override;
    void ShowNotificationsState();
    static std::string ContentVersion(const IDLCConfig& levels);
};
