#include "engine/core/Types.h"
#include "items/model/BaseItemScript.h"

namespace
{
/// Hides its object for this visit unless an item has been discovered.
class SetInacativeIfNotDiscovered : public Component
{
public:
    Ref<BaseItemScript> requiredDiscoveredItem;

    DESCRIBE(SetInacativeIfNotDiscovered, (Component), (requiredDiscoveredItem))

private:
    void OnStart() override
    {
        if (requiredDiscoveredItem && !requiredDiscoveredItem->IsDiscovered())
            Object().SetActive(false);
    }
};
REGISTER_TYPE(SetInacativeIfNotDiscovered)
}
