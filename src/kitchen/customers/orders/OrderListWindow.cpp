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
        std::vector<std::string> unsaid;
        for (NPCTrader* customer : NPCTrader::Customers())
        {
            if (!customer->DesiredRecipe() || customer->IsServed())
                continue;
            if (unsaid.empty())
                unsaid = orderViewTemplate->phrases;
            CustomerOrderView& order = Instantiate(*orderViewTemplate, orderViewParent);
            order.phrases = unsaid;
            order.Populate(*customer);
            std::erase(unsaid, order.Phrase());
        }
        Show(noOrdersText, NPCTrader::Customers().empty());
    }

    DESCRIBE(OrderListWindow, (DefaultMenu), (orderViewTemplate, orderViewParent, noOrdersText))
};
REGISTER_TYPE(OrderListWindow)
}
