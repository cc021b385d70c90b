#pragma once

#include "items/ItemComponent.h"
#include "items/RandomDropData.h"

/// Fills a new chest by chance.
class ConsumableContentsRandomizer : public ItemComponent
{
public:
    std::vector<RandomDropData> randomDrops;

    DESCRIBE(ConsumableContentsRandomizer, (ItemComponent), (randomDrops))

private:
    void OnCreated() override;
    void Roll();
};
