// What comes out of a consumable, and whether there is room for it.

#include "frame/AppInterface.h"
#include "items/kinds/Consumable.h"
#include "items/kinds/Decoration.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/rewards/DooberManager.h"
#include "items/storage/StoredItemManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "progression/economy/EnergyManager.h"
#include "store/Reward.h"
#include "ui/SoundManager.h"
#include "ui/binding/StringExtensions.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/PlayersView.h"

namespace
{
constexpr float dropInterval = 0.3f, slideTime = 0.25f, tappableEffectTime = 5;

bool IsDecoration(const BaseItemScript* item)
{
    return item && item->Find<Decoration>();
}

AudioClip SoundManager::*ClipOf(Consumable::ConsumeSound sound)
{
    switch (sound)
    {
    case Consumable::ConsumeSound::HarvestBush:
        return &SoundManager::HarvestBush;
    case Consumable::ConsumeSound::ChopTree:
        return &SoundManager::ChopTree;
    case Consumable::ConsumeSound::SmashRock:
        return &SoundManager::SmashRock;
    // Collect and None both end here; the caller leaves None out before it asks for a clip.
    default:
        return &SoundManager::Collect;
    }
}
}

// The checks run from energy to room to waiting time, and the first that fails gives the reason.
bool Consumable::CanConsume(std::string* reason, std::string* localizedReason) const
{
    const auto refuse = [&](const char* key, const std::vector<Value>& details = {})
    {
        if (reason)
            *reason = key;
        if (localizedReason)
            *localizedReason = StringExtensions::GetLocalizedString(key, details);
        return false;
    };
    // While a use is running the answer is false without a reason, and both strings keep what they
    // held.
    if (_isConsuming)
        return false;
    if (AppInterface::EnergyManager->CurrentEnergy() < energyToConsume)
        return refuse(kLocalizationKey_Consume_Fail_Reason_1);
    // A free thing with a single use may open if just one drop fits, since the rest stays inside
    // for the next attempt. What costs energy or has several uses needs room for everything.
    if (energyToConsume == 0 && numberOfUses == 1)
    {
        if (!itemsOnConsume.empty() && !HasRoomForAnyDrop())
            return refuse(kLocalizationKey_Consume_Fail_Reason_2);
    }
    else if (!itemsOnConsume.empty())
    {
        std::vector<BaseItemScript*> decorations;
        std::copy_if(itemsOnConsume.begin(), itemsOnConsume.end(), std::back_inserter(decorations), IsDecoration);
        // Decorations go to storage and need no cell. With five drops, two of them decorations,
        // and one free cell, 3 - 1 = 2 spaces are missing, and the message asks for 2 more.
        const int missing =
            int(itemsOnConsume.size() - decorations.size()) - BaseItem()->Level->Ground->GetNumFreeSpaces();
        if (missing > 0)
            return refuse(kLocalizationKey_Consume_Fail_Reason_3, {Value(missing)});
        if (!AppInterface::StoredItemManager->HasRoomForAllItems(decorations))
            return refuse(kLocalizationKey_Consume_Fail_Reason_4);
    }
    if (const int seconds = GetRemainingSeconds(); seconds > 0)
        return refuse(kLocalizationKey_Consume_Fail_Reason_5, {Value(fmt::format("{}.0", seconds))});
    return true;
}

bool Consumable::HasRoomForAnyDrop() const
{
    // The cell is looked for near this item, unlike the count of free spaces on the whole ground
    // in CanConsume. Null entries don't count as a drop that fits.
    return std::any_of(itemsOnConsume.begin(), itemsOnConsume.end(),
                       [&](const BaseItemScript* item)
                       { return item && (IsDecoration(item) || BaseItem()->FreeCellNearby(*item, item->uniqueId)); });
}

