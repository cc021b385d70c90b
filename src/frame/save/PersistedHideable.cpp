/*
 * Keeps a hidden flag in a saved record and mirrors it onto an object's active state and an
 * overlay's disabled state. Default and loaded states both end in SetHidden, so the scene follows
 * the record whichever way it arrived.
 */
#include "frame/save/PersistedHideable.h"

#include "engine/core/Types.h"
#include "engine/scene/ObjectUniqueName.h"
#include "engine/scene/SceneObject.h"
#include "ui/widgets/UIDisabledOverlay.h"

REGISTER_TYPE(PersistedHideableState)
REGISTER_TYPE(PersistedHideable)

void PersistedHideable::OnAuthored()
{
    if (!overlayToHide)
        overlayToHide = Find<UIDisabledOverlay>();
}

void PersistedHideable::OnCreated()
{
    // The base call registers with the save, which asks for ID() at once, so the name has to be
    // found before it.
    _uniqueName = Find<ObjectUniqueName>();
    PersistedObjectBase::OnCreated();
}

std::string PersistedHideable::ID() const
{
    return _uniqueName->UniqueName();
}

void PersistedHideable::SetHidden(bool hidden)
{
    InternalState->hidden = hidden;
    if (objectToHide)
        objectToHide->SetActive(!hidden);
    if (overlayToHide)
        overlayToHide->isDisabled = hidden;
    NotifyStateChanged();
}

void PersistedHideable::LoadDefaultState()
{
    PersistedObjectBase::LoadDefaultState();
    SetHidden(!activeByDefault);
}

void PersistedHideable::LoadState(const std::shared_ptr<StateRecord>& loadedState)
{
    PersistedObjectBase::LoadState(loadedState);
    SetHidden(InternalState->hidden);
}
