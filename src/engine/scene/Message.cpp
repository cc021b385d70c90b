#include "engine/scene/Message.h"

#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"

void TellBelow(SceneObject& object, std::string_view operation)
{
    const auto all = object.FindAllBelow<Component>(false);
    for (const Ref<Component> component : std::vector<Ref<Component>>(all.begin(), all.end())) // one may end another
        if (component && component->IsRunning())
        {
            const TypeInfo& type = TypeInfo::Of(*component);
            if (const Member* member = type.FindMember(operation, Member::Kind::Operation))
                Guarded("A message failed", [&] { type.Call(*member, component); });
        }
}
