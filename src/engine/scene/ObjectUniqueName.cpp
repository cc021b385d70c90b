/*
 * Keeps a static table from names to their bearers, updated from the component's callbacks.
 * registeredWhenInactive chooses whether creation or enabling enters the name. The registered flag
 * marks the component that holds the entry.
 */
#include "engine/scene/ObjectUniqueName.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(ObjectUniqueName)

SceneObject* ObjectUniqueName::GetObject(const std::string& name)
{
    const auto found = Objects.find(name);
    return found == Objects.end() ? nullptr : &found->second->Object();
}

void ObjectUniqueName::SetUniqueName(const std::string& name)
{
    if (uniqueName == name)
        return;
    // The old entry has to go while uniqueName still holds its key.
    Deregister();
    uniqueName = name;
    Register();
}

void ObjectUniqueName::Register()
{
    if (registered || uniqueName.empty())
        return;
    registered = true;
    ObjectUniqueName*& bearer = Objects[uniqueName];
    // The displaced bearer loses its flag, so its later Deregister can't erase the newcomer's
    // entry.
    if (bearer)
        bearer->registered = false;
    bearer = this;
}

void ObjectUniqueName::Deregister()
{
    if (!registered)
        return;
    registered = false;
    Objects.erase(uniqueName);
}

void ObjectUniqueName::OnAuthored()
{
    if (uniqueName.empty())
        uniqueName = Name();
}

void ObjectUniqueName::OnCreated()
{
    if (registeredWhenInactive)
        Register();
}

void ObjectUniqueName::OnEnabled()
{
    if (!registeredWhenInactive)
        Register();
}

void ObjectUniqueName::OnDisabled()
{
    if (!registeredWhenInactive)
        Deregister();
}

void ObjectUniqueName::OnDestroyed()
{
    Deregister();
}
