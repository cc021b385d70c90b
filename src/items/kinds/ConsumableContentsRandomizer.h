#pragma once

#include "items/model/ItemComponent.h"
#include "items/model/RandomDropData.h"

/// Fills a new chest by chance.
class ConsumableContentsRandomizer : public ItemComponent
{
public:
    std::vector<RandomDropData> randomDrops;

    /// A chest that has its contents keeps them.
    void Roll();

    DESCRIBE(ConsumableContentsRandomizer, (ItemComponent), (randomDrops))

private:
    void OnCreated() override;
};
