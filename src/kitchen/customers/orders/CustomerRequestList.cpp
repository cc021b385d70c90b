#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "items/model/BaseItemScript.h"
#include "kitchen/customers/NPCTrader.h"
#include "kitchen/customers/orders/CustomerRequestHudButton.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "world/GroundManager.h"

namespace
{
/// Gives each customer who waits for a dish a button below this object. The list of orders has them all; here are a
/// few, first those whose next step is only a tap, so that the task above keeps its size.
class CustomerRequestList : public Component
{
public:
    Ref<CustomerRequestHudButton> buttonTemplate;
    int mostShown = 3;

    DESCRIBE(CustomerRequestList, (Component), (buttonTemplate, mostShown))

private:
    void OnStart() override
    {
        for (NPCTrader* customer : NPCTrader::Customers())
            AddButton(*customer);
        NPCTrader::WishShown.Add(this, &CustomerRequestList::AddButton);
        GroundManager::StaticItemUpdated.Add(this, &CustomerRequestList::MarkStale);
        AppInterface::OrderStatusManager->StatusesChanged.Add(this, &CustomerRequestList::MarkStale);
    }

    void OnFrame() override
    {
        if (std::exchange(_isStale, false))
            Choose();
    }

    void AddButton(NPCTrader& customer)
    {
        if (!customer.isCustomer || !customer.DesiredRecipe())
            return;
        CustomerRequestHudButton& button = Instantiate(*buttonTemplate, &Object());
        button.Populate(customer);
        _buttons.emplace_back(&button);
        MarkStale();
    }

    void MarkStale() { _isStale = true; }

    void Choose()
    {
        for (const Ref<CustomerRequestHudButton>& button : _buttons)
            if (button && button->IsOver())
                Destroy(&button->Object());
            else if (button)
                button->UpdateUI();
        std::erase_if(_buttons, [](const auto& button) { return !button || button->IsOver(); });
        auto ranked = _buttons;
        std::ranges::stable_partition(ranked, [](const auto& button) { return button->IsReady(); });
        for (std::size_t i = 0; i < ranked.size(); ++i)
            ranked[i]->Object().SetActive(int(i) < mostShown);
    }

    std::vector<Ref<CustomerRequestHudButton>> _buttons; // the first guest first
    bool _isStale = false;
};
REGISTER_TYPE(CustomerRequestList)
}
