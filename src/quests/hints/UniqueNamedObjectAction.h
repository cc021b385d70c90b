/*
 * Describes an action that is set up as data: a target name, one message for each direction, and
 * an optional child to spawn on the target. Activate and Deactivate are exposed as operations, so
 * other objects can call them by name.
 */
#pragma once

#include "engine/scene/SceneObject.h"

/// Does something to an object that is known by name: tells it to, or puts a pointer on it.
class UniqueNamedObjectAction : public Component
{
public:
    enum class MessageMode
    {
        Self,
        Upwards,
        Downwards
    };
    DESCRIBE_NESTED_ENUM(MessageMode, Self, Upwards, Downwards)

    std::string objectNameTarget;
    // When false, a target that isn't there is passed over without an error.
    bool requireTarget = true;

    std::string activateMessage, deactivateMessage; // operations of its components
    MessageMode messageMode = MessageMode::Self;
    // When true, a message that no component takes is logged as an error; an empty message is
    // never sent and so never logged.
    bool requireReceiver = true;

    Ref<SceneObject> childToCreate;
    bool overrideChildSpawnRotation = false;
    glm::vec3 childSpawnLocalRotation{0}; // degrees

    bool autoDeactivateOnQuestComplete = true;
    bool autoDeactivateOnQuestCollect = false;

    void Activate();
    void Deactivate();

    DESCRIBE(UniqueNamedObjectAction, (Component),
             (objectNameTarget, requireTarget, activateMessage, deactivateMessage, messageMode, requireReceiver,
              childToCreate, overrideChildSpawnRotation, childSpawnLocalRotation, autoDeactivateOnQuestComplete,
              autoDeactivateOnQuestCollect, Activate, Deactivate))

private:
    void OnDisabled() override;
    void OnDestroyed() override;

    void CreateChild(SceneObject& target);
    std::vector<Component*> Receivers(const SceneObject& target) const;
    void Deliver(const SceneObject& target, const std::string& message) const;

    Ref<SceneObject> _spawnedChild;
    // Set even when the target wasn't found, so Activate doesn't try again until Deactivate has
    // run.
    bool _activated = false;
};
