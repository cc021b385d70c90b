#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemTapMenu.h"
#include "kitchen/customers/NPCTrader.h"
#include "kitchen/customers/orders/CustomerOrderView.h"

namespace
{
/// One customer's order in a window of its own.
class CustomerTapMenu : public ItemTapMenu
{
public:
    Ref<CustomerOrderView> orderView;

    void OpenWithItem(BaseItemScript& item) override
    {
        ItemTapMenu::OpenWithItem(item);
        orderView->Populate(*item.Find<NPCTrader>());
    }

    DESCRIBE(CustomerTapMenu, (ItemTapMenu), (orderView))

private:
    /// Somebody else may serve the customer meanwhile.
    void OnFrame() override
    {
        if (orderView->IsOver())
            CloseMenu();
    }
};
REGISTER_TYPE(CustomerTapMenu)
}
