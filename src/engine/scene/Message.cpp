#include "engine/scene/Message.h"

#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"

namespace
{
void Call(const std::vector<Component*>& components, std::string_view operation, const Value& argument)
{
    for (const Ref<Component> component : std::vector<Ref<Component>>(components.begin(), components.end()))
        if (component && component->IsRunning())
        {
            const TypeInfo& type = TypeInfo::Of(*component);
            if (const Member* member = type.FindMember(operation, Member::Kind::Operation))
                Guarded("A message failed", [&] { type.Call(*member, component, argument); });
        }
}
}

void Tell(SceneObject& object, std::string_view operation, const Value& argument)
{
    Call(object.FindAll<Component>(), operation, argument);
}

void TellBelow(SceneObject& object, std::string_view operation, const Value& argument)
{
    Call(object.FindAllBelow<Component>(false), operation, argument);
}
