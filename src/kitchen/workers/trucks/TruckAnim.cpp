/*
 * Compares the appliance's state with remembered flags each frame and fires an animator trigger
 * when something changes. Driving is looked at before cooking, so Idle and Unpack are fired ahead
 * of Cook.
 */
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Animator.h"
#include "items/model/BaseItemScript.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/appliances/ApplianceScript.h"

namespace
{
/// Lets a truck's model act what the truck does: drive in, unpack, cook, and be glad when the dish is done.
class TruckAnim : public Component
{
public:
    Ref<Animator> animator;

    DESCRIBE(TruckAnim, (Component), (animator))

private:
    void OnStart() override
    {
        _appliance = FindAbove<ApplianceScript>();
        if (!_appliance)
            return SetEnabled(false);
        _appliance->ReceivedIngredient.Add(this, [this] { animator->Fire("ReceiveIngredient"); });
    }

    void OnFrame() override
    {
        ShowDrive();
        const bool isCooking = _appliance->IsCooking();
        // Until the truck has stopped, _isCooking is left untouched. One that arrives with a dish
        // on the fire therefore still fires Cook once it stands.
        if (_hasStopped && std::exchange(_isCooking, isCooking) != isCooking)
            animator->Fire(isCooking ? "Cook" : "Celebrate");
    }

    void ShowDrive()
    {
        // A truck that stands still from its first frame counts as stopped without Idle or Unpack.
        if (_appliance->BaseItem()->Renderer()->IsMovingView())
        {
            if (!std::exchange(_hasDriven, true))
                animator->Fire("Drive");
        }
        else if (!std::exchange(_hasStopped, true) && _hasDriven)
        {
            animator->Fire("Idle");
            animator->Fire("Unpack");
        }
    }

    Ref<ApplianceScript> _appliance;
    bool _hasDriven = false, _hasStopped = false, _isCooking = false;
};
REGISTER_TYPE(TruckAnim)
}
