/*
 * Registers the chest with the manager when it starts and takes it out again when it is destroyed;
 * without a manager, both do nothing.
 */
#include "progression/chests/RewardChestProperties.h"

#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "progression/chests/RewardChestManager.h"

REGISTER_TYPE(RewardChestProperties)

void RewardChestProperties::OnStart()
{
    if (RewardChestManager* manager = AppInterface::RewardChestManager)
        manager->RegisterChest(*this);
}

void RewardChestProperties::OnDestroyed()
{
    if (RewardChestManager* manager = AppInterface::RewardChestManager)
        manager->DeRegisterChest(*this);
}
