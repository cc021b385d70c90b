/*
 * Gathers the areas found on active direct children of areasObject at creation, and later clears
 * them all in one call. Without an areasObject the list stays empty.
 */
#include "world/land/LandCluster.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "world/land/UnlockArea.h"

REGISTER_TYPE(LandCluster)

void LandCluster::OnCreated()
{
    if (!areasObject)
        return;
    for (const SceneObject* child : areasObject->Children())
        if (child->IsActiveInHierarchy())
            if (auto* area = child->Find<UnlockArea>())
                areas.push_back(area);
}

void LandCluster::SetupClearedCluster()
{
    for (const Ref<UnlockArea>& area : areas)
        area->SetupClearedArea();
}
