#pragma once

#include "items/info/CraftingItemView.h"

/// A cell of the collection: it keeps what is undiscovered a secret, and pays for a discovery when it is tapped.
class UnlockableItemView : public CraftingItemView
{
public:
    // Each may be missing. The first two hide the item, and the third shows it.
    Ref<SceneObject> lockedImage, extraOverlay, unlockedImage;
    Ref<SceneObject> unlockableImage, glowImage; // while a reward waits

    void Populate(BaseItemScript* shown, int amount, bool expandDummies, bool showQtyOne,
                  const std::string& amountPrefix = {}, const std::optional<std::string>& amountText = {},
                  const Sprite& overrideIcon = {}, bool isRareItem = false) override;
    void UpdateOverlaysActive();
    void ButtonClicked() override;

    DESCRIBE(UnlockableItemView, (CraftingItemView),
             (lockedImage, extraOverlay, unlockedImage, unlockableImage, glowImage, UpdateOverlaysActive))
};
