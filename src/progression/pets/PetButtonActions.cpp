// What the buttons of a pet's bubble and window do.

#include "frame/AppInterface.h"
#include "items/ItemWindows.h"
#include "items/model/BaseItemScript.h"
#include "progression/ProgressionWindows.h"
#include "progression/pets/PetManager.h"
#include "progression/pets/PetViewModel.h"
#include "quests/StillNeeded.h"
#include "ui/SoundManager.h"
#include "ui/binding/PropertyRef.h"

namespace
{
// Feeds one piece of the bound food to the bound pet. The feeding itself sits in a callback, so it
// happens only when StillNeeded::GiveAway goes through with it.
class FeedPetAction : public Component
{
public:
    PropertyRef petProperty, itemProperty;

    void Activate()
    {
        const auto* pet = petProperty.GetValue<ObjectRef>().As<PetViewModel>();
        const auto* food = itemProperty.GetValue<ObjectRef>().As<BaseItemScript>();
        // Both values are cast from a general reference, so an empty property or one that holds
        // another type ends here, before any food is given.
        if (!pet || !food)
            return;
        // The callback keeps the pet's ID and not its view model, so the pet is looked up by ID at
        // the time of feeding.
        StillNeeded::GiveAway(*food, 1, pet->Item(),
                              [id = pet->InstanceID(), food]
                              {
                                  SoundManager::Play(&SoundManager::PetEating);
                                  AppInterface::PetManager->FeedPetItem(id, *food);
                              });
    }

    /// For the button of a food that the pantry lacks.
    void ShowMissing()
    {
        // Needs the item alone; petProperty may be empty here.
        if (auto* food = itemProperty.GetValue<BaseItemScript*>())
            ShowMissingItemWindow(*food);
    }

    DESCRIBE(FeedPetAction, (Component), (petProperty, itemProperty, Activate, ShowMissing))
};
REGISTER_TYPE(FeedPetAction)

class OpenPetWindowAction : public Component
{
public:
    PropertyRef petDataProperty;

    // The reference is handed on as it is, without the cast to PetViewModel that FeedPetAction
    // makes.
    void Activate() { ShowPetFeedingWindow(petDataProperty.GetValue<ObjectRef>()); }

    DESCRIBE(OpenPetWindowAction, (Component), (petDataProperty, Activate))
};
REGISTER_TYPE(OpenPetWindowAction)
}
