#pragma once

#include "engine/core/OrderedMap.h"
#include "engine/core/StateRecord.h"

#include <cstdint>
#include <glm/vec2.hpp>
#include <string>

/// All that is saved of one item, wherever it waits: on a board, in an overflow bubble, on the way between levels.
class ItemData : public StateRecord
{
public:
    std::int64_t instanceID = 0;
    std::int32_t templateID = 0;
    /// The states of the item's components, by their ids. What no component asks for is kept.
    OrderedMap<std::string, std::shared_ptr<StateRecord>> componentData;
    std::int32_t positionX = 0;
    std::int32_t positionZ = 0;
    /// Written outside a running level: the item starts as a new one when its level is loaded.
    bool reinitializeOnNextLoad = false;

    glm::ivec2 Position() const { return {positionX, positionZ}; }
    void SetPosition(glm::ivec2 cell)
    {
        positionX = cell.x;
        positionZ = cell.y;
    }

    /// A new record with an instance id of its own.
    static std::shared_ptr<ItemData> Create(int templateID, glm::ivec2 position, bool reinitializeOnNextLoad);

    DESCRIBE(ItemData, (StateRecord),
             (instanceID, templateID, componentData, positionX, positionZ, reinitializeOnNextLoad))
};
