/*
 * Keeps a window in step with a purchase. InitiateIAP shows the pending view once the store has
 * taken the request, and the listener calls hide it again. The window listens from being shown
 * until it is hidden or closed, and the end of any purchase clears its wait, since products aren't
 * compared.
 */
#include "store/purchases/IAPWindow.h"

#include "store/purchases/GormIAPManager.h"
#include "store/purchases/GormIAPTransactionHandler.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(IAPWindow)

void IAPWindow::SetMenuToBeVisible(bool shouldBeVisible)
{
    DefaultMenu::SetMenuToBeVisible(shouldBeVisible);
    DismissPendingPopup();
    DismissCancelledPopup();
    Listen(shouldBeVisible);
}

void IAPWindow::CloseMenu()
{
    Listen(false);
    DefaultMenu::CloseMenu();
}

bool IAPWindow::HandleAndroidBackNavigation()
{
    if (purchaseCanceledView && purchaseCanceledView->IsActive())
        DismissCancelledPopup();
    else if (!_pendingProduct.empty())
        DismissPendingPopup();
    else
        return DefaultMenu::HandleAndroidBackNavigation();
    return true;
}

void IAPWindow::Listen(bool listens)
{
    if (!AppInterface::GormIAPManager)
        return;
    GormIAPTransactionHandler& purchases = *AppInterface::GormIAPManager->transactionHandler;
    // Removed first, so that showing a window twice doesn't register it twice.
    purchases.RemoveListener(this);
    if (listens)
        purchases.AddListener(this);
}

void IAPWindow::InitiateIAP(const std::string& sku)
{
    // A second request is ignored while one is pending. Waiting may begin after the call, because
    // a store never answers inside it.
    if (_pendingProduct.empty() && AppInterface::GormIAPManager->InitiatePurchase(sku))
        WaitFor(sku);
}

void IAPWindow::WaitFor(const std::string& sku)
{
    _pendingProduct = sku;
    Show(purchasePendingView, !sku.empty());
}

void IAPWindow::DidCompleteIAP(const StoreProduct&)
{
    DismissPendingPopup();
}

void IAPWindow::DidCancelIAP(const StoreProduct&, PurchaseFailureReason)
{
    Show(purchaseCanceledView, true);
    DismissPendingPopup();
}

void IAPWindow::DismissCancelledPopup()
{
    Show(purchaseCanceledView, false);
}
