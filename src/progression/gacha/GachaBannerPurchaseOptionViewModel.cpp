/*
 * Describes one way to draw from a banner. Price, pull count and name are fixed on construction,
 * while free pulls and storage room are asked of the managers at each call. Changes in the stored
 * items are passed on as changes of HasRoomInStorage while subscribed.
 */
#include "progression/gacha/GachaBannerPurchaseOptionViewModel.h"

#include "items/model/BaseItemScript.h"
#include "items/storage/ItemStorageCategory.h"
#include "items/storage/StoredItemManager.h"
#include "progression/gacha/GachaBannerInfoExt.h"
#include "progression/gacha/GachaManager.h"
#include "ui/binding/StringExtensions.h"

REGISTER_TYPE(Gacha::GachaBannerPurchaseOptionViewModel)

using Option = Gacha::GachaBannerPurchaseOptionViewModel;

// Called from within the banner's constructor, so it may use only Info and Identifier, which are
// set by then.
Option::GachaBannerPurchaseOptionViewModel(const GachaBannerViewModel& banner, bool isMulti)
    : Banner(banner), Cost(GachaBannerInfoExt::GetCost(banner.Info, isMulti)),
      PullCount(isMulti ? banner.Info.MultiPullCount() : 1),
      DisplayName(isMulti ? banner.Info.MultiDisplayName() : banner.Info.DisplayName()),
      FreePerReset(isMulti ? 0 : banner.Info.FreePullCount())
{
    // A pull count of 0 means there is no such draw, which is no mistake in the table.
    if (PullCount > 0 && !IsOffered())
        Log::Mistake("The draw of {} from {} has no price and is not offered", PullCount, banner.Identifier);
}

std::string Option::LocalizedDisplayName() const
{
    return StringExtensions::GetLocalizedString(DisplayName);
}

bool Option::HasFreePulls() const
{
    // FreePerReset is 0 for a draw of several, so the manager isn't asked about it.
    return FreePerReset > 0 && AppInterface::GachaManager->IsFreePullAvailable(Banner.Identifier);
}

int Option::FreeRemaining() const
{
    return FreePerReset > 0 ? AppInterface::GachaManager->GetFreePullsRemaining(Banner.Identifier) : 0;
}

bool Option::HasRoomInStorage() const
{
    // One empty place is enough, whatever PullCount is.
    return AppInterface::StoredItemManager->GetEmptySpaceForCategory(*AppInterface::GachaManager->storageLimit) > 0;
}

void Option::Subscribe()
{
    // Holds this object's address, so both subscriptions must end before the object does.
    const auto roomChanged = [this](int, int) { RaisePropertyChanged("HasRoomInStorage"); };
    _itemAdded = AppInterface::StoredItemManager->ItemAdded.Add(roomChanged);
    _itemRemoved = AppInterface::StoredItemManager->ItemRemoved.Add(roomChanged);
}

void Option::Unsubscribe()
{
    _itemAdded.End();
    _itemRemoved.End();
}
