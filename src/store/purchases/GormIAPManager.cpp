/*
 * Holds back each purchase until a level can take it, then passes it to the base class, which
 * tells the game state, and to transactionHandler, whose answer goes back to the store. A purchase
 * that comes too early is answered with Pending and tried again by a coroutine. Failures need no
 * level and go straight to both.
 */
#include "store/purchases/GormIAPManager.h"

#include "frame/startup/LifeCycleManager.h"
#include "store/purchases/GormIAPTransactionHandler.h"
#include "store/purchases/PurchaseLedger.h"
#include "world/GameLevel.h"

REGISTER_TYPE(GormIAPManager)

namespace
{
bool CanTakeDelivery()
{
    const GameLevel* level = GameLevel::Current;
    const ::LifeCycleManager* lifeCycle = AppInterface::LifeCycleManager;
    return level && level->IsSetup && !level->IsTearingDown && !(lifeCycle && lifeCycle->IsExecutingStartupQueue());
}
}

bool GormIAPManager::IsReady()
{
    return AppInterface::GormIAPManager && AppInterface::GormIAPManager->IsInitialized();
}

void GormIAPManager::Initialize()
{
    transactionHandler->Initialize();
}

void GormIAPManager::OnInitialized(IStore& controller)
{
    IAPManager::OnInitialized(controller);
    Run(TidyLedger(controller.OpenTransactions()));
}

Routine GormIAPManager::TidyLedger(std::set<std::string> openTransactions)
{
    // The set was copied when the store opened, because this coroutine can outlive the call that
    // started it.
    co_await Until(&CanTakeDelivery);
    PurchaseLedger::ForgetAllBut(openTransactions);
}

PurchaseProcessingResult GormIAPManager::ProcessPurchase(const StoreProduct& product)
{
    if (!CanTakeDelivery())
    {
        Run(DeliverLater(product));
        return PurchaseProcessingResult::Pending;
    }
    IAPManager::ProcessPurchase(product);
    return transactionHandler->ProcessPurchase(product);
}

Routine GormIAPManager::DeliverLater(StoreProduct product)
{
    co_await Until(&CanTakeDelivery);
    // The store was already told Pending, so a Complete reached now has to be confirmed
    // separately. Any other result leaves the transaction open.
    if (ProcessPurchase(product) == PurchaseProcessingResult::Complete)
        _storeController->ConfirmPendingPurchase(product);
}

void GormIAPManager::OnPurchaseFailed(const StoreProduct& product, PurchaseFailureReason reason)
{
    IAPManager::OnPurchaseFailed(product, reason);
    transactionHandler->OnPurchaseFailed(product, reason);
}
