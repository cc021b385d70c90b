/*
 * Hands the bound object to a ListView found above this component, and does nothing without one.
 */
#include "ui/binding/lists/SelectItemButtonAction.h"

#include "engine/scene/SceneObject.h"
#include "ui/binding/lists/ListView.h"

REGISTER_TYPE(SelectItemButtonAction)

void SelectItemButtonAction::Activate()
{
    if (auto* list = FindAbove<ListView>())
        list->SetSelectedValue(valueProperty.GetValue<ObjectRef>());
}
