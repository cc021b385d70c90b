#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "kitchen/customers/NPCTrader.h"
#include "kitchen/customers/orders/CustomerRequestHudButton.h"

namespace
{
/// Gives each customer who waits for a dish a button below this object.
class CustomerRequestList : public Component
{
public:
    Ref<CustomerRequestHudButton> buttonTemplate;

    DESCRIBE(CustomerRequestList, (Component), (buttonTemplate))

private:
    void OnStart() override
    {
        for (NPCTrader* customer : NPCTrader::Customers())
            AddButton(*customer);
        NPCTrader::WishShown.Add(this, &CustomerRequestList::AddButton);
    }

    void AddButton(NPCTrader& customer)
    {
        if (customer.isCustomer && customer.DesiredRecipe())
            Instantiate(*buttonTemplate, &Object()).Populate(customer);
    }
};
REGISTER_TYPE(CustomerRequestList)
}
