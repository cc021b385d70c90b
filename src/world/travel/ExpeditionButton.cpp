/*
 * Shows one place on the map: its name and icon, whether it is locked, and at most one bubble for
 * what waits there. BindToLevel connects the button to a level and picks the bubble through
 * CreateNotification; a click then comes out as Pressed with that level. PlayUnlockAnimation only
 * changes the looks, and whether the button can be clicked stays as SetLocked left it.
 */
#include "world/travel/ExpeditionButton.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/view/Animator.h"
#include "frame/AppInterface.h"
#include "frame/levels/SceneManifest.h"
#include "hud/notifications/NotificationManager.h"
#include "items/kinds/Repairable.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "kitchen/customers/NPCTrader.h"
#include "ui/SoundManager.h"
#include "ui/binding/StringExtensions.h"

REGISTER_TYPE(ExpeditionButton)

void ExpeditionButton::SetLocked(bool locked)
{
    button->interactable = !locked;
    icon->isGrey = locked;
    lock->SetActive(locked);
    animator->SetFlag("Locked", locked);
}

void ExpeditionButton::BindToLevel(SceneManifestEntry& level)
{
    // The level is captured by reference, so it must outlive this button's use.
    button->onClick.Raised.Add(this, [this, &level] { Pressed.Raise(level); });
    title->SetText(StringExtensions::GetLocalizedString(level.displayName));
    icon->sprite = level.icon;
    CreateNotification(level);
}

static void ShowBubble(SceneObject& bubble, Image& image, int itemID)
{
    // A negative ID, or one without a prefab, leaves the bubble as it was.
    const BaseItemScript* item = itemID >= 0 ? ItemFactory::GetPrefabBaseItem(itemID) : nullptr;
    if (!item)
        return;
    image.sprite = item->Icon();
    bubble.SetActive(true);
}

template<class T>
static const T* TargetAs(const QueuedNotification& waiting)
{
    const BaseItemScript* target =
        waiting.targetItemPrefab >= 0 ? ItemFactory::GetPrefabBaseItem(waiting.targetItemPrefab) : nullptr;
    return target ? target->Find<T>() : nullptr;
}

// The result is a key that the caller localizes; an empty one leaves the label alone. A target
// that is both broken and a trader gets the verb of its repair, though it ranks as a trader.
static std::string WhatToDoFor(const QueuedNotification& waiting)
{
    if (const auto* broken = TargetAs<Repairable>(waiting))
        return broken->Verb();
    const auto* trader = TargetAs<NPCTrader>(waiting);
    return !trader ? "" : trader->isCustomer ? "Serve" : "Trade";
}

void ExpeditionButton::CreateNotification(const SceneManifestEntry& level)
{
    // What is done comes first, then what can be had at last, then who waits, then what is broken.
    const auto rank = [](const QueuedNotification& waiting)
    {
        if (waiting.requiredTs > 0)
            return 0;
        if (waiting.requiredDiscoveredItemId >= 0)
            return 1;
        return TargetAs<NPCTrader>(waiting) ? 2 : TargetAs<Repairable>(waiting) ? 3 : 4;
    };

    const QueuedNotification* first = nullptr;
    // Only a strictly lower rank replaces the choice, so among equals the earliest in the queue
    // stays: ranks 2, 0, 0 end with the second.
    for (const QueuedNotification& waiting : AppInterface::NotificationManager->QueuedNotifications())
        if (waiting.hasShownPopup && waiting.targetLevel == level.unlockIndex && waiting.RequirementsMet() &&
            (!first || rank(waiting) < rank(*first)))
            first = &waiting;
    if (!first)
        return;
    if (rank(*first) == 0)
        ShowBubble(*dishBubble, *dishImage, first->yieldItemId);
    else if (rank(*first) == 1)
        ShowBubble(*ribbonBubble, *ribbonImage, first->requiredDiscoveredItemId);
    else
    {
        // Ranks 2 to 4 share this bubble, which shows the target itself.
        ShowBubble(*traderBubble, *traderImage, first->targetItemPrefab);
        if (const std::string verb = WhatToDoFor(*first); traderText && !verb.empty())
            traderText->SetText(StringExtensions::GetLocalizedString(verb));
    }
}

void ExpeditionButton::PlayUnlockAnimation()
{
    SoundManager::Play(&SoundManager::UnlockExpedition);
    // The place may already look open, since the map asks for the unlocked levels when it is
    // created. It is put back to locked so that the animation has something to open.
    icon->isGrey = true;
    lock->SetActive(true);
    animator->SetFlag("Locked", true);
    animator->Fire("Unlock");
    Run(OpenLock());
}

Routine ExpeditionButton::OpenLock()
{
    // The lock and the grey stay for the first 0.8 seconds of the animation.
    co_await Seconds(0.8f);
    icon->isGrey = false;
    lock->SetActive(false);
    animator->SetFlag("Locked", false);
}
