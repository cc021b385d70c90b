/*
 * Connects the product catalogue, the store component and the game state.
 * InitializeZimbrelPurchasing hands the sellable products to the store, which later calls back
 * through the listener methods; until OnInitialized has set the controller, lookups and purchases
 * are refused with an error in the log. ProcessPurchase passes each purchase on as an action on
 * the data manager.
 */
#include "store/purchases/IAPManager.h"

#include "backend/services/state/DataManager.h"

REGISTER_TYPE(IAPManager)

void IAPManager::InitializeZimbrelPurchasing(std::function<DataManager*()> dataManagerRetriever)
{
    // Set before the store is started, because ProcessPurchase calls it without a test.
    _dataManagerRetriever = std::move(dataManagerRetriever);
    _catalog = &ProductCatalog::LoadDefaultCatalog();
    std::vector<ProductCatalogItem> valid = _catalog->products;
    // Items without an ID are left out of what the store gets. The filter works on a copy, so the
    // catalogue itself stays whole.
    std::erase_if(valid, [](const ProductCatalogItem& item) { return item.id.empty(); });
    if (auto* store = Find<IStore>())
        store->Initialize(valid, *this);
    else
        OnInitializeFailed(InitializationFailureReason::PurchasingUnavailable);
}

void IAPManager::OnInitializeFailed(InitializationFailureReason reason)
{
    if (reason == InitializationFailureReason::PurchasingUnavailable)
        Log::Warning("Purchasing failed to initialize - In App Purchasing disabled in device settings.");
    else
        Log::Error("Purchasing failed to initialize. Reason: {}", ToJson(reason).get<std::string>());
}

const StoreProduct* IAPManager::GetProduct(const std::string& productId) const
{
    // Each test relies on the ones before it, so their order matters. The pointer returned leads
    // into the store's own list and is good only while that list stays unchanged.
    if (productId.empty())
        Log::Error("Empty product ID sent to IAPManager");
    else if (!_storeController)
        Log::Error("Attempted to get product with no store controller");
    else if (const auto& products = _storeController->Products(); products.empty())
        Log::Error("Attempted to get product but list is null/empty");
    else if (const auto found = std::ranges::find(products, productId, &StoreProduct::id); found == products.end())
        Log::Error("Product with ID {} was not found", productId);
    else
        return &*found;
    return nullptr;
}

bool IAPManager::InitiatePurchase(const std::string& productId)
{
    if (!_storeController)
    {
        Log::Error("Purchase failed because Purchasing was not initialized correctly");
        return false;
    }
    _storeController->InitiatePurchase(productId);
    return true;
}

PurchaseProcessingResult IAPManager::ProcessPurchase(const StoreProduct& product)
{
    _dataManagerRetriever()->DoAction("ApplyIAPPurchaseAction", {{"sku", product.id}, {"receipt", product.receipt}});
    // GormIAPManager ignores this answer and uses the one from its transaction handler.
    return PurchaseProcessingResult::Complete;
}

void IAPManager::OnPurchaseFailed(const StoreProduct& product, PurchaseFailureReason reason)
{
    Log::Warning("Purchase failed for '{}' because '{}'", product.id, ToJson(reason).get<std::string>());
}
