/*
 * Turns a paid product into its goods, at most once for each transaction that has an ID.
 * ProcessPurchase asks the ledger first, then grants, notes the delivery, counts the money and
 * tells the listeners, in that order. It answers Complete only when a checkpoint was taken, so the
 * store keeps the transaction open until the game has saved what it gave. A transaction that comes
 * again finds itself in the ledger and only tries the checkpoint once more.
 */
#include "store/purchases/GormIAPTransactionHandler.h"

#include "backend/services/state/Checkpoint.h"
#include "engine/core/Preferences.h"
#include "engine/core/Rounding.h"
#include "engine/platform/Screen.h"
#include "frame/config/BuildTexts.h"
#include "frame/util/StringUtils.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/stats/PlayerStatsManager.h"
#include "reports/analytics/AnalyticsEventService.h"
#include "reports/analytics/AnalyticsPlatformEventLogger.h"
#include "store/market/MarketManager.h"
#include "store/packs/ValuePackManager.h"
#include "store/purchases/GormIAPManager.h"
#include "store/purchases/PurchaseLedger.h"
#include "world/land/TapToClear.h"

REGISTER_TYPE(IAPTransactionState)
REGISTER_TYPE(GormIAPTransactionHandler)

namespace
{
glm::vec3 MiddleOfScreen()
{
    return {glm::vec2(Screen::Size()) / 2.f, 0};
}

/// What a product buys, and how it reaches the player.
struct Goods
{
    const Purchasing::PurchasablePack* pack;
    std::function<void()> grant;
};

// The sources are asked in a fixed order and the first that knows the ID wins: value packs, then
// market items, then the speed boost. Nothing is granted here; the caller runs grant.
std::optional<Goods> GoodsOf(const std::string& productId)
{
    if (auto* valuePack = ValuePackManager::TryGetProductValuePack(productId))
        return Goods{valuePack->pack, [=] { AppInterface::ValuePackManager->GrantValuePack(*valuePack); }};
    // The lambda keeps its own copy of the offer, since the local one is gone when grant runs. It
    // is mutable so that GrantPaidItem may be given a copy it can change.
    if (const auto offer = AppInterface::MarketManager->TryGetMarketItem(productId))
        return Goods{offer->Item()->pack, [offer = *offer]() mutable
                     { AppInterface::MarketManager->GrantPaidItem(offer, MiddleOfScreen(), true); }};
    const Purchasing::PurchasablePack* speedBoost = AppInterface::PlayerStatsManager->SpeedBoostPack();
    if (speedBoost && speedBoost->cost.SKUCost() == productId)
        return Goods{speedBoost, [] { AppInterface::PlayerStatsManager->ActivateSpeedBoost(); }};
    return {};
}
}

PurchaseProcessingResult GormIAPTransactionHandler::ProcessPurchase(const StoreProduct& product)
{
    if (!PurchaseLedger::IsDelivered(product.transactionID))
    {
        // Without a handler nothing is noted in the ledger, so the transaction stays open and can
        // still be granted at a later start.
        if (!Grant(product))
        {
            Log::Error("Could not find handler for SKU {}.", product.id);
            return PurchaseProcessingResult::Pending;
        }
        // Noted directly after the grant and before anything that may fail. If the accounting or a
        // listener came first and threw, the goods would be given again when the transaction
        // returns.
        PurchaseLedger::NoteAsDelivered(product.transactionID);
        Guarded("A purchase can't be counted", [&] { Account(product); });
        Tell([&](GormIAPListener& listener) { listener.DidCompleteIAP(product); });
    }
    // The store forgets it with the answer, and the next start must not.
    return Checkpoint::Take() ? PurchaseProcessingResult::Complete : PurchaseProcessingResult::Pending;
}

