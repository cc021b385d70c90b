#pragma once

#include "items/model/ItemQuantity.h"
#include "ui/binding/ObservableObjectBase.h"

namespace Gacha
{
/// What one pull gave.
class GachaRewardViewModel : public ObservableObjectBase
{
public:
    Ref<BaseItemScript> Item;
    int Count = 0;

    DESCRIBE(GachaRewardViewModel, (ObservableObjectBase), (Item, Count))
};

/// What a draw gave, in the order of the reveal. It is never empty.
class GachaRewardListViewModel : public Described
{
public:
    explicit GachaRewardListViewModel(const std::vector<ItemQuantity>& results);

    std::vector<std::shared_ptr<GachaRewardViewModel>> MultiPullRewards;

    std::shared_ptr<GachaRewardViewModel> SinglePullReward() const { return MultiPullRewards.front(); }
    bool IsMultiPull() const { return MultiPullRewards.size() > 1; }

    DESCRIBE(GachaRewardListViewModel, (), (MultiPullRewards, SinglePullReward, IsMultiPull))
};
}
