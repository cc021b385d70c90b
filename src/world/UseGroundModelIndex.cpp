/*
 * Chooses an item's model once, on start, by the modelIndex of the area that owns its grid point.
 * Without a level or an owning area, index 0 is used.
 */
#include "world/UseGroundModelIndex.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "items/model/BaseItemScript.h"
#include "ui/widgets/Show.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/land/UnlockArea.h"

REGISTER_TYPE(UseGroundModelIndex)

void UseGroundModelIndex::OnStart()
{
    const BaseItemScript& item = *BaseItem();
    const UnlockArea* area = item.Level ? item.Level->Ground->GetOwningArea(item.GetGridPoint()) : nullptr;
    ShowOnly(models, area ? area->modelIndex : 0);
}
