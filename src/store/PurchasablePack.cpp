#include "store/PurchasablePack.h"

#include "engine/core/Types.h"
#include "items/model/BaseItemScript.h"

REGISTER_TYPE(Purchasing::PurchasablePack)

using namespace Purchasing;

void PurchasablePack::OnLoaded()
{
    RequirePairs("items", items, "itemAmounts", itemAmounts);
}

Reward PurchasablePack::Contents() const
{
    return {.goldAmount = goldAmount,
            .gemsAmount = gemsAmount,
            .energyAmount = energyAmount,
            .items = items,
            .itemAmounts = itemAmounts};
}

void PurchasablePack::GrantContents(const glm::vec3& dooberSource, bool fromUI) const
{
    Contents().GrantContents(dooberSource, fromUI, true);
    Contents().LogGranted("PurchasablePack_" + Name(), nullptr);
}
