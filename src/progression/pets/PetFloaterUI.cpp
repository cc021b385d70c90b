/*
 * Sets OffscreenEnabled from the pet's gift before the base class does its late frame, so that
 * works with the present state; without a pet it is off.
 */
#include "progression/pets/PetFloaterUI.h"

#include "progression/pets/PetInstance.h"
#include "progression/pets/PetViewModel.h"

REGISTER_TYPE(PetFloaterUI)

void PetFloaterUI::OnLateFrame()
{
    const auto* pet = petProperty.GetValue<ObjectRef>().As<PetInstance>();
    OffscreenEnabled = pet && pet->ViewModel()->HasDropsAvailable();
    OffscreenIndicatorUI::OnLateFrame();
}
