/*
 * Switches a badge on while at least one customer's shown status is in a mask, and off otherwise.
 * It asks every frame, so it needs no events.
 */
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "kitchen/customers/NPCTrader.h"
#include "kitchen/recipes/OrderStatusInfo.h"

namespace
{
/// Marks the way to the orders while one of them is worth a look.
class OrderBadgeController : public Component
{
public:
    Ref<SceneObject> badgeObject;

    DESCRIBE(OrderBadgeController, (Component), (badgeObject))

private:
    void OnFrame() override
    {
        // Each status is one bit: 1024, 128 and 16 make a mask of 1168.
        constexpr OrderStatus worthALook =
            OrderStatus::ReadyToServe | OrderStatus::ReadyToCook | OrderStatus::CookingMissingIngredient;
        badgeObject->SetActive(std::ranges::any_of(NPCTrader::Customers(), [](const NPCTrader* customer)
                                                   { return customer->ShownStatus().IsAnyOf(worthALook); }));
    }
};
REGISTER_TYPE(OrderBadgeController)
}
