/*
 * Shows the market's offers as tiles under their tabs and acts on what the player does with them.
 * PopulateItems rebuilds the tiles when the window is shown, after a refresh and after an ad,
 * while UpdateTiles lets the standing tiles follow smaller changes. Purchases in the game's own
 * currencies come back through tile events; store products and ads start from the callbacks given
 * to each tile. Pointers hang below the tiles' buy buttons and are remembered by item, so a
 * rebuild forgets them too.
 */
#include "store/market/MarketWindow.h"

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "frame/util/StringUtils.h"
#include "frame/util/TransformUtil.h"
#include "items/model/BaseItemScript.h"
#include "store/StoreWindows.h"
#include "store/ads/GormRewardedAds.h"
#include "store/market/MarketItemView.h"
#include "store/market/MarketManager.h"
#include "ui/SoundManager.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/TabbedView.h"
#include "ui/widgets/UIPointer.h"

REGISTER_TYPE(MarketWindow)

using namespace Purchasing;

void MarketWindow::OpenAt(MarketTab tab)
{
    if (const MarketWindow* market = ShowShopWindow())
        market->tabbedView->SetCurrentTab(int(tab));
}

void MarketWindow::OnCreated()
{
    AppInterface::MarketManager->Refreshed.Add(this, &MarketWindow::PopulateItems);
    AppInterface::MarketManager->OffersChanged.Add(this, &MarketWindow::UpdateTiles);
}

void MarketWindow::OnFrame()
{
    // A whole day would read as none.
    const TimeSpan almostADay = TimeSpan::FromHours(24) - TimeSpan::FromSeconds(1);
    timerText->SetText(StringUtils::ToHMSString(std::min(AppInterface::MarketManager->TimeUntilRefresh(), almostADay)));
}

void MarketWindow::SetMenuToBeVisible(bool shouldBeVisible)
{
    IAPWindow::SetMenuToBeVisible(shouldBeVisible);
    // This also reconsiders the offers paid by ad, which AddTile leaves out while no ad is
    // available.
    if (shouldBeVisible)
        PopulateItems();
}

void MarketWindow::OnClickTabButton()
{
    SoundManager::Play(&SoundManager::MenuTapSmall);
}

// ---- Tiles

void MarketWindow::PopulateItems()
{
    _views.clear();
    pointers.clear();
    // Lists of unequal length are used up to the end of the shorter one.
    for (std::size_t tab = 0; tab < std::min(itemCategories.size(), itemCategoryParents.size()); ++tab)
    {
        // Must come before DestroyChildren: fetching the offers can start a refresh, whose event
        // runs this method again from inside. The tiles of that inner run are then cleared here
        // instead of standing beside a second set.
        const auto offers = AppInterface::MarketManager->GetAvailableItems(*itemCategories[tab]);
        DestroyChildren(*itemCategoryParents[tab]);
        for (const AvailableItemInfo& offer : offers)
            AddTile(offer, *itemCategoryParents[tab]);
    }
}

void MarketWindow::AddTile(const AvailableItemInfo& offer, SceneObject& parent)
{
    const bool costsAd = offer.Cost().costType == CostType::AdVideo;
    // With no ad to watch there is no tile, so the player isn't shown a price that can't be paid
    // now.
    if (costsAd && !GormRewardedAds::IsRewardedVideoPlacementAvailable(GormRewardedAds::PlacementEnergy))
        return;
    MarketItemView& tile = Instantiate(costsAd ? *itemAdViewPrefab : *itemViewPrefab, &parent);
    tile.Populate(
        offer, [this](const std::string& sku) { InitiateIAP(sku); },
        [this](const MarketCategoryItem& item) { InitiateEnergyAdWatch(item); });
    tile.ItemPurchased.Add(this, &MarketWindow::OnItemPurchased);
    tile.RedirectOutOfCurrency.Add(this, &MarketWindow::OnOutOfCurrency);
    _views.push_back(&tile);
}

void MarketWindow::UpdateTiles()
{
    // A tile may have been destroyed since it was listed, so empty refs are skipped.
    for (const auto& tile : _views)
        if (tile)
            tile->FollowMarket();
}

void MarketWindow::OnItemPurchased(const MarketCategoryItem& item)
{
    SoundManager::Play(&SoundManager::Collect);
    // Taking the entry out along with its object lets a later PointAt start afresh for this item.
    if (const auto pointer = pointers.extract(&item))
        Destroy(pointer.mapped().Get());
    UpdateTiles();
    ItemPurchased.Raise(item);
}

void MarketWindow::OnOutOfCurrency(const MarketCategoryItem& item)
{
    // Other kinds of cost leave the tab as it is.
    if (item.pack->cost.costType == CostType::Gems)
        tabbedView->SetCurrentTab(int(MarketTab::Gems));
    else if (item.pack->cost.costType == CostType::Gold)
        tabbedView->SetCurrentTab(int(MarketTab::Coins));
}

void MarketWindow::InitiateEnergyAdWatch(const MarketCategoryItem& item)
{
    // The window may be gone when the ad ends, hence the ref. A full rebuild follows, because
    // whether an ad offer gets a tile is settled in AddTile.
    GormRewardedAds::WatchToReceive(GormRewardedAds::PlacementEnergy, item,
                                    [window = Ref(this)]
                                    {
                                        if (window)
                                            window->PopulateItems();
                                    });
}

// ---- Pointing

SceneObject* MarketWindow::ShowPointerToItem(const BaseItemScript& item)
{
    // Compares ids, not addresses, so another instance of the same item matches as well. Offers
    // without an item prefab are passed over.
    return PointAt([&](const MarketCategoryItem& offered)
                   { return offered.ItemPrefab() && offered.ItemPrefab()->uniqueId == item.uniqueId; });
}

SceneObject* MarketWindow::ShowPointerToItem(const PurchasablePack& pack)
{
    // Matches this very pack object, not one with equal contents.
    return PointAt([&](const MarketCategoryItem& offered) { return offered.pack == &pack; });
}

SceneObject* MarketWindow::PointAt(const std::function<bool(const MarketCategoryItem&)>& matches)
{
    constexpr float rowAbove = 212; // stays in sight
    for (std::size_t tab = 0; tab < itemCategoryParents.size(); ++tab)
        for (const MarketItemView* tile : itemCategoryParents[tab]->FindAllBelow<MarketItemView>())
        {
            if (!matches(*tile->Item()))
                continue;
            // Done before the check for a pointer, so the player is led to the offer even if it
            // has one already.
            tabbedView->SetCurrentTab(int(tab));
            if (auto* shelf = tile->FindAbove<ScrollView>())
                TransformUtil::ScrollTo(*shelf, tile->Object(), rowAbove);
            // A new item gets an empty ref here, and map entries stay in place, so the reference
            // holds.
            Ref<SceneObject>& pointer = pointers[tile->Item()];
            // A pointer that is being destroyed counts as none and is replaced. With a live one
            // the search goes on, and null comes back if no other matching tile lacks a pointer.
            if (pointer && !pointer->IsDying())
                continue;
            pointer = &Instantiate(*AppInterface::UIManager->uiPointerPrefab, &tile->buyButton->Object());
            if (auto* hand = pointer->Find<UIPointer>())
                hand->isInside = true;
            return pointer;
        }
    return nullptr;
}
