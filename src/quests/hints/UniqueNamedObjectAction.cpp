#include "engine/core/Types.h"
#include "engine/scene/Message.h"
#include "engine/scene/ObjectUniqueName.h"
#include "quests/LevelItems.h"
#include "ui/widgets/UIPointer.h"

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
    bool requireTarget = true;

    std::string activateMessage, deactivateMessage; // operations of its components
    MessageMode messageMode = MessageMode::Self;
    bool requireReceiver = true;

    Ref<SceneObject> childToCreate;
    bool overrideChildSpawnRotation = false;
    glm::vec3 childSpawnLocalRotation{0}; // degrees

    bool autoDeactivateOnQuestComplete = true;
    bool autoDeactivateOnQuestCollect = false;

    void Activate()
    {
        if (std::exchange(_activated, true))
            return;
        if (SceneObject* target = ObjectUniqueName::GetObject(objectNameTarget))
        {
            Deliver(*target, activateMessage);
            if (childToCreate)
                CreateChild(*target);
        }
        else if (requireTarget && objectNameTarget != "FindButton") // that one comes and goes
            Log::Error("UniqueNamedObjectAction couldn't find target {}.", objectNameTarget);
    }

    void Deactivate()
    {
        if (!std::exchange(_activated, false))
            return;
        Destroy(_spawnedChild);
        if (SceneObject* target = ObjectUniqueName::GetObject(objectNameTarget))
            Deliver(*target, deactivateMessage);
    }

    DESCRIBE(UniqueNamedObjectAction, (Component),
             (objectNameTarget, requireTarget, activateMessage, deactivateMessage, messageMode, requireReceiver,
              childToCreate, overrideChildSpawnRotation, childSpawnLocalRotation, autoDeactivateOnQuestComplete,
              autoDeactivateOnQuestCollect, Activate, Deactivate))

private:
    void OnDisabled() override
    {
        if (autoDeactivateOnQuestComplete)
            Deactivate();
    }

    void OnDestroyed() override
    {
        if (autoDeactivateOnQuestCollect)
            Deactivate();
    }

    void CreateChild(SceneObject& target)
    {
        _spawnedChild = &Instantiate(*childToCreate, &target);
        if (!overrideChildSpawnRotation)
            return;
        if (auto* pointer = _spawnedChild->Find<UIPointer>())
            pointer->SetEnabled(false);
        _spawnedChild->SetLocalRotation(glm::quat(glm::radians(childSpawnLocalRotation)));
    }

    std::vector<Component*> Receivers(const SceneObject& target) const
    {
        if (messageMode == MessageMode::Downwards)
            return target.FindAllBelow<Component>();
        auto receivers = target.FindAll<Component>();
        for (const SceneObject* above = target.Parent(); above && messageMode == MessageMode::Upwards;
             above = above->Parent())
            std::ranges::copy(above->FindAll<Component>(), std::back_inserter(receivers));
        return receivers;
    }

    void Deliver(const SceneObject& target, const std::string& message) const
    {
        if (message.empty())
            return;
        bool isReceived = false;
        for (Component* receiver : Receivers(target))
            isReceived |= !receiver->IsDying() && TryTell(*receiver, message);
        if (!isReceived && requireReceiver)
            Log::Error("{} has no receiver for the message {}.", objectNameTarget, message);
    }

    Ref<SceneObject> _spawnedChild;
    bool _activated = false;
};
REGISTER_TYPE(UniqueNamedObjectAction)

/// Takes the view to an object that is known by name.
class FocusUniqueNamedObject : public Component
{
public:
    std::string objectName;

    void Activate()
    {
        if (const SceneObject* object = ObjectUniqueName::GetObject(objectName))
            LevelItems::Show(object->Position());
        else
            Log::Error("Could not find object {}", objectName);
    }

    DESCRIBE(FocusUniqueNamedObject, (Component), (objectName, Activate))
};
REGISTER_TYPE(FocusUniqueNamedObject)
