#pragma once

#include "backend/services/state/QSPersistedManager.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/RetryPause.h"
#include "store/market/AvailableItemInfo.h"

struct MarketState;

/// The daily market: what is on its shelves today, and selling it. Which goods those are, content/Scripts decides.
class MarketManager : public QSPersistedManager<MarketState>
{
public:
    using AvailableItemInfo = ::AvailableItemInfo;
    using Shelves = OrderedMap<std::string, std::vector<AvailableItemInfo>>;

    glm::ivec3 refreshTimeHMS{24, 0, 0};
    std::vector<Ref<Purchasing::MarketCategory>> categories;

    Event<> Refreshed;     // there are other goods
    Event<> OffersChanged; // anything about them is different
    Event<const Purchasing::MarketCategoryItem&> ItemPurchased;

    /// Also false while there is no market yet.
    static bool IsOpen() { return AppInterface::MarketManager && AppInterface::MarketManager->Unlocked(); }

    bool Unlocked() const;
    bool NewItemsAvailable() const;
    DateTime LastRefresh() const;
    TimeSpan RefreshTime() const;
    TimeSpan TimeUntilRefresh() const; // below zero once it is due
    const Shelves& AvailableItemsPerCategory() const;

    void Unlock();
    void ViewMarket();
    void RefreshAvailableItems();
    void MakeItemFree(const Purchasing::PurchasablePack& pack);

    std::vector<AvailableItemInfo> GetAvailableItems(const Purchasing::MarketCategory& category);
    /// None when nothing on the shelf costs nothing.
    const Purchasing::MarketCategoryItem* GetFreeItem(const Purchasing::MarketCategory& category);
    Purchasing::MarketCategory* CategoryForPack(const Purchasing::PurchasablePack& pack) const;
    /// Brings a copy of an offer up to date. False, and it stays as it is, when it isn't on today's shelf.
    bool UpdateOffer(AvailableItemInfo& offer) const;

    /// Sells one for the game's own currencies, at the price that `offer` tells and at no other. False when it didn't.
    bool PurchaseItem(AvailableItemInfo& offer, const glm::vec3& position, bool fromUI);
    /// What a store product buys, whether or not it is on today's shelf.
    std::optional<AvailableItemInfo> TryGetMarketItem(const std::string& productId) const;
    /// Hands over what has been paid for.
    void GrantPaidItem(AvailableItemInfo& offer, const glm::vec3& position, bool fromUI);

    DESCRIBE(MarketManager, (ObservableComponent),
             (refreshTimeHMS, categories, Unlocked, NewItemsAvailable, TimeUntilRefresh, Unlock))

private:
    std::string StateModelName() const override { return "Market"; }
    void DidUpdateState(const MarketState& old, const MarketState& now) override;
    void OnFrame() override;
    bool IsRefreshDue() const;
    const Json& MarketParams();

    Json _marketParams;
    RetryPause _refreshPause;
};
