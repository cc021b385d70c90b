#pragma once

#include "engine/scene/Component.h"

#include <glm/vec3.hpp>
#include <map>

class BaseItemScript;
class UnlockArea;

namespace IdleCustomers
{
class IdleCustomerInstance;
class IdleCustomerViewModel;

/// Keeps a patch of land full of people. The game state knows it by its object's name.
class IdleCustomerArea : public Component
{
public:
    Ref<SceneObject> customerParent;
    Ref<BaseItemScript> requiredItemToUnlock; // nobody comes before it is discovered
    float spawnDelay = 1;
    int maxCustomers = 10;
    glm::vec3 customerStartPos{0}; // the way in and out
    bool spawnAdCustomer = false;
    float adCustomerCheckFrequency = 15;

    /// Where nobody stands or is going to, and nothing lies or would be hidden.
    glm::vec3 GetRandomDestination() const;
    void DestroyCustomerInstance(IdleCustomerInstance& instance);

    DESCRIBE(IdleCustomerArea, (Component),
             (customerParent, requiredItemToUnlock, spawnDelay, maxCustomers, customerStartPos, spawnAdCustomer,
              adCustomerCheckFrequency))

private:
    void OnStart() override;
    void OnFrame() override;
    void ItemDiscovered(int itemID);
    void InitializeArea();
    void SpawnCustomerInstance(const IdleCustomerViewModel& customer, const glm::vec3& position);
    bool CanSpawnAdCustomer() const;
    void SpawnAdCustomerInstance();
    IdleCustomerInstance& ShowCustomer(const BaseItemScript& look, const glm::vec3& position, std::int64_t instanceID);

    Ref<UnlockArea> _area;
    std::map<std::int64_t, Ref<IdleCustomerInstance>> _instances;
    Ref<IdleCustomerInstance> _adCustomer;
    double _lastSpawnTime = 0, _lastAdCustomerCheck = 0;
};
}
