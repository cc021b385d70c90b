#pragma once

#include "engine/scene/Component.h"
#include "store/purchases/IStore.h"

#include <functional>

class DataManager;

/// Talks to the store that stands on the same object, and tells the game state of each purchase.
class IAPManager : public Component, public IStoreListener
{
public:
    void InitializeZimbrelPurchasing(std::function<DataManager*()> dataManagerRetriever);
    bool IsInitialized() const { return _storeController && _dataManagerRetriever; }
    const ProductCatalog* Catalog() const { return _catalog; }

    /// None, and an error in the log, when the store isn't ready or doesn't sell it.
    const StoreProduct* GetProduct(const std::string& productId) const;
    /// Once the store is ready.
    bool IsSoldOut(const std::string& productId) const { return _storeController->IsSoldOut(productId); }
    /// False when the store isn't ready.
    bool InitiatePurchase(const std::string& productId);

    void OnInitialized(IStore& controller) override { _storeController = &controller; }
    void OnInitializeFailed(InitializationFailureReason reason) override;
    PurchaseProcessingResult ProcessPurchase(const StoreProduct& product) override;
    void OnPurchaseFailed(const StoreProduct& product, PurchaseFailureReason reason) override;

    DESCRIBE(IAPManager, (Component), (IsInitialized))

protected:
    Ref<IStore> _storeController;

private:
    Ref<const ProductCatalog> _catalog;
    std::function<DataManager*()> _dataManagerRetriever;
};
