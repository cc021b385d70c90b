/*
 * Waits for a stretch without a merge, a stored item or a placed one, then marks mergeable items
 * and lets them pulse. Each of those events calls MarkProductiveAction, which clears the hint and
 * sets a new deadline for OnFrame to watch. An open window clears the hint and blocks new ones;
 * closing it starts the wait afresh.
 */
#include "items/rewards/MergeHelperManager.h"

#include "engine/core/Hms.h"
#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "frame/time/GameTime.h"
#include "items/model/BaseItemScript.h"
#include "items/storage/StoredItemManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(MergeHelperManager)

void MergeHelperManager::Initialize()
{
    BaseItemScript::ItemsMerged.Add(this, &MergeHelperManager::MarkProductiveAction);
    AppInterface::StoredItemManager->ItemAdded.Add(this, &MergeHelperManager::MarkProductiveAction);
    GroundManager::ItemPlaced.Add(this, &MergeHelperManager::MarkProductiveAction);
    if (AppInterface::UIManager)
        AppInterface::UIManager->NormalStack()->TopMenuChanged.Add(this, [this](const MenuManager& windows)
                                                                   { MenuChanged(int(windows.MenuStack().size())); });
    // Starts the first wait: `_isIdle` begins as true, which keeps OnFrame still until this call.
    MarkProductiveAction();
}

void MergeHelperManager::MenuChanged(int stackLength)
{
    // A stack of 2 means no window is open, 3 means one is; any other length than the default
    // counts as open.
    _hasWindowOpened = stackLength != DefaultWindowNumber;
    if (_hasWindowOpened)
        DestroySuggestions();
    else
        MarkProductiveAction();
}

void MergeHelperManager::MarkProductiveAction()
{
    DestroySuggestions();
    _becomeIdleTime = GameTime::Now() + FromHMS(maxIdleTimeHMS);
    _isIdle = false;
}

bool MergeHelperManager::IsIgnored(int itemID) const
{
    return std::any_of(ignoredItems.begin(), ignoredItems.end(),
                       [=](const Ref<BaseItemScript>& item) { return item && item->uniqueId == itemID; });
}

void MergeHelperManager::OnFrame()
{
    if (_hasWindowOpened || _isIdle || _becomeIdleTime > GameTime::Now())
        return;
    ShowSuggestions();
    // Set even when nothing could be merged, so the search runs once per idle spell and not on
    // every frame.
    _isIdle = true;
}

void MergeHelperManager::ShowSuggestions()
{
    if (!suggestionVfxTemplate || !GameLevel::Current)
        return;
    for (BaseItemScript* item : GameLevel::Current->Ground->FindMergeableItems(true))
    {
        _suggestedList.push_back(item);
        item->ShowSuggestion(*suggestionVfxTemplate);
        item->Renderer()->StartNudging(suggestionScaleCurve);
    }
}

/// Some may be gone: they were merged.
void MergeHelperManager::DestroySuggestions()
{
    // The list is emptied before the loop, so a repeated call finds nothing left to stop.
    for (const Ref<BaseItemScript>& item : std::exchange(_suggestedList, {}))
        if (item)
        {
            item->DestroySuggestion();
            item->Renderer()->StopScaleAnimation();
        }
}
