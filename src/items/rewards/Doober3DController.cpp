/*
 * Makes a moving pickup and a copy of the object it carries for each configured entry, and starts
 * them on their way. Both are remembered until RemoveDoobers destroys them. Starting again adds a
 * further set beside the earlier one.
 */
#include "items/rewards/Doober3DController.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "items/rewards/Doober3D.h"

REGISTER_TYPE(Doober3DController::Doober3DAsset)
REGISTER_TYPE(Doober3DController)

void Doober3DController::OnEnabled()
{
    if (StartDoobersAutomatically)
        StartAllDoobers();
}

void Doober3DController::StartAllDoobers()
{
    for (const Doober3DAsset& asset : Doober3DAssets)
    {
        Doober3D& doober = Instantiate(*asset.Doober3DTemplate, &Object());
        SceneObject& carried = Instantiate(*asset.AttachedObject, &Object());
        doober.Object().SetPosition(asset.StartTarget->Position());
        doober.Object().SetRotation(asset.StartTarget->Rotation());
        doobers.insert(doobers.end(), {&doober.Object(), &carried});
        doober.Init(*asset.StartTarget, *asset.EndTarget, carried, asset.StartDelay);
    }
}

void Doober3DController::RemoveDoobers()
{
    // The list is emptied before anything is destroyed, so a repeated call finds nothing left to
    // do.
    for (const Ref<SceneObject>& object : std::exchange(doobers, {}))
        DestroyNow(object);
}
