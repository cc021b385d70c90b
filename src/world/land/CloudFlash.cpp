/*
 * Turns scaling on for clouds that can be destroyed now and whose blocker is running. Turning it
 * off asks for neither, so a cloud whose condition changed in the meantime stops as well.
 */
#include "world/land/CloudFlash.h"

#include "engine/core/Types.h"
#include "world/GameLevel.h"
#include "world/land/AreaBlocker.h"
#include "world/land/TapToClear.h"

REGISTER_TYPE(CloudFlash)

void CloudFlash::Activate()
{
    for (const Ref<AreaBlocker>& blocker : GameLevel::Current->Blockers)
        if (TapToClear* cloud = blocker->IsRunning() ? blocker->FindAbove<TapToClear>() : nullptr;
            cloud && cloud->CanDestroy())
            cloud->enableScaling = true;
}

void CloudFlash::Deactivate()
{
    for (const Ref<AreaBlocker>& blocker : GameLevel::Current->Blockers)
        if (auto* cloud = blocker->FindAbove<TapToClear>())
            cloud->enableScaling = false;
}