void Consumable::Collect()
{
    const bool hasDroppedEverything = DropRewards();
    if (consumeSound != ConsumeSound::None)
        SoundManager::Play(ClipOf(consumeSound));
    // A use that couldn't drop everything isn't counted, and readyToCollect stays as it was, so a
    // later attempt goes on with what is left.
    if (!hasDroppedEverything)
        return;

    InternalState->readyToCollect = false;
    // With three uses the count goes to 1 and 2 and the item stays; the third use reaches 3 and
    // removes it.
    if (++InternalState->usesSoFar >= numberOfUses)
    {
        // The selection is cleared first, so the level doesn't keep an item selected that is about
        // to be destroyed.
        if (BaseItem()->IsSelected())
            BaseItem()->Level->SetSelectedItem(nullptr);
        BaseItem()->DestroySelf(true, true);
        return;
    }
    // DropRewards has emptied the list, so without subsequent stages the later uses drop nothing
    // and keep the same price.
    if (const ConsumableStage* stage = Stage())
    {
        energyToConsume = stage->energyToConsume;
        itemsOnConsume = stage->itemsOnConsume;
        StoreDrops();
    }
    NotifyStateChanged();
    _isConsuming = false;
    // This comes after the count and the price have changed, because the bar and the price label
    // are filled from both.
    RefillProgress();
    BaseItem()->Renderer()->AnimateBounce();
}

bool Consumable::DropRewards()
{
    Purchasing::Reward reward;
    // Each amount is set to 0 as it is taken. If a drop finds no place and this runs again, 50
    // gold are paid the first time and 0 the second.
    reward.goldAmount = std::exchange(goldOnConsume, 0);
    reward.gemsAmount = std::exchange(gemsOnConsume, 0);
    reward.energyAmount = std::exchange(energyOnConsume, 0);
    reward.expAmount = std::exchange(expOnConsume, 0);
    reward.GrantContents(BaseItem()->GetPosition(), false, true);
    reward.LogGranted("Consumable", BaseItem());

    float delay = 0;
    std::vector<Ref<BaseItemScript>> left;
    // The member is emptied before anything is placed, and the loop runs over the old list. If the
    // second of three drops has no room, it goes to left, and the others get delays of 0 and 0.3.
    // A drop that yields no real item counts as done, so it can't hold up the use for good.
    for (const Ref<BaseItemScript>& drop : std::exchange(itemsOnConsume, {}))
        if (BaseItemScript* item = ItemFactory::GetRealItem(drop); !item || Drop(*item, delay))
            delay += dropInterval;
        else
            left.push_back(drop);

    itemsOnConsume = std::move(left);
    const bool hasDroppedEverything = itemsOnConsume.empty();
    // Listeners hear of the use only when nothing is left; otherwise the remaining ids are stored,
    // so that a reload offers just those.
    if (hasDroppedEverything)
        Cleared.Raise(*this);
    else
        StoreDrops();
    NotifyStateChanged();
    return hasDroppedEverything;
}

bool Consumable::Drop(BaseItemScript& kind, float delay)
{
    BaseItemScript& item = *BaseItem();
    if (IsDecoration(&kind))
    {
        // A full storage returns false before anything flies or is added, and the decoration stays
        // among the drops.
        if (!AppInterface::StoredItemManager->HasRoomFor(kind))
            return false;
        AppInterface::DooberManager->SpawnItemDooberToPantry(item.GetPosition(), kind, delay);
        AppInterface::StoredItemManager->AddItemID(kind.uniqueId, 1);
        return true;
    }

    // No place nearby gives null, and false makes DropRewards keep the drop.
    const BaseItemScript* dropped = item.PlaceNearby(kind);
    if (!dropped)
        return false;
    BaseItemRendererScript& view = *dropped->Renderer();
    view.SpawnTappableEffect(tappableEffectTime);
    if (spawnItemDoobers)
        view.FlyIn(item.GetPosition(), delay);
    else
        view.LerpViewFromPointOverTime(item.GetPosition(), slideTime);
    // A present would seem to have vanished with all that was in it. Who clears weeds goes on where they are.
    const bool isFirst = delay == 0, isPresent = energyToConsume == 0 && UsesLeft() == 1;
    // The view moves only for the first drop of a free item on its last use. UsesLeft is still 1
    // then, because Collect counts the use after the drops are out.
    if (isFirst && isPresent && !IsInPicture(dropped->GetPosition()))
        BringIntoSight(dropped->GetPosition());
    return true;
}
