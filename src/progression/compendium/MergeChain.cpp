/*
 * Follows nextMergeItem from a root until the links end or come back to an item already taken.
 */
#include "progression/compendium/MergeChain.h"

#include "items/model/BaseItemScript.h"

MergeChain ChainFrom(BaseItemScript* root)
{
    MergeChain chain;
    // Links A to B to C and back to B give A, B, C; a null root gives an empty chain.
    for (BaseItemScript* item = root; item && std::find(chain.begin(), chain.end(), item) == chain.end();
         item = item->nextMergeItem)
        chain.push_back(item);
    return chain;
}
