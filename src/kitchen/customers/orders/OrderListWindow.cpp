#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "kitchen/customers/NPCTrader.h"
#include "kitchen/customers/orders/CustomerOrderView.h"
#include "ui/menus/DefaultMenu.h"
#include "ui/widgets/Show.h"

namespace
{
/// Everybody who waits for something cooked.
class OrderListWindow : public DefaultMenu
{
public:
    Ref<CustomerOrderView> orderViewTemplate;
    Ref<SceneObject> orderViewParent, noOrdersText;

    void SetMenuToBeVisible(bool visible) override
    {
        DefaultMenu::SetMenuToBeVisible(visible);
        if (!visible)
            return;
        DestroyChildren(*orderViewParent);
        for (NPCTrader* customer : NPCTrader::Customers())
            if (customer->DesiredRecipe() && !customer->IsServed())
                Instantiate(*orderViewTemplate, orderViewParent).Populate(*customer);
        Show(noOrdersText, NPCTrader::Customers().empty());
    }

    DESCRIBE(OrderListWindow, (DefaultMenu), (orderViewTemplate, orderViewParent, noOrdersText))
};
REGISTER_TYPE(OrderListWindow)
}
