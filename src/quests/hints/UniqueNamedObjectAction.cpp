/*
 * Sends messages to an object that is looked up by name, and can hang a child on it for as long as
 * the action is active. Activate and Deactivate form a pair guarded by one flag, so a repeated
 * call does nothing. Both go through Deliver, which asks Receivers for the components to tell.
 * Disabling or destroying the action can run Deactivate by itself. A second, smaller component
 * brings a named object into view.
 */
#include "quests/hints/UniqueNamedObjectAction.h"

#include "engine/core/Types.h"
#include "engine/scene/Message.h"
#include "engine/scene/ObjectUniqueName.h"
#include "quests/LevelItems.h"
#include "ui/widgets/UIPointer.h"
#include "world/PlayersView.h"

REGISTER_TYPE(UniqueNamedObjectAction)

void UniqueNamedObjectAction::Activate()
{
    if (std::exchange(_activated, true))
        return;
    // The name is resolved on each call and the result isn't kept, so the target may be replaced
    // between activating and deactivating.
    if (SceneObject* target = ObjectUniqueName::GetObject(objectNameTarget))
    {
        // The message goes out before the child exists, so components of the child don't receive
        // it even in Downwards mode.
        Deliver(*target, activateMessage);
        if (childToCreate)
            CreateChild(*target);
    }
    else if (requireTarget && objectNameTarget != "FindButton") // that one comes and goes
        Log::Error("UniqueNamedObjectAction couldn't find target {}.", objectNameTarget);
}

void UniqueNamedObjectAction::Deactivate()
{
    if (!std::exchange(_activated, false))
        return;
    // The child is taken away even when the target can no longer be found. A missing target is no
    // error here, unlike in Activate.
    Destroy(_spawnedChild);
    if (SceneObject* target = ObjectUniqueName::GetObject(objectNameTarget))
        Deliver(*target, deactivateMessage);
}

void UniqueNamedObjectAction::OnDisabled()
{
    if (autoDeactivateOnQuestComplete)
        Deactivate();
}

void UniqueNamedObjectAction::OnDestroyed()
{
    if (autoDeactivateOnQuestCollect)
        Deactivate();
}

void UniqueNamedObjectAction::CreateChild(SceneObject& target)
{
    _spawnedChild = &Instantiate(*childToCreate, &target);
    if (!overrideChildSpawnRotation)
        return;
    // The pointer is switched off so that the rotation set below is the one that stays.
    if (auto* pointer = _spawnedChild->Find<UIPointer>())
        pointer->SetEnabled(false);
    _spawnedChild->SetLocalRotation(glm::quat(glm::radians(childSpawnLocalRotation)));
}

std::vector<Component*> UniqueNamedObjectAction::Receivers(const SceneObject& target) const
{
    if (messageMode == MessageMode::Downwards)
        return target.FindAllBelow<Component>();
    auto receivers = target.FindAll<Component>();
    // Self skips this loop; Upwards adds the components of each parent up to the root, nearest
    // first.
    for (const SceneObject* above = target.Parent(); above && messageMode == MessageMode::Upwards;
         above = above->Parent())
        std::ranges::copy(above->FindAll<Component>(), std::back_inserter(receivers));
    return receivers;
}

void UniqueNamedObjectAction::Deliver(const SceneObject& target, const std::string& message) const
{
    if (message.empty())
        return;
    bool isReceived = false;
    // Every living receiver is told, not just the first that understands. Dying is checked right
    // before each message, since an earlier receiver may have destroyed a later one.
    for (Component* receiver : Receivers(target))
        isReceived |= !receiver->IsDying() && TryTell(*receiver, message);
    if (!isReceived && requireReceiver)
        Log::Error("{} has no receiver for the message {}.", objectNameTarget, message);
}

namespace
{
/// Shows an object that is known by name.
class FocusUniqueNamedObject : public Component
{
public:
    std::string objectName;

    void Activate()
    {
        const SceneObject* object = ObjectUniqueName::GetObject(objectName);
        if (!object)
            Log::Error("Could not find object {}", objectName);
        else if (!IsWellInSight(object->Position()))
            LevelItems::Show(object->Position());
    }

    DESCRIBE(FocusUniqueNamedObject, (Component), (objectName, Activate))
};
REGISTER_TYPE(FocusUniqueNamedObject)
}
