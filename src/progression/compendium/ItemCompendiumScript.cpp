/*
 * Shows an item in one of three states and lets a click act on that state. An undiscovered item
 * ignores clicks, a discovery with a waiting reward is claimed, and a claimed one raises
 * ItemClicked. After a claim the cell runs Initialize again to show its new state.
 */
#include "progression/compendium/ItemCompendiumScript.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/DooberManager.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/economy/CurrencyManager.h"
#include "ui/SoundManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(ItemCompendiumScript)

void ItemCompendiumScript::Initialize(BaseItemScript& item)
{
    constexpr Color silhouette{0, 0, 0, 0.3f};
    _baseItem = &item;
    const bool isClaimable = AppInterface::CompendiumManager->IsItemRewardClaimable(item.uniqueId);
    const bool isRevealed = item.IsDiscovered() && !isClaimable;
    Name->SetText(isRevealed ? StringExtensions::GetLocalizedString(item.displayName) : "???");
    Image->sprite = item.Icon();
    Image->color = isRevealed ? Color() : silhouette;
    Show(Badge, isClaimable);
}

void ItemCompendiumScript::OnClick()
{
    constexpr int coins = 5;
    if (!_baseItem || !_baseItem->IsDiscovered())
        return;
    if (!AppInterface::CompendiumManager->IsItemRewardClaimable(_baseItem->uniqueId))
        return ItemClicked.Raise(*_baseItem);

    SoundManager::Play(&SoundManager::CompendiumCollect);
    AppInterface::CompendiumManager->ClaimUnlockReward(_baseItem->uniqueId);
    AppInterface::CurrencyManager->CollectEarnedGold(_baseItem->dustGainedOnDiscovery);
    AppInterface::DooberManager->SpawnGoldDoobers(Object().Position(), 0, coins, true);
    // Has to follow the claim, because it asks the manager again whether a reward is waiting.
    Initialize(*_baseItem);
}
