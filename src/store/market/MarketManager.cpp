/*
 * Keeps the market's shelves in the persisted state and sells from them. The state is changed by
 * named actions, and the methods here read the result back through InternalState(). A refresh
 * fills the shelves from parameters built out of the designer's categories, and it runs only when
 * the market is unlocked and the refresh time has passed. A sale checks the caller's copy of an
 * offer against the shelf, takes the currency, hands over the goods and then records the sale.
 */
#include "store/market/MarketManager.h"

#include "engine/core/Hms.h"
#include "frame/time/GameTime.h"
#include "items/model/BaseItemScript.h"
#include "progression/compendium/CompendiumManager.h"

struct MarketState
{
    MarketManager::Shelves availableItemsPerCategory;
    bool newItemsAvailable = false;
    bool unlocked = false;
    // 0 until the first refresh, which GetAvailableItems takes as a reason to try one at once.
    std::int64_t lastRefreshTs = 0;

    DESCRIBE(MarketState, (), (availableItemsPerCategory, newItemsAvailable, unlocked, lastRefreshTs))
};

REGISTER_TYPE(MarketState)
REGISTER_TYPE(MarketManager)

using namespace Purchasing;

bool MarketManager::Unlocked() const
{
    return InternalState().unlocked;
}

bool MarketManager::NewItemsAvailable() const
{
    return InternalState().newItemsAvailable;
}

DateTime MarketManager::LastRefresh() const
{
    return GameTime::ToDateTime(InternalState().lastRefreshTs);
}

TimeSpan MarketManager::RefreshTime() const
{
    return FromHMS(refreshTimeHMS);
}

TimeSpan MarketManager::TimeUntilRefresh() const
{
    return LastRefresh() + RefreshTime() - GameTime::Now();
}

const MarketManager::Shelves& MarketManager::AvailableItemsPerCategory() const
{
    return InternalState().availableItemsPerCategory;
}

void MarketManager::DidUpdateState(const MarketState& old, const MarketState& now)
{
    // The strings name properties that the class describes, so a rename must change both.
    if (old.newItemsAvailable != now.newItemsAvailable)
        RaisePropertyChanged("NewItemsAvailable");
    if (old.unlocked != now.unlocked)
        RaisePropertyChanged("Unlocked");
    // Raised for each state update without comparing the shelves, so listeners must bear a call
    // that changes nothing for them.
    OffersChanged.Raise();
}

// ---- The shelves

void MarketManager::Unlock()
{
    if (Unlocked())
        return;
    DoAction("UnlockMarketAction");
    // Has to follow the unlocking, as a refresh returns at once while the market is locked.
    RefreshAvailableItems();
}

void MarketManager::ViewMarket()
{
    DoAction("ViewMarketAction");
}

void MarketManager::OnFrame()
{
    if (_refreshPause.IsOver())
        RefreshAvailableItems();
}

bool MarketManager::IsRefreshDue() const
{
    return GameTime::IsDue(LastRefresh() + RefreshTime(), RefreshTime());
}

void MarketManager::RefreshAvailableItems()
{
    if (!Unlocked() || !IsRefreshDue())
        return;
    _refreshPause.Begin(10); // in case it fails
    DoAction("RefreshMarketAction", {{"nowTs", GameTime::EpochNow()}, {"categories", MarketParams()}});
    // A finished refresh has moved lastRefreshTs, so none is due and the pause can end. If one is
    // still due, the pause stands and OnFrame tries again once it is over.
    if (!IsRefreshDue())
        _refreshPause.End();
    Refreshed.Raise();
}

/// Built once a run: what the player discovers is on offer after the next start.
const Json& MarketManager::MarketParams()
{
    if (!_marketParams.is_null())
        return _marketParams;
    // An object from the start, so that even without categories the result isn't null and the
    // cache check above holds.
    Json all = Json::object();
    for (const auto& category : categories)
    {
        Json goods = Json::array();
        for (const MarketCategoryItem& item : category->items)
        {
            // Goods that require no discovery count as unlocked, and a daily stock of 0 or less
            // goes out as -1.
            const BaseItemScript* required = item.requiredDiscoveredItem;
            goods.push_back(
                {{"itemName", item.pack->Name()},
                 {"unlocked", !required || AppInterface::CompendiumManager->IsItemUnlocked(required->uniqueId)},
                 {"alwaysAvailable", item.alwaysAvailable},
                 {"canCostGems", item.canCostGems},
                 {"costsGold", item.pack->cost.costType == CostType::Gold},
                 {"stockPerDay", item.stockPerDay > 0 ? item.stockPerDay : -1}});
        }
        all[category->Name()] = {{"maxItemsAvailable", category->maxItemsAvailable}, {"items", goods}};
    }
    return _marketParams = all;
}

