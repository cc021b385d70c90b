/*
 * Brings a newly merged pet into the game: it shows the celebration, hands the pet to its manager
 * with the place where it appeared, and reports the item to the compendium.
 */
#include "progression/pets/PetParams.h"

#include "frame/AppInterface.h"
#include "hud/HudWindows.h"
#include "hud/celebrations/CelebrationMenu.h"
#include "items/model/BaseItemScript.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/pets/PetManager.h"
#include "ui/binding/LocalizationUtils.h"
#include "ui/binding/StringExtensions.h"

REGISTER_TYPE(PetParams)

void PetParams::Welcome(const glm::vec3& point) const
{
    const BaseItemScript& kind = *BaseItem();
    // The window may be missing. Moving in stands outside this branch, so the pet doesn't depend
    // on it.
    if (auto* window = ShowCelebrationMenu("CONGRATULATIONS!", kind.Icon(), 0, 0, 0, 0, 0))
    {
        // The name is translated first, since upper-casing the text key would spoil the lookup.
        const std::string name = StringExtensions::GetLocalizedString(kind.displayName);
        window->ShowSubtitle(StringExtensions::GetLocalizedString("A {0} has joined your farm!",
                                                                  LocalizationUtils::ToUpperWithLocale(name)));
        window->AddFakeItemReward(kind, 1);
    }
    AppInterface::PetManager->AddPet(*this, point);
    AppInterface::CompendiumManager->GainedItem(kind.uniqueId);
}
