#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

class Animator;
class Button;
class Image;
class Label;
class SceneManifestEntry;

/// A place on the map to which the player can travel.
class ExpeditionButton : public Component
{
public:
    Ref<Button> button;
    Ref<Image> icon;
    Ref<Label> title;
    Ref<Animator> animator; // its flag "Locked", its trigger "Unlock"
    Ref<SceneObject> lock;  // lies on a place that is still closed

    // What waits there; one of them is shown at most.
    Ref<SceneObject> dishBubble, ribbonBubble, traderBubble;
    Ref<Image> dishImage, ribbonImage, traderImage;
    Ref<Label> traderText; // what is to be done there

    Event<SceneManifestEntry&> Pressed;

    void SetLocked(bool locked);
    void BindToLevel(SceneManifestEntry& level);
    /// Shows the most urgent of the notifications that lead to this level.
    void CreateNotification(const SceneManifestEntry& level);
    void PlayUnlockAnimation();

    DESCRIBE(ExpeditionButton, (Component),
             (button, icon, title, animator, lock, dishBubble, ribbonBubble, traderBubble, dishImage, ribbonImage,
              traderImage, traderText))

private:
    Routine OpenLock();
};
