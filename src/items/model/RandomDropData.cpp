/*
 * Rolls a list of drops: each entry gets its own draw and, on success, adds its item between
 * minCount and maxCount times.
 */
#include "items/model/RandomDropData.h"

#include "engine/core/Random.h"
#include "engine/core/Types.h"
#include "items/model/BaseItemScript.h"

REGISTER_TYPE(RandomDropData)

std::vector<BaseItemScript*> RandomDropData::GenerateDrops(const std::vector<RandomDropData>& drops)
{
    std::vector<BaseItemScript*> items;
    // A draw of exactly 0 is refused, so that a chance of 0 cannot drop anything.
    for (const RandomDropData& drop : drops)
        if (const float draw = Random::Value(); draw > 0 && draw <= drop.chanceToDrop.Value())
            items.insert(items.end(), std::size_t(Random::Range(drop.minCount, drop.maxCount + 1)), drop.item);
    return items;
}
