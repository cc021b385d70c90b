#pragma once

struct StoreProduct;
enum class PurchaseFailureReason;

/// Hears how each purchase in the store ends, whoever began it.
class GormIAPListener
{
public:
    virtual ~GormIAPListener() = default;
    virtual void DidCompleteIAP(const StoreProduct& product) = 0;
    virtual void DidCancelIAP(const StoreProduct& product, PurchaseFailureReason reason) = 0;
};