bool GormIAPTransactionHandler::Grant(const StoreProduct& product) const
{
    if (const auto goods = GoodsOf(product.id))
    {
        goods->grant();
        return true;
    }
    // These products hand over nothing here. Being listed is enough to count as granted, and the
    // ID may match either as written or in its Android form.
    return std::ranges::any_of(nonImmediateSKUs, [&](const std::string& sku)
                               { return sku == product.id || StringUtils::ToAndroidBundleID(sku) == product.id; });
}

void GormIAPTransactionHandler::Account(const StoreProduct& product)
{
    const int cents = GetCentsCost(product.id);
    // The total is kept in whole cents: a product at 4.35 dollars adds 435. An ID missing from the
    // catalogue adds 0 and leaves an error in the log.
    AppInterface::CurrencyManager->SetTotalCentsSpent(AppInterface::CurrencyManager->totalCentsSpent() + cents);
    Preferences::Save(); // nobody counts it again
    Log::Info("Purchase successful: {}", product.id);
    Json fields{{"sku_id", product.id},
                {"rev_cents", cents},
                {"receipt", product.receipt},
                {"transactionId", product.transactionID},
                {"product_type", ToJson(product.type)},
                {"product_identifier", product.storeSpecificId},
                {"bundle_identifier", bundleIdentifier}};
    AnalyticsEventService::LogCustomEvent("iap", fields);
    // The platform's event reuses the same fields, but without the receipt and the transaction ID.
    fields.erase("receipt");
    fields.erase("transactionId");
    if (AppInterface::AnalyticsPlatformEventLogger)
        AppInterface::AnalyticsPlatformEventLogger->LogPlatformCustomEvent("iaps", fields);
}

void GormIAPTransactionHandler::OnPurchaseFailed(const StoreProduct& product, PurchaseFailureReason reason)
{
    Tell([&](GormIAPListener& listener) { listener.DidCancelIAP(product, reason); });
}

void GormIAPTransactionHandler::Tell(const std::function<void(GormIAPListener&)>& notice)
{
    // Listeners that are gone leave empty references behind, which are dropped before each round.
    std::erase_if(_activeListeners, [](const auto& listener) { return !listener; });
    // Goes over a copy, because a listener may add or remove itself while it is being told. Each
    // reference is tested again, since an earlier listener may have destroyed a later one.
    for (const auto& listener : std::vector(_activeListeners))
        if (listener)
            Guarded("A window failed to hear of a purchase", [&] { notice(*listener); });
}

void GormIAPTransactionHandler::RemoveListener(const GormIAPListener* listener)
{
    // Takes out the first match only, and does nothing for a listener that was never added.
    const auto found = std::ranges::find(_activeListeners, listener, &Ref<GormIAPListener>::Get);
    if (found != _activeListeners.end())
        _activeListeners.erase(found);
}

int GormIAPTransactionHandler::GetTimesPurchasedSKU(const std::string& sku) const
{
    const auto& counts = InternalState().timesPurchasedEachSKU;
    const auto found = counts.find(sku);
    return found == counts.end() ? 0 : found->second;
}

int GormIAPTransactionHandler::GetCentsCost(const std::string& productId)
{
    AppInterface::GormIAPManager->GetProduct(productId); // says so when the store doesn't know it
    // Millionths divided by 10,000 are cents: 4,350,000 becomes 435. The division is done in
    // double, so ToNearest rounds a remainder instead of cutting it off.
    if (const ProductCatalogItem* item = ProductCatalog::LoadDefaultCatalog().Find(productId))
        return ToNearest(double(item->PriceInMillionths()) / 10'000);
    Log::Error("Could not find product ID {}.", productId);
    return 0;
}

TapToClear* GormIAPTransactionHandler::TryGetPaidTapToClear(const std::string& sku)
{
    // Returns the first obstacle in the scene whose cost names this product, or null when none
    // does.
    for (TapToClear* obstacle : Scene::FindAll<TapToClear>())
        if (obstacle->costToClear.IsProduct(sku))
            return obstacle;
    return nullptr;
}
