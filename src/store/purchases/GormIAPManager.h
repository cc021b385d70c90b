#pragma once

#include "frame/IManager.h"
#include "store/purchases/IAPManager.h"

class GormIAPTransactionHandler;

/// The game's side of the store: what was paid for is granted, as soon as there is a town to take it.
class GormIAPManager : public IAPManager, public IManager
{
public:
    Ref<GormIAPTransactionHandler> transactionHandler;

    /// The store has told its prices.
    static bool IsReady();

    void Initialize() override;
    void OnInitialized(IStore& controller) override;
    PurchaseProcessingResult ProcessPurchase(const StoreProduct& product) override;
    void OnPurchaseFailed(const StoreProduct& product, PurchaseFailureReason reason) override;

    DESCRIBE(GormIAPManager, (IAPManager), (transactionHandler))

private:
    Routine DeliverLater(StoreProduct product);
    Routine TidyLedger(std::set<std::string> openTransactions);
};