std::vector<AvailableItemInfo> MarketManager::GetAvailableItems(const MarketCategory& category)
{
    if (!Unlocked())
        return {};
    // The pause also breaks a circle: a refresh raises Refreshed, whose listeners may call this
    // method again, and after a failed one lastRefreshTs would still be 0.
    if (InternalState().lastRefreshTs == 0 && _refreshPause.IsOver())
        RefreshAvailableItems();
    const auto* shelf = AvailableItemsPerCategory().Get(category.Name());
    // A copy, so dropping the offers whose Item() is null leaves the state alone.
    auto offers = shelf ? *shelf : std::vector<AvailableItemInfo>();
    std::erase_if(offers, [](const AvailableItemInfo& offer) { return !offer.Item(); });
    return offers;
}

const MarketCategoryItem* MarketManager::GetFreeItem(const MarketCategory& category)
{
    // Stock is compared with 0, not tested for being above it, so a negative count still passes.
    for (const AvailableItemInfo& offer : GetAvailableItems(category))
        if (offer.amountRemaining != 0 && offer.Cost().costType == CostType::None)
            return offer.Item();
    return nullptr;
}

MarketCategory* MarketManager::CategoryForPack(const PurchasablePack& pack) const
{
    for (const auto& category : categories)
        if (category->ItemOf(pack.Name()))
            return category;
    return nullptr;
}

void MarketManager::MakeItemFree(const PurchasablePack& pack)
{
    const MarketCategory* category = CategoryForPack(pack);
    if (!category)
        return Log::Error("{} can't be made free: it is in no category of the market", pack.Name());
    // Unlock() does nothing for an open market, so a refresh that is due needs its own call. It
    // comes before the action so that the offer is made free on the new shelf, not on one about to
    // be replaced.
    Unlock();
    RefreshAvailableItems();
    DoAction("MakeItemTemporarilyFreeAction", {{"category", category->Name()}, {"item", pack.Name()}});
}

bool MarketManager::UpdateOffer(AvailableItemInfo& offer) const
{
    const auto* shelf = AvailableItemsPerCategory().Get(offer.categoryName);
    if (!shelf)
        return false;
    // The name is the key: the first offer on the category's shelf that bears it is taken.
    const auto today = std::ranges::find(*shelf, offer.itemName, &AvailableItemInfo::itemName);
    if (today != shelf->end())
        offer.UpdateFromAnother(*today);
    return today != shelf->end();
}

// ---- Selling

bool MarketManager::PurchaseItem(AvailableItemInfo& offer, const glm::vec3& position, bool fromUI)
{
    if (!offer.Item() || offer.Item()->IsOwned())
        return false;
    // A copy, because UpdateOffer overwrites the offer.
    const StoreCost price = offer.Cost();
    // UpdateOffer must come first, so that the stock and cost read after it are today's. If the
    // caller's copy says 20 gems and the shelf says 30, the sale is refused, and the copy then
    // holds 30 for the next try.
    const bool isOnShelf = UpdateOffer(offer) && offer.amountRemaining != 0 && offer.Cost() == price;
    const bool isPaidElsewhere = price.costType == CostType::IAP || price.costType == CostType::AdVideo;
    if (!isOnShelf || isPaidElsewhere || !price.CanAfford())
        return false;
    // Nothing is charged before this point, so a refusal above costs the player nothing.
    price.SubtractCurrency();
    price.LogSpent("MarketManager", offer.itemName);
    GrantPaidItem(offer, position, fromUI);
    return true;
}

void MarketManager::GrantPaidItem(AvailableItemInfo& offer, const glm::vec3& position, bool fromUI)
{
    // The caller must pass an offer whose Item() isn't null.
    const MarketCategoryItem& item = *offer.Item();
    item.pack->GrantContents(position, fromUI);
    // Comes after the goods, so trouble with the shelf can't hold back what has been paid for.
    Guarded("A sale can't be taken off the shelf",
            [&] {
                DoAction("PurchaseItemAction", {{"category", offer.categoryName}, {"item", offer.itemName}});
            });
    UpdateOffer(offer);
    ItemPurchased.Raise(item);
}

std::optional<AvailableItemInfo> MarketManager::TryGetMarketItem(const std::string& productId) const
{
    for (const auto& [category, shelf] : AvailableItemsPerCategory())
        for (const AvailableItemInfo& offer : shelf)
            if (const MarketCategoryItem* item = offer.Item(); item && item->pack->cost.IsProduct(productId))
                return offer;
    // For a product that is on no shelf, an offer is made up from the names in its category, so
    // that a paid product can still be handed over. The result is empty only when both searches
    // find no pack for it.
    for (const auto& category : categories)
        for (const MarketCategoryItem& item : category->items)
            if (item.pack->cost.IsProduct(productId))
                return AvailableItemInfo{category->Name(), item.pack->Name(), 1};
    return {};
}
