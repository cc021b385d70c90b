#include "world/travel/ExpeditionButton.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/view/Animator.h"
#include "frame/levels/SceneManifest.h"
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
    // LATER(store): a bubble shows what waits there, from the notifications that point to this level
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
