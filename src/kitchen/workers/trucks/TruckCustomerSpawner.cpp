/*
 * Limits the ordinary customer spawner to home levels, once when it is set up and again before
 * each customer.
 */
#include "engine/core/Types.h"
#include "items/model/BaseItemScript.h"
#include "kitchen/customers/CustomerSpawnerScript.h"
#include "world/GameLevel.h"

namespace
{
/// Customers come to a truck only while it is at home.
class TruckCustomerSpawner : public CustomerSpawnerScript
{
public:
    bool ShouldSpawnNextCustomer() const override
    {
        return CustomerSpawnerScript::ShouldSpawnNextCustomer() && BaseItem()->Level->Type() == LevelType::HOME;
    }

    DESCRIBE(TruckCustomerSpawner, (CustomerSpawnerScript), ())

private:
    void OnCreated() override
    {
        // With no level above it, the setup runs as well; the check before each customer then
        // decides by the item's level.
        const auto* level = FindAbove<GameLevel>();
        if (!level || level->Type() == LevelType::HOME)
            CustomerSpawnerScript::OnCreated();
    }
};
REGISTER_TYPE(TruckCustomerSpawner)
}
