#pragma once

#include "engine/content/DataAsset.h"
#include "store/Reward.h"
#include "store/StoreCost.h"

namespace Purchasing
{
/// Something for sale: a price and what it buys. Its name is its identity in the game state and in reports.
class PurchasablePack final : public DataAsset
{
public:
    StoreCost cost;
    int goldAmount = 0;
    int gemsAmount = 0;
    int energyAmount = 0;
    std::vector<Ref<BaseItemScript>> items;
    std::vector<int> itemAmounts;

    Reward Contents() const;
    void GrantContents(const glm::vec3& dooberSource, bool fromUI) const;

    DESCRIBE(PurchasablePack, (DataAsset), (cost, goldAmount, gemsAmount, energyAmount, items, itemAmounts))

private:
    void OnLoaded() override;
};
}
