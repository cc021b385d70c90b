/*
 * Waits for a number of trades with NPCs, which may be narrowed to one guest, one dish or
 * customers only. Each TradeMade event that passes Counts adds one, and with includeExisting the
 * count first takes over what the player's statistics hold. Texts, icon and find action draw on
 * the same two references, and a missing dish falls back on what the required guest desires. The
 * find action leads to a stove while too few dishes are stored, and to a guest after that.
 */
#include "items/info/ObtainingAndUsageInfo.h"
#include "kitchen/customers/NPCTrader.h"
#include "progression/stats/PlayerStatsManager.h"
#include "quests/LevelItems.h"
#include "quests/conditions/QSPersistedTutorialCondition.h"

namespace
{
/// Counts who is served, on any level.
class TradeWithNPCCondition : public QSPersistedTutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_NPC_Trade_Description_1 = "Make {0} and serve to {1}.";
    static constexpr const char* kLocalizationKey_NPC_Trade_Description_2 = "Trade {0} to {1}.";
    static constexpr const char* kLocalizationKey_NPC_Trade_Description_3 = "Make and serve food to {0}.";
    static constexpr const char* kLocalizationKey_NPC_Trade_Customer = "{0:customer|customers}";
    static constexpr const char* kLocalizationKey_NPC_Trade_NPC = "{0:NPC|NPCs}";

    Ref<BaseItemScript> requiredItem;
    Ref<NPCTrader> requiredNPC;
    int requiredTrades = 1;
    bool onlyCustomers = false;
    bool includeExisting = false; // all who were ever served
    bool showArrowInMenu = false;

    DESCRIBE(TradeWithNPCCondition, (TutorialCondition),
             (requiredItem, requiredNPC, requiredTrades, onlyCustomers, includeExisting, showArrowInMenu))

private:
    void Listen() override;
    int ServedBefore() const;
    bool Counts(const NPCTrader& trader, const BaseItemScript* wish) const;
    BaseItemScript* Guest() const { return LevelItems::Of(requiredNPC); }
    // Null when neither a dish nor a guest is set, so callers test it first.
    BaseItemScript* Dish() const { return requiredItem || !requiredNPC ? requiredItem : requiredNPC->desiredItem; }

    int MaxProgress() const override { return requiredTrades; }
    Want Wants() const override
    {
        // Without a required guest the Want stays empty even if a dish is set, as the count per
        // serving comes from the guest.
        return requiredNPC ? Want{Dish(), requiredNPC->desiredItemCount, Guest()} : Want();
    }
    Sprite DefaultIcon() const override { return IconOf(Guest() ? Guest() : requiredItem.Get()); }
    std::string DefaultDescription() const override;
    BaseItemScript* DefaultItemToFocus() const override;
    bool LacksDish() const;
    bool ShouldShowFindButton() const override
    {
        // On the right level the button needs no item to focus: FindInLevel can still lead to a
        // stove or announce a guest.
        return !IsMeantElsewhere() || TutorialCondition::ShouldShowFindButton();
    }
    // Cooking can start anywhere, so a missing dish begins here even with forceToBeInLevel.
    bool BeginsHere() const override { return TutorialCondition::BeginsHere() || LacksDish(); }
    void FindInLevel() override;
};
REGISTER_TYPE(TradeWithNPCCondition)

// ---- Counting

void TradeWithNPCCondition::Listen()
{
    Hear(NPCTrader::TradeMade,
         [this](NPCTrader& trader)
         {
             // The guest's own desired dish plays no part in counting; only the search in
             // DefaultItemToFocus goes by Dish().
             if (Counts(trader, requiredItem))
                 ExecuteIncrementAmountDoAction(1);
         });
    if (includeExisting)
        ExecuteSetAmountDoAction(ServedBefore());
}

bool TradeWithNPCCondition::Counts(const NPCTrader& trader, const BaseItemScript* wish) const
{
    return LevelItems::Fits(Guest(), trader.BaseItem()) && LevelItems::Fits(wish, trader.desiredItem) &&
           (trader.isCustomer || !onlyCustomers);
}

int TradeWithNPCCondition::ServedBefore() const
{
    const PlayerStatsManager& stats = *AppInterface::PlayerStatsManager;
    if (!requiredItem)
        return stats.CustomersFed();
    return Guest() ? stats.GetTimesCustomerFedItem(Guest()->uniqueId, requiredItem->uniqueId)
                   : stats.GetCustomersFedItem(requiredItem->uniqueId);
}

// ---- Showing

std::string TradeWithNPCCondition::DefaultDescription() const
{
    const char* anybody = onlyCustomers ? kLocalizationKey_NPC_Trade_Customer : kLocalizationKey_NPC_Trade_NPC;
    const std::string who = Guest() ? ItemText(Guest()) : Localized(anybody, requiredTrades);
    if (!Dish())
        return Localized(kLocalizationKey_NPC_Trade_Description_3, who);
    // A dish with at least one recipe is described as made and served, one without as traded.
    const bool isCooked = !Dish()->ObtainingUsage()->GetCraftableFromRecipeInfos().empty();
    return Localized(isCooked ? kLocalizationKey_NPC_Trade_Description_1 : kLocalizationKey_NPC_Trade_Description_2,
                     ItemText(Dish()), who);
}

/// Whoever sets out takes all that is wanted along; where the guest is, the first one is served first.
bool TradeWithNPCCondition::LacksDish() const
{
    // With 5 trades required, 2 done and 2 dishes per serving, setting out takes (5 - 2) * 2 = 6
    // in store; on the level itself 1 * 2 = 2 are enough.
    const int meals = IsMeantElsewhere() ? requiredTrades - Amount() : 1;
    return Dish() && LevelItems::Stored(Dish()) < meals * (requiredNPC ? requiredNPC->desiredItemCount : 1);
}

BaseItemScript* TradeWithNPCCondition::DefaultItemToFocus() const
{
    return LevelItems::Guest([this](const NPCTrader& any) { return Counts(any, Dish()); });
}

void TradeWithNPCCondition::FindInLevel()
{
    if (LacksDish())
        return FindStoveFor(*Dish(), showArrowInMenu);
    // A focus without a Level is a kind, so one of that kind is looked up here. If there is none,
    // FindGuest gets null and shows its message.
    const BaseItemScript* guest = ItemToFocus();
    FindGuest(guest && !guest->Level ? LevelItems::First(guest, false) : guest);
}
}
