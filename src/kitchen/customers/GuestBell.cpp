/*
 * Listens for wishes being shown and answers those of newly arrived customers with a sound and, if
 * there is an Animator below, a swing.
 */
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Animator.h"
#include "items/model/ItemComponent.h"
#include "kitchen/customers/NPCTrader.h"
#include "ui/SoundManager.h"

namespace
{
/// Rings and swings for each guest who comes.
class GuestBell : public ItemComponent
{
public:
    AudioClip sound;
    std::string animationTrigger;

    void Ring()
    {
        AppInterface::SoundManager->PlaySound(sound);
        if (auto* animator = FindBelow<Animator>())
            animator->Fire(animationTrigger);
    }

    DESCRIBE(GuestBell, (ItemComponent), (sound, animationTrigger, Ring))

private:
    void OnStart() override
    {
        // WalkIn clears this flag before the bubble appears, which tells arriving guests from
        // those whose wish shows right at the start.
        const auto hasJustWalkedIn = [](const NPCTrader& guest)
        { return guest.isCustomer && !guest.showThoughtBubbleOnStart; };
        // Captures by copy, because the handler outlives the local predicate.
        NPCTrader::WishShown.Add(this,
                                 [=, this](const NPCTrader& guest)
                                 {
                                     if (hasJustWalkedIn(guest))
                                         Ring();
                                 });
    }
};
REGISTER_TYPE(GuestBell)
}
