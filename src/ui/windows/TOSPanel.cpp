/*
 * Opens the terms and the privacy policy in the browser and records that the player accepts them.
 * Without a website the links are hidden at the start.
 */
#include "engine/core/Types.h"
#include "engine/platform/Browser.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "frame/consent/ATTManager.h"
#include "frame/save/PersistenceManager.h"
#include "ui/menus/DefaultMenu.h"

namespace
{
/// Asks the player to accept the terms.
class TOSPanel : public DefaultMenu
{
public:
    // Without a slash at its end, since both paths begin with one.
    std::string website;    // "https://example.com"
    Ref<SceneObject> links; // to the pages there; hidden while there is no website

    void LinkTerms() { Browser::Open(website + "/terms-of-service/"); }
    void LinkPrivacy() { Browser::Open(website + "/privacy-policy/"); }
    void ShowATTAndAcceptDialog()
    {
        // There may be no ATTManager; acceptance is saved and the menu closed either way.
        if (AppInterface::ATTManager)
            AppInterface::ATTManager->RequestAuthorization();
        AppInterface::PersistenceManager->SetHasAcceptedTermsOfService(true);
        CloseMenu();
    }

    DESCRIBE(TOSPanel, (DefaultMenu), (website, links, LinkTerms, LinkPrivacy, ShowATTAndAcceptDialog))

private:
    void OnStart() override { links->SetActive(!website.empty()); }
};
REGISTER_TYPE(TOSPanel)
}
