/*
 * Looks up operations by name in a component's type description and calls them, on one component
 * or on each running one in a tree.
 */
#include "engine/scene/Message.h"

#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"

bool TryTell(Component& component, std::string_view operation)
{
    const TypeInfo& type = TypeInfo::Of(component);
    const Member* member = type.FindMember(operation, Member::Kind::Operation);
    if (member)
        Guarded("A message failed", [&] { type.Call(*member, &component); });
    // Tells whether the operation exists, not whether the call succeeded.
    return member != nullptr;
}

void TellBelow(SceneObject& object, std::string_view operation)
{
    const auto all = object.FindAllBelow<Component>(false);
    // IsRunning is asked just before each call, since an earlier call may have changed it.
    for (const Ref<Component> component : std::vector<Ref<Component>>(all.begin(), all.end())) // one may end another
        if (component && component->IsRunning())
            TryTell(*component, operation);
}
