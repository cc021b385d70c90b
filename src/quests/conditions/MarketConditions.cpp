// Conditions on what happens in the market. Only what is bought for the game's own currencies counts.

#include "quests/LevelItems.h"
#include "quests/conditions/ListeningCondition.h"
#include "store/MarketCategory.h"
#include "store/StoreWindows.h"
#include "store/market/MarketWindow.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/TabbedView.h"

namespace
{
/// Waits for a purchase, and finds the offer in the market.
class PurchaseCondition : public ListeningCondition
{
protected:
    // Decides whether a purchased offer meets the condition. It is asked at each purchase in the
    // market until one has counted.
    virtual bool Counts(const Purchasing::MarketCategoryItem& offer) const = 0;
    // Called only with a market window that is open. The derived class picks the offer, or does
    // nothing when it has none to show.
    virtual void PointAtOffer(MarketWindow& market) const = 0;

private:
    void Listen() override
    {
        WaitFor(MarketWindow::ItemPurchased, [this](const auto& offer) { return Counts(offer); });
    }
    // The goal is an offer in a window and not an item in the level, so the button does not depend
    // on what the level holds.
    bool ShouldShowFindButton() const override { return true; }
    void FindAction() override
    {
        UIManager& windows = *AppInterface::UIManager;
        auto* open = windows.GetMenuOfType<MarketWindow>();
        // A market that is open already is used as it is, so the player keeps the window in front
        // of them. Otherwise the shop is opened; if that gives no window, or one of another class,
        // the cast yields null and no pointer is shown.
        if (auto* market = open ? open : dynamic_cast<MarketWindow*>(ShowShopWindow()))
            PointAtOffer(*market);
    }
};

class PurchaseItemCondition : public PurchaseCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Purchase one {0}.";

    Ref<BaseItemScript> itemToPurchase;
    // These count as well, but the pointer, icon and text speak of itemToPurchase alone.
    std::vector<Ref<BaseItemScript>> otherValidItems;

    DESCRIBE(PurchaseItemCondition, (TutorialCondition), (itemToPurchase, otherValidItems))

private:
    bool Counts(const Purchasing::MarketCategoryItem& offer) const override
    {
        // The null test comes first, so an unset itemToPurchase or an empty entry in the list
        // matches no offer.
        const auto isIt = [&](const BaseItemScript* kind)
        { return kind && LevelItems::Fits(kind, offer.ItemPrefab()); };
        return isIt(itemToPurchase) || std::ranges::any_of(otherValidItems, isIt);
    }
    void PointAtOffer(MarketWindow& market) const override
    {
        if (itemToPurchase)
            market.ShowPointerToItem(*itemToPurchase);
    }
    Sprite DefaultIcon() const override { return IconOf(itemToPurchase); }
    std::string DefaultDescription() const override
    {
        return Localized(kLocalizationKey_Default_Description, ItemText(itemToPurchase));
    }
};
REGISTER_TYPE(PurchaseItemCondition)

class PurchasePackCondition : public PurchaseCondition
{
public:
    Ref<Purchasing::PurchasablePack> packToPurchase;
    std::vector<Ref<Purchasing::PurchasablePack>> otherValidPacks;

    DESCRIBE(PurchasePackCondition, (TutorialCondition), (packToPurchase, otherValidPacks))

private:
    bool Counts(const Purchasing::MarketCategoryItem& offer) const override
    {
        // Packs are compared by identity. Without the null test an unset packToPurchase would
        // equal the empty pack of an offer that has none, and such a purchase would count.
        const auto isIt = [&](const Purchasing::PurchasablePack* pack) { return pack && pack == offer.pack.Get(); };
        return isIt(packToPurchase) || std::ranges::any_of(otherValidPacks, isIt);
    }
    void PointAtOffer(MarketWindow& market) const override
    {
        if (packToPurchase)
            market.ShowPointerToItem(*packToPurchase);
    }
    std::string DefaultDescription() const override
    {
        return "Purchase one " + (packToPurchase ? packToPurchase->Name() : std::string()) + ".";
    }
};
REGISTER_TYPE(PurchasePackCondition)

class SwitchToShopTabCondition : public TutorialCondition
{
public:
    int desiredTab = 0;

    DESCRIBE(SwitchToShopTabCondition, (TutorialCondition), (desiredTab))

private:
    bool CheckConditions() override
    {
        const auto* market = AppInterface::UIManager->GetMenuOfType<MarketWindow>();
        // Holds only while the market is open on that tab; closing it or changing the tab makes
        // the answer false again.
        return market && market->tabbedView->CurrentTab() == desiredTab;
    }
};
REGISTER_TYPE(SwitchToShopTabCondition)
}
