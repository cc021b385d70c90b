/*
 * Hangs a group on its object's rectangle while it is enabled, where touches and permission checks
 * look for it. OnCreated makes sure that there is a rectangle.
 */
#include "engine/ui/UiGroup.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiRect.h"

REGISTER_TYPE(UiGroup)

void UiGroup::Show(bool shown)
{
    // Becomes 1 or 0.
    alpha = shown;
    interactable = blocksTouches = shown;
}

UiGroup& UiGroup::Of(SceneObject& object)
{
    auto* group = object.Find<UiGroup>();
    return group ? *group : object.Add<UiGroup>();
}

bool UiGroup::IsInteractable(const SceneObject& object)
{
    // One disabled group is enough; a group further down can't allow it again.
    for (const SceneObject* above = &object; above; above = above->Parent())
        if (const UiRect* rect = above->Rect(); rect && rect->_group && !rect->_group->interactable)
            return false;
    return true;
}

void UiGroup::OnCreated()
{
    UiRect::Of(Object());
}

void UiGroup::OnEnabled()
{
    Object().Rect()->_group = this;
}

void UiGroup::OnDisabled()
{
    Object().Rect()->_group = nullptr;
}
