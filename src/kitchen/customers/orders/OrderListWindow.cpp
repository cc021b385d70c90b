/*
 * Lists a card for each unserved customer whose wish has a recipe. Opening the window builds the
 * cards from scratch and then listens for new wishes; each frame removes the cards that are over
 * and shows a text in their place when none is left.
 */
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
        // Done on opening as well as closing, so that opening twice does not subscribe twice.
        NPCTrader::WishShown.RemoveAll(this);
        if (!visible)
            return;
        DestroyChildren(*orderViewParent);
        // The refs go with their objects, because AddOrder and OnFrame dereference them untested.
        _orders.clear();
        for (NPCTrader* customer : NPCTrader::Customers())
            AddOrder(*customer);
        NPCTrader::WishShown.Add(this, &OrderListWindow::AddOrder);
    }

    DESCRIBE(OrderListWindow, (DefaultMenu), (orderViewTemplate, orderViewParent, noOrdersText))

private:
    void AddOrder(NPCTrader& customer)
    {
        if (!customer.DesiredRecipe() || customer.IsServed())
            return;
        CustomerOrderView& order = Instantiate(*orderViewTemplate, orderViewParent);
        // With phrases A and B both taken by other cards, A is struck and B stays, so there is
        // still something to say.
        for (const Ref<CustomerOrderView>& other : _orders) // nobody says what another one has said
            if (order.phrases.size() > 1)
                std::erase(order.phrases, other->Phrase());
        order.Populate(customer);
        _orders.emplace_back(&order);
    }

    void OnFrame() override
    {
        std::erase_if(_orders,
                      [](const Ref<CustomerOrderView>& order)
                      {
                          const bool isOver = order->IsOver();
                          if (isOver)
                              Destroy(&order->Object());
                          return isOver;
                      });
        Show(noOrdersText, _orders.empty());
    }

    std::vector<Ref<CustomerOrderView>> _orders;
};
REGISTER_TYPE(OrderListWindow)
}
