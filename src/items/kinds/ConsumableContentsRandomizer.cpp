#include "items/kinds/ConsumableContentsRandomizer.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "items/kinds/Consumable.h"
#include "items/model/BaseItemScript.h"

REGISTER_TYPE(ConsumableContentsRandomizer)

void ConsumableContentsRandomizer::OnCreated()
{
    BaseItem()->Created.Add(this, &ConsumableContentsRandomizer::Roll);
}

void ConsumableContentsRandomizer::Roll()
{
    // A chest that comes out of an overflow bubble is new to the board, but its contents are not.
    if (auto* consumable = Find<Consumable>();
        consumable && (consumable->IsNew() || consumable->itemsOnConsume.empty()))
        consumable->SetItemsToDrop(RandomDropData::GenerateDrops(randomDrops));
}
