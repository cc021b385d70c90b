/*
 * Builds the keys under which states are saved, from the type alone or from the scene path and the
 * type, and passes objects to the persistence manager if there is one.
 */
#include "frame/save/PersistedState.h"

#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "frame/save/PersistenceManager.h"

std::string PersistedID::OfClass(const Component& component)
{
    return TypeInfo::Of(component).fullName;
}

std::string PersistedID::OfPlace(const Component& component)
{
    return component.Object().GetScenePath() + "_" + TypeInfo::Of(component).shortName;
}

void RegisterWithSave(IPersistedObject& object)
{
    if (AppInterface::PersistenceManager)
        AppInterface::PersistenceManager->RegisterPersistedObject(object);
}
