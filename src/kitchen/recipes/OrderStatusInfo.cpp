/*
 * Leads from an order's status to the appliance it names: to the object itself on the player's
 * level, or else to the way to its level.
 */
#include "kitchen/recipes/OrderStatusInfo.h"

#include "items/model/BaseItemScript.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "world/GameLevel.h"
#include "world/GoAndThen.h"
#include "world/travel/TravelWindows.h"

REGISTER_TYPE(OrderStatusInfo)

ApplianceScript* OrderStatusInfo::ApplianceInstanceObject() const
{
    const bool isHere = GameLevel::Current && GameLevel::Current->LevelIdentifier() == applianceLevel;
    return isHere ? ApplianceScript::WithInstanceId(applianceInstance) : nullptr;
}

void OrderStatusInfo::GoToAppliance(const OrderStatusInfo& status, bool showArrow)
{
    // An instance of -1, the default, means that no appliance was found to go to.
    if (!status.recipeInfo || status.applianceInstance < 0 || !GameLevel::Current)
        return;
    // Whether it is cooking is asked only when the action runs, as that may have changed since the
    // tap. An appliance that belongs to this level but is not found leads nowhere.
    if (ApplianceScript* appliance = ApplianceScript::WithInstanceId(status.applianceInstance))
        LookAtAndThen(*appliance->BaseItem(),
                      [appliance, recipe = *status.recipeInfo, showArrow]
                      {
                          if (!appliance->IsCooking())
                              appliance->OpenMenuAndHighlightRecipe(recipe, showArrow);
                          else
                              appliance->PointAtDish();
                      });
    else if (status.applianceLevel != GameLevel::Current->LevelIdentifier())
        ShowWayToLevel(status.applianceLevel);
}
