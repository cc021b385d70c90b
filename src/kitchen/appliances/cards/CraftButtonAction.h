#pragma once

#include "engine/scene/Component.h"
#include "ui/binding/PropertyRef.h"

class ApplianceRecipe;

/// The cook button of a bound view. Tells what is missing, or cooks.
class CraftButtonAction : public Component
{
public:
    PropertyRef applianceRecipeProperty;
    bool moveCameraToAppliance = false; // and open its menu, instead of cooking

    void Activate();
    /// For a button that is off without the ingredients.
    void ShowMissing();

    DESCRIBE(CraftButtonAction, (Component), (applianceRecipeProperty, moveCameraToAppliance, Activate, ShowMissing))

protected:
    /// The pantry has all that it takes.
    virtual void DoCraftButtonAction(ApplianceRecipe& appRecipe);
};
