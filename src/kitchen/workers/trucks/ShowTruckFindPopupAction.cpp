/*
 * Shows a fading label with the place where the truck from a bound property can be found. Without
 * a truck, or for one that has no expedition, it gives a general hint instead.
 */
#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "frame/levels/SceneManifest.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "ui/binding/PropertyRef.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"

namespace
{
/// Tells where a truck is to be found.
class ShowTruckFindPopupAction : public Component
{
public:
    PropertyRef applianceProperty;

    void Activate()
    {
        const ApplianceScript* truck = applianceProperty.GetValue<ApplianceScript*>();
        const SceneManifestEntry* level = truck ? truck->foundInExpedition.Get() : nullptr;
        // The level's name is translated first and then put into the translated sentence at {0}.
        AppInterface::UIManager->SpawnFadingAlertLabel(
            level ? StringExtensions::GetLocalizedString("Find in {0}!",
                                                         StringExtensions::GetLocalizedString(level->displayName))
                  : StringExtensions::GetLocalizedString("Keep exploring to find this truck!"));
    }

    DESCRIBE(ShowTruckFindPopupAction, (Component), (applianceProperty, Activate))
};
REGISTER_TYPE(ShowTruckFindPopupAction)
}
