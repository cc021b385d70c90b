#pragma once

#include "backend/services/state/QSPersistedManager.h"
#include "store/StoreCost.h"
#include "store/purchases/GormIAPListener.h"
#include "store/purchases/IStore.h"

class TapToClear;

struct IAPTransactionState
{
    std::map<std::string, int> timesPurchasedEachSKU;

    DESCRIBE(IAPTransactionState, (), (timesPurchasedEachSKU))
};

/// Decides what a bought product grants, and grants it once.
class GormIAPTransactionHandler : public QSPersistedManager<IAPTransactionState>
{
public:
    /// Products that take effect through GetTimesPurchasedSKU.
    std::vector<SKUSelectAttribute> nonImmediateSKUs;

    PurchaseProcessingResult ProcessPurchase(const StoreProduct& product);
    void OnPurchaseFailed(const StoreProduct& product, PurchaseFailureReason reason);

    int GetTimesPurchasedSKU(const std::string& sku) const;
    /// By the catalogue, whatever the player's own currency is.
    static int GetCentsCost(const std::string& productId);
    static TapToClear* TryGetPaidTapToClear(const std::string& sku);

    void AddListener(GormIAPListener* listener) { _activeListeners.push_back(listener); }
    void RemoveListener(const GormIAPListener* listener);

    DESCRIBE(GormIAPTransactionHandler, (ObservableComponent), (nonImmediateSKUs))

private:
    std::string StateModelName() const override { return "IAPTransaction"; }
    /// False when nothing knows the product.
    bool Grant(const StoreProduct& product) const;
    static void Account(const StoreProduct& product);
    void Tell(const std::function<void(GormIAPListener&)>& notice);

    std::vector<Ref<GormIAPListener>> _activeListeners;
};
