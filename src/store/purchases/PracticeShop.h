#pragma once

#include "engine/scene/Component.h"
#include "store/purchases/IStore.h"

class QuestionWindow;

/// Stands in for a store: it shows the price, says that no money is taken, and hands each product over once a day. Like
/// a real one it remembers each transaction until the game has confirmed it.
class PracticeShop : public Component, public IStore
{
public:
    Ref<QuestionWindow> sheet; // a template

    void Initialize(const std::vector<ProductCatalogItem>& products, IStoreListener& listener) override;
    const std::vector<StoreProduct>& Products() const override { return _products; }
    bool IsSoldOut(const std::string& productId) const override;
    void InitiatePurchase(const std::string& productId) override;
    std::set<std::string> OpenTransactions() const override;
    void ConfirmPendingPurchase(const StoreProduct& product) override;

    DESCRIBE(PracticeShop, (Component), (sheet))

private:
    void WritePrices();
    Routine Open();
    Routine Sell(StoreProduct product);
    void HandOver(StoreProduct product, const std::string& transaction);
    const StoreProduct* ProductOf(const std::string& id) const;

    Ref<IStoreListener> _listener;
    std::vector<StoreProduct> _products;
    std::map<std::string, std::string> _openTransactions; // the product of each
    RoutineHandle _sale;
};
