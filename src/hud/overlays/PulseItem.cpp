#include "engine/core/Types.h"
#include "items/model/BaseItemScript.h"
#include "items/view/BaseItemRendererScript.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

namespace
{
/// Draws the player's eye to all items of a kind that can be reached. Steps of the tutorial send its messages.
class PulseItem : public Component
{
public:
    Ref<BaseItemScript> itemToPulse;

    void Activate()
    {
        if (!GameLevel::Current || !itemToPulse)
            return;
        _pulsingItems.clear();
        for (BaseItemScript* item : GameLevel::Current->Ground->GetItemsWithId(itemToPulse->uniqueId, true))
        {
            item->Renderer()->StartPulsing(-1);
            _pulsingItems.emplace_back(item);
        }
    }
    void Deactivate()
    {
        for (const auto& item : std::exchange(_pulsingItems, {}))
            if (item)
                item->Renderer()->StopScaleAnimation();
    }

    DESCRIBE(PulseItem, (Component), (itemToPulse, Activate, Deactivate))

private:
    std::vector<Ref<BaseItemScript>> _pulsingItems;
};
REGISTER_TYPE(PulseItem)
}
