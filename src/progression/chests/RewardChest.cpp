/*
 * Draws the random contents of a chest by weight, with repeats allowed.
 */
#include "progression/chests/RewardChest.h"

#include "engine/core/Random.h"
#include "engine/core/Types.h"
#include "items/model/BaseItemScript.h"

REGISTER_TYPE(RewardChest)

std::vector<int> RewardChest::PickRandomItemIds() const
{
    std::vector<int> pool, picked;
    // Each item enters the pool as often as its weight says: weights 3 and 1 give A, A, A, B. Null
    // items and weights below 1 stay out.
    for (std::size_t i = 0; i < std::min(possibleRandomItems.size(), randomItemWeights.size()); ++i)
        if (possibleRandomItems[i] && randomItemWeights[i] > 0)
            pool.insert(pool.end(), std::size_t(randomItemWeights[i]), possibleRandomItems[i]->uniqueId);
    for (int i = 0; i < numRandomItems && !pool.empty(); ++i)
        picked.push_back(pool[std::size_t(Random::Range(0, int(pool.size())))]);
    return picked;
}
