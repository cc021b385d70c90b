#pragma once

#include "store/purchases/GormIAPListener.h"
#include "ui/menus/DefaultMenu.h"

/// The base of the windows that begin a purchase in the store and wait for its end.
class IAPWindow : public DefaultMenu, public GormIAPListener
{
public:
    Ref<SceneObject> purchasePendingView, purchaseCanceledView; // each covers the window

    /// The product that this window waits for; empty when there is none.
    const std::string& PendingProduct() const { return _pendingProduct; }

    void InitiateIAP(const std::string& sku);
    void DismissCancelledPopup();
    /// For a purchase whose end never comes. It is granted all the same when it does.
    void DismissPendingPopup() { WaitFor({}); }

    void SetMenuToBeVisible(bool shouldBeVisible) override;
    void CloseMenu() override;
    bool HandleAndroidBackNavigation() override;
    void DidCompleteIAP(const StoreProduct& product) override;
    void DidCancelIAP(const StoreProduct& product, PurchaseFailureReason reason) override;

    DESCRIBE(IAPWindow, (DefaultMenu),
             (purchasePendingView, purchaseCanceledView, DismissCancelledPopup, DismissPendingPopup))

private:
    void WaitFor(const std::string& sku);
    void Listen(bool listens);

    std::string _pendingProduct;
};
