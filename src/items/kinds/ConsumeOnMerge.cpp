/*
 * Pays out a merge: gold and dust go out as one sum, so 10 and 5 give 15 gold, together with
 * energy, and then each listed item that is set appears at the same point.
 */
#include "items/kinds/ConsumeOnMerge.h"

#include "engine/core/Types.h"
#include "items/model/BaseItemScript.h"
#include "store/Reward.h"

REGISTER_TYPE(ConsumeOnMerge)

void ConsumeOnMerge::Consume(const glm::vec3& point) const
{
    const Purchasing::Reward reward{.goldAmount = goldOnConsume + dustOnConsume, .energyAmount = chargeOnConsume};
    reward.GrantContents(point, false, false);
    reward.LogGranted("ConsumeOnMerge", BaseItem());
    for (BaseItemScript* item : itemsOnConsume)
        if (item)
            BaseItemScript::CreateMergeResult(*item, point, 0);
}
