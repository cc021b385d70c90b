#include "world/UseGroundModelIndex.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "items/BaseItemScript.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/land/UnlockArea.h"

REGISTER_TYPE(UseGroundModelIndex)

void UseGroundModelIndex::OnStart()
{
    const BaseItemScript& item = *BaseItem();
    const UnlockArea* area = item.Level ? item.Level->Ground->GetOwningArea(item.GetGridPoint()) : nullptr;
    const int last = int(models.size()) - 1;
    const int shown = std::max(0, std::min(area ? area->modelIndex : 0, last));
    for (int i = 0; i <= last; ++i)
        models[std::size_t(i)]->SetActive(i == shown);
}
