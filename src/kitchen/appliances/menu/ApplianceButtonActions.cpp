// What the buttons of bound appliance views can do besides cooking. Only content names them.

#include "kitchen/KitchenWindows.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/appliances/menu/ApplianceViewCodeless.h"
#include "ui/binding/lists/SelectItemButtonAction.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/TabbedView.h"

namespace
{
/// Opens the menu of a free appliance at one of its pages.
class OpenApplianceWindowAction : public Component
{
public:
    PropertyRef applianceProperty;
    int tab = 0;

    void Activate()
    {
        auto* appliance = applianceProperty.GetValue<ApplianceScript*>();
        if (!appliance || appliance->IsCooking())
            return;
        appliance->DidTapItemUi();
        const DefaultMenu* window = appliance->CreatedMenu();
        if (const auto* view = window ? window->Find<ApplianceViewCodeless>() : nullptr; view && view->tabView)
            view->tabView->SetCurrentTab(tab);
    }

    DESCRIBE(OpenApplianceWindowAction, (Component), (applianceProperty, tab, Activate))
};

/// Chooses a dish in a list; the arrow has done its job then.
class SelectApplianceDishButtonAction : public SelectItemButtonAction
{
public:
    void SelectDish()
    {
        if (auto* view = FindAbove<ApplianceViewCodeless>())
            view->ClearActiveCraftButtonPointer();
        Activate();
    }

    DESCRIBE(SelectApplianceDishButtonAction, (SelectItemButtonAction), (SelectDish))
};

/// Leads to where a new recipe is collected.
class ApplianceRecipeUnlockButtonAction : public Component
{
public:
    void Activate()
    {
        AppInterface::UIManager->CloseAllNonOverlayWindows();
        ShowRecipeUnlockWindow();
    }

    DESCRIBE(ApplianceRecipeUnlockButtonAction, (Component), (Activate))
};

REGISTER_TYPE(OpenApplianceWindowAction)
REGISTER_TYPE(SelectApplianceDishButtonAction)
REGISTER_TYPE(ApplianceRecipeUnlockButtonAction)
}
