#pragma once

#include "items/model/ItemComponent.h"

#include <glm/vec3.hpp>
#include <vector>

/// The end of a chain that can be merged all the same: three of them are used up and pay out.
class ConsumeOnMerge : public ItemComponent
{
public:
    bool canConsumeSingleton = false; // what is left over from the threes goes, too
    int goldOnConsume = 0;
    int dustOnConsume = 0;   // paid as gold, like the dust of a discovery
    int chargeOnConsume = 0; // energy
    std::vector<Ref<BaseItemScript>> itemsOnConsume;

    /// What one merge gives, where it took place.
    void Consume(const glm::vec3& point) const;

    DESCRIBE(ConsumeOnMerge, (ItemComponent),
             (canConsumeSingleton, goldOnConsume, dustOnConsume, chargeOnConsume, itemsOnConsume))
};
