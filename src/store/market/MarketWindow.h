#pragma once

#include "store/MarketCategory.h"
#include "store/purchases/IAPWindow.h"

class Label;
class MarketItemView;
class TabbedView;

/// The tabs to which the game sends the player. The window's template has them in these places.
enum class MarketTab
{
    Energy = 0,
    Items = 1,
    Coins = 3,
    Gems = 4
};

/// Today's offers, one tab for each category.
class MarketWindow : public IAPWindow
{
public:
    /// After each purchase for the game's own currencies.
    static inline Event<const Purchasing::MarketCategoryItem&> ItemPurchased;

    std::vector<Ref<Purchasing::MarketCategory>> itemCategories;
    std::vector<Ref<SceneObject>> itemCategoryParents; // beside them: where the tiles of each tab go
    Ref<TabbedView> tabbedView;
    Ref<MarketItemView> itemViewPrefab, itemAdViewPrefab;
    Ref<Label> timerText;

    static void OpenAt(MarketTab tab);

    void PopulateItems();
    // Turn to the offer and give the new pointer; none when there is no such offer, or it has a pointer already.
    SceneObject* ShowPointerToItem(const BaseItemScript& item);
    SceneObject* ShowPointerToItem(const Purchasing::PurchasablePack& pack);
    void InitiateEnergyAdWatch(const Purchasing::MarketCategoryItem& item);

    void OnClickCloseButton() { CloseMenuWithSound(); }
    void OnClickTabButton();
    void SetMenuToBeVisible(bool shouldBeVisible) override;

    DESCRIBE(MarketWindow, (IAPWindow),
             (itemCategories, itemCategoryParents, tabbedView, itemViewPrefab, itemAdViewPrefab, timerText,
              OnClickCloseButton, OnClickTabButton))

private:
    void OnCreated() override;
    void OnFrame() override;

    void AddTile(const struct AvailableItemInfo& offer, SceneObject& parent);
    void UpdateTiles();
    void OnItemPurchased(const Purchasing::MarketCategoryItem& item);
    void OnOutOfCurrency(const Purchasing::MarketCategoryItem& item);
    SceneObject* PointAt(const std::function<bool(const Purchasing::MarketCategoryItem&)>& matches);

    std::vector<Ref<MarketItemView>> _views;
    std::map<const Purchasing::MarketCategoryItem*, Ref<SceneObject>> pointers;
};
