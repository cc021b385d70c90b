// The buttons of the builder's window.
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "items/ItemWindows.h"
#include "items/info/ItemHints.h"
#include "items/model/BaseItemScript.h"
#include "kitchen/appliances/ApplianceRecipe.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/appliances/cards/CraftButtonAction.h"
#include "ui/binding/PropertyRef.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "world/GoAndThen.h"

namespace
{
/// Goes to the appliance and starts the meal there.
class ForemanCraftButtonAction : public CraftButtonAction
{
public:
    DESCRIBE(ForemanCraftButtonAction, (CraftButtonAction), ())

private:
    // The cooking starts on arrival, not at the tap. The callback keeps its own copy of the recipe
    // and a Ref to the appliance, so it doesn't depend on the meal object passed in. When the
    // appliance is missing or already cooking, nothing happens.
    void DoCraftButtonAction(ApplianceRecipe& meal) override
    {
        const Ref<ApplianceScript> appliance = meal.Appliance;
        if (appliance && !appliance->IsCooking())
            GoAndThen(*appliance->BaseItem(), [appliance, recipe = meal.RecipeInfo] { appliance->TryToCraft(recipe); });
    }
};
REGISTER_TYPE(ForemanCraftButtonAction)

/// Says what keeps the appliance busy, and offers to go there.
class ForemanCraftButtonInUseAction : public Component
{
public:
    PropertyRef applianceProperty;

    // An idle or missing appliance does nothing. A finished meal is collected on arrival without
    // asking. One still cooking brings up a question first.
    void Activate()
    {
        const ApplianceScript* appliance = applianceProperty.GetValue<ApplianceScript*>();
        if (!appliance || !appliance->CookingRecipeInfo())
            return;
        // The callbacks hold the item by Ref instead of the raw appliance pointer, and look up the
        // appliance again on arrival.
        const Ref<BaseItemScript> item = appliance->BaseItem();
        if (appliance->IsCookingReady())
            return GoAndThen(*item, [item] { item->Find<ApplianceScript>()->FinishCooking(); });
        const std::string name = StringExtensions::GetLocalizedString(item->displayName);
        // For an appliance called Oven that is cooking Soup, the title reads "Oven in use!" and
        // the text "The Oven is currently cooking Soup. Do you want to go to it?"
        AppInterface::UIManager->ShowQuestionWindow(
            StringExtensions::GetLocalizedString("{0} in use!", name),
            StringExtensions::GetLocalizedString("The {0} is currently cooking {1}. Do you want to go to it?", name,
                                                 appliance->CookingRecipeInfo()->LocalizedName()),
            [item]
            {
                // The item may disappear while the question is open, so it is checked again when
                // the player agrees.
                if (item)
                    GoAndThen(*item);
            },
            {});
    }

    DESCRIBE(ForemanCraftButtonInUseAction, (Component), (applianceProperty, Activate))
};
REGISTER_TYPE(ForemanCraftButtonInUseAction)

/// Tells where an ingredient comes from, and what it is once there is enough of it.
class ShowMissingItemAction : public Component
{
public:
    // The two belong together: the first gives the ingredient, the second whether there is enough
    // of it.
    PropertyRef itemProperty, enoughProperty;

    // With enough of the ingredient its place in the collection is shown, otherwise the window for
    // missing items. Without an item nothing opens, whatever the second property says.
    void Activate()
    {
        BaseItemScript* item = itemProperty.GetValue<BaseItemScript*>();
        if (item && enoughProperty.GetValue<bool>())
            ItemHints::ShowInCollection(*item, true);
        else if (item)
            ShowMissingItemWindow(*item);
    }

    DESCRIBE(ShowMissingItemAction, (Component), (itemProperty, enoughProperty, Activate))
};
REGISTER_TYPE(ShowMissingItemAction)
}
