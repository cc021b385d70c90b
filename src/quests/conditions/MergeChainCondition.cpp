/*
 * Counts how many of a chain's last item the player has or, if allowed, could still make by
 * merging the lower stages. Events from the ground only mark the count as stale, and the next
 * check recounts before the base class judges the amount. The amount is thus replaced by each
 * recount and not added up. The lower half shows the chain as text and finds the stage the player
 * should work on.
 */
#include "quests/conditions/MergeChainCondition.h"

#include "items/info/ObtainUseViewText.h"
#include "items/info/ObtainingAndUsageInfo.h"
#include "quests/LevelItems.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/land/AreaBlocker.h"

REGISTER_TYPE(MergeChainCondition)

// ---- Counting

const MergeChainCondition::Chain& MergeChainCondition::ChainOf(const BaseItemScript* lastItem)
{
    static const Chain none;
    const ObtainingAndUsageInfo* info = lastItem ? lastItem->ObtainingUsage() : nullptr;
    // An item can come from several chains; the first one stands for all. Without any, the shared
    // empty chain is returned, so callers get a valid reference and loop over nothing.
    return info && !info->MergeFromChains().empty() ? info->MergeFromChains().front() : none;
}

int MergeChainCondition::GetMergeableCount(const BaseItemScript& lastItem, bool checkStorage, bool entireChain,
                                           int extraLevel1Items)
{
    const Chain& chain = ChainOf(&lastItem);
    return LevelItems::Count(&lastItem) + (checkStorage ? LevelItems::Stored(&lastItem) : 0) +
           (entireChain ? PossibleMergeCount(chain, int(chain.size()) - 1, extraLevel1Items) : 0);
}

/// Below zero when more are held back than there are.
int MergeChainCondition::PossibleMergeCount(const Chain& chain, int stage, int extraLevel1Items)
{
    if (stage <= 0)
        return 0;
    // Works from the bottom up: what lies on the stage below plus what can still be merged into
    // it. With a MinMergeCount of 3, 7 items on stage 0 give 2 for stage 1; with 1 there already,
    // 3 give 1 for stage 2. The items held back are taken off on the lowest stage only.
    const int below = LevelItems::Count(chain[stage - 1]) - (stage == 1 ? extraLevel1Items : 0) +
                      PossibleMergeCount(chain, stage - 1, extraLevel1Items);
    // Rounds down below zero, too: one item short gives -1, where an integer division would give 0
    // and hide the shortage.
    return int(std::floor(double(below) / GroundManager::MinMergeCount));
}

bool MergeChainCondition::Counts(const BaseItemScript& item) const
{
    const auto isIt = [&](const BaseItemScript* stage) { return LevelItems::Fits(stage, &item); };
    return isIt(lastItemInChain) || (allowEntireChain && std::ranges::any_of(ChainOf(lastItemInChain), isIt));
}

/// A merge or a level's set-up changes many cells at once: the next check counts them all together.
void MergeChainCondition::Listen()
{
    Hear(GroundManager::StaticItemUpdated,
         [this](BaseItemScript& item, GroundManager::Action) { _isStale = _isStale || Counts(item); });
    // An area that opens can free many items at once, so the count is stale whatever lies there.
    Hear(AreaBlocker::StaticStoppedBlocking, [this](AreaBlocker&) { _isStale = true; });
    Recount();
}

bool MergeChainCondition::CheckConditions()
{
    if (_isStale)
        Recount();
    return QSPersistedTutorialCondition::CheckConditions();
}

void MergeChainCondition::Recount()
{
    // Without a level there is nothing to count. The mark stays set, so each later check tries
    // again until a level is there.
    _isStale = !GameLevel::Current;
    if (_isStale)
        return;
    // A discovered last item counts as 1 when counting ahead, even if none is left. The larger
    // number wins, so 3 on the ground still give 3.
    const int made = countsAhead && lastItemInChain->IsDiscovered(); // it may have found its use by now
    ExecuteSetAmountDoAction(
        std::max(made, GetMergeableCount(*lastItemInChain, alsoCheckInStorage, allowEntireChain, 0)));
}

void MergeChainCondition::OnDisabled()
{
    // Must run before the base class's part, which ends the listening and clears the flag tested
    // here. A condition that never listened keeps its amount.
    if (_listening && AppInterface::DataManager) // at the game's end it is gone first
        ExecuteSetAmountDoAction(0);
    _isStale = false;
    QSPersistedTutorialCondition::OnDisabled();
}

// ---- Showing

std::string MergeChainCondition::DefaultDescription() const
{
    return Localized(kLocalizationKey_Default_Description, ItemText(lastItemInChain));
}

std::string MergeChainCondition::SecondLineText() const
{
    const Chain& chain = ChainOf(lastItemInChain);
    return ObtainUseViewText::ItemsSeparatedBy({chain.begin(), chain.end()}, ArrowTag);
}

bool MergeChainCondition::AsksToMerge(const BaseItemScript& item) const
{
    // The last item may be part of its own chain, but it is the goal and must not be merged away,
    // so it is ruled out first.
    return !LevelItems::Fits(lastItemInChain, &item) &&
           std::ranges::any_of(ChainOf(lastItemInChain),
                               [&](const BaseItemScript* stage) { return LevelItems::Fits(stage, &item); });
}

/// The highest stage that can be merged now, or where more of it comes from.
BaseItemScript* MergeChainCondition::DefaultItemToFocus() const
{
    const Chain& chain = ChainOf(lastItemInChain);
    // Starts one stage below the last: in a chain of 4 it looks at index 2, then 1, then 0. Each
    // stage is tested for a merge and then for a source in the level, so a source for a high stage
    // goes before a merge on a lower one.
    for (int stage = int(chain.size()) - 2; stage >= 0; --stage)
    {
        if (LevelItems::Count(chain[stage]) >= GroundManager::MinMergeCount)
            return chain[stage];
        const ObtainingAndUsageInfo& info = *chain[stage]->ObtainingUsage();
        for (const auto* sources : {&info.CollectableFrom, &info.HarvestableFrom})
            for (BaseItemScript* source : *sources)
                if (LevelItems::Count(source) > 0)
                    return source;
    }
    return lastItemInChain;
}
