/*
 * Turns the results of a draw into one view object per entry, in the same order; an entry of 3
 * equal items stays one reward with a Count of 3.
 */
#include "progression/gacha/GachaRewardListViewModel.h"

#include "items/model/BaseItemScript.h"

REGISTER_TYPE(Gacha::GachaRewardViewModel)
REGISTER_TYPE(Gacha::GachaRewardListViewModel)

Gacha::GachaRewardListViewModel::GachaRewardListViewModel(const std::vector<ItemQuantity>& results)
{
    for (const auto& [item, count] : results)
    {
        const auto reward = std::make_shared<GachaRewardViewModel>();
        reward->Item = item;
        reward->Count = count;
        MultiPullRewards.push_back(reward);
    }
}
