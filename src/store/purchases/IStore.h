#pragma once

#include "store/purchases/ProductCatalog.h"

/// A product as the store knows it. One that was bought has a receipt and a transaction.
struct StoreProduct
{
    std::string id;
    ProductType type = ProductType::Consumable;
    std::string storeSpecificId = {};
    std::int64_t localizedPrice = 0; // in millionths of the player's currency
    std::string localizedPriceString = {};
    std::string priceNote = {}; // what the player must know wherever they see the price
    std::string receipt = {};
    std::string transactionID = {};

    std::string PriceWithNote() const
    {
        return priceNote.empty() ? localizedPriceString : priceNote + ' ' + localizedPriceString;
    }
};

enum class InitializationFailureReason
{
    PurchasingUnavailable,
    NoProductsAvailable,
    AppNotKnown
};
DESCRIBE_ENUM(InitializationFailureReason, PurchasingUnavailable, NoProductsAvailable, AppNotKnown)

enum class PurchaseFailureReason
{
    ProductUnavailable,
    UserCancelled,
    PaymentDeclined,
    Unknown
};
DESCRIBE_ENUM(PurchaseFailureReason, ProductUnavailable, UserCancelled, PaymentDeclined, Unknown)

enum class PurchaseProcessingResult
{
    Complete,
    Pending // the transaction stays open, and comes again at the next start
};

class IStoreListener;

/// Whoever takes real money. It answers on the main thread, and never inside the call that asked.
class IStore
{
public:
    virtual ~IStore() = default;
    virtual void Initialize(const std::vector<ProductCatalogItem>& products, IStoreListener& listener) = 0;
    virtual const std::vector<StoreProduct>& Products() const = 0;
    /// Nobody can buy it for now.
    virtual bool IsSoldOut(const std::string& productId) const = 0;
    virtual void InitiatePurchase(const std::string& productId) = 0;
    /// Those that it will hand over once it is initialized: it has no answer to them.
    virtual std::set<std::string> OpenTransactions() const = 0;
    /// Finishes a transaction that was answered with Pending.
    virtual void ConfirmPendingPurchase(const StoreProduct& product) = 0;
};

class IStoreListener
{
public:
    virtual ~IStoreListener() = default;
    virtual void OnInitialized(IStore& controller) = 0;
    virtual void OnInitializeFailed(InitializationFailureReason reason) = 0;
    virtual PurchaseProcessingResult ProcessPurchase(const StoreProduct& product) = 0;
    virtual void OnPurchaseFailed(const StoreProduct& product, PurchaseFailureReason reason) = 0;
};
