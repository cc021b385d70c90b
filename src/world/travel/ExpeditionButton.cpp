#include "world/travel/ExpeditionButton.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/view/Animator.h"
#include "frame/AppInterface.h"
#include "frame/levels/SceneManifest.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "store/notifications/NotificationManager.h"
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
    button->onClick.Raised.Add(this, [this, &level] { Pressed.Raise(level); });
    title->SetText(StringExtensions::GetLocalizedString(level.displayName));
    icon->sprite = level.icon;
    CreateNotification(level);
}

static void ShowBubble(SceneObject& bubble, Image& image, int itemID)
{
    const BaseItemScript* item = itemID >= 0 ? ItemFactory::GetPrefabBaseItem(itemID) : nullptr;
    if (!item)
        return;
    image.sprite = item->Icon();
    bubble.SetActive(true);
}

void ExpeditionButton::CreateNotification(const SceneManifestEntry& level)
{
    // What is done comes first, then what can be had at last, then who waits.
    // LATER(kitchen): customers and traders come before what is broken, and say what to do
    const auto rank = [](const QueuedNotification& waiting) {
        return waiting.requiredTs > 0 ? 0 : waiting.requiredDiscoveredItemId >= 0 ? 1 : 2;
    };

    const QueuedNotification* first = nullptr;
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
        ShowBubble(*traderBubble, *traderImage, first->targetItemPrefab);
}

void ExpeditionButton::PlayUnlockAnimation()
{
    SoundManager::Play(&SoundManager::UnlockExpedition);
    icon->isGrey = true;
    lock->SetActive(true);
    animator->SetFlag("Locked", true);
    animator->Fire("Unlock");
    Run(OpenLock());
}

Routine ExpeditionButton::OpenLock()
{
    co_await Seconds(0.8f);
    icon->isGrey = false;
    lock->SetActive(false);
    animator->SetFlag("Locked", false);
}
