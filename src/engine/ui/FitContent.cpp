/*
 * While enabled, it hangs on its object's rectangle as `_fit` and marks that rectangle as changed.
 */
#include "engine/ui/FitContent.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(FitContent)

void FitContent::OnCreated()
{
    UiRect::Of(Object());
}

void FitContent::OnEnabled()
{
    Object().Rect()->_fit = this;
    Object().Rect()->MarkChanged();
}

void FitContent::OnDisabled()
{
    Object().Rect()->_fit = nullptr;
}
