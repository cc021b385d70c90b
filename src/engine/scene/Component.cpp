/*
 * Passes changes of a component on: its enabled flag to Lifecycle, its routines to Routines under
 * its own name.
 */
#include "engine/scene/Component.h"

#include "engine/core/Types.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(Component)

const std::string& Component::Name() const
{
    return _object->Name();
}

void Component::SetEnabled(bool enabled)
{
    if (_enabled == enabled)
        return;
    _enabled = enabled;
    // On an inactive object only the flag changes; Lifecycle reads it when the object becomes
    // active.
    if (_object->IsActiveInHierarchy())
        Lifecycle::EnabledChanged(*this);
}

RoutineHandle Component::Run(Routine routine)
{
    if (!_object->IsActiveInHierarchy() || _dying)
        return {};
    return Routines::Start(*this, std::move(routine));
}

void Component::StopRoutines()
{
    Routines::StopAllOf(*this);
}
