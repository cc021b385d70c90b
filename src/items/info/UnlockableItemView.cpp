/*
 * Shows a collection cell as hidden, as holding a reward, or as revealed, and pays the waiting
 * reward on a tap. Populate lets the base class fill the cell and then sets the overlays from the
 * item's discovery and claim status. ButtonClicked claims the reward and sets the overlays again,
 * so the cell is revealed without being populated anew.
 */
#include "items/info/UnlockableItemView.h"

#include "engine/core/Types.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/DooberManager.h"
#include "progression/compendium/CompendiumManager.h"
#include "ui/SoundManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(UnlockableItemView)

void UnlockableItemView::Populate(BaseItemScript* shown, int amount, bool expandDummies, bool showQtyOne,
                                  const std::string& amountPrefix, const std::optional<std::string>& amountText,
                                  const Sprite& overrideIcon, bool isRareItem)
{
    CraftingItemView::Populate(shown, amount, expandDummies, showQtyOne, amountPrefix, amountText, overrideIcon,
                               isRareItem);
    UpdateOverlaysActive();
}

void UnlockableItemView::UpdateOverlaysActive()
{
    if (!item)
        return;
    const bool isDiscovered = item->IsDiscovered();
    const bool isClaimable = AppInterface::CompendiumManager->IsItemRewardClaimable(item->uniqueId);
    // A discovered item whose reward still waits counts as hidden too: the lock and the glow then
    // show together, and only the claim reveals the item.
    const bool isHidden = isClaimable || !isDiscovered;
    Show(lockedImage, isHidden);
    Show(extraOverlay, isHidden);
    Show(unlockableImage, isClaimable);
    Show(glowImage, isClaimable);
    Show(unlockedImage, !isHidden);

    // The cell's own icon is the silhouette; the one in colour is among what shows the item.
    image->color.a = isHidden ? 1 : 0.005f;
    // The coloured picture copies the sprite of the cell's icon, so this must run after the base
    // class has filled the cell.
    if (auto* picture = unlockedImage ? unlockedImage->Find<Image>() : nullptr)
        picture->sprite = image->sprite;
    if (nameText)
        nameText->SetText(isHidden ? "<size=36>?<size=42>?<size=36>?</size>"
                                   : StringExtensions::GetLocalizedString(item->displayName));
    // The backdrop goes by discovery alone, so it is already opaque while the name still reads as
    // question marks.
    if (auto* backdrop = background ? background->Find<Graphic>() : nullptr)
        backdrop->color = {1, 1, 1, isDiscovered ? 1 : 0.5f};
}

void UnlockableItemView::ButtonClicked()
{
    constexpr int coins = 5;
    if (!item || !AppInterface::CompendiumManager->IsItemRewardClaimable(item->uniqueId))
        return CraftingItemView::ButtonClicked();
    SoundManager::Play(&SoundManager::CompendiumCollect);
    AppInterface::CompendiumManager->ClaimUnlockReward(item->uniqueId);
    AppInterface::DooberManager->SpawnGoldDoobers(Object().Position(), 0, coins, true);
    UpdateOverlaysActive();
}
