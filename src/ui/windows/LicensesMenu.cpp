/*
 * A menu that asks for the bundled licence texts anew each time it becomes the top menu and puts
 * them into one label.
 */
#include "engine/core/Types.h"
#include "engine/ui/Label.h"
#include "frame/config/BuildTexts.h"
#include "ui/menus/DefaultMenu.h"

namespace
{
class LicensesMenu : public DefaultMenu
{
public:
    Ref<Label> licenseText;

    void MenuDidBecomeTopMenu() override
    {
        DefaultMenu::MenuDidBecomeTopMenu();
        licenseText->SetText(LicensesUtil::BundleLicenses());
    }

    DESCRIBE(LicensesMenu, (DefaultMenu), (licenseText))
};
REGISTER_TYPE(LicensesMenu)
}
