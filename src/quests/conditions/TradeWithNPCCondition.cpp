#include "items/info/ObtainingAndUsageInfo.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/customers/NPCTrader.h"
#include "progression/stats/PlayerStatsManager.h"
#include "quests/LevelItems.h"
#include "quests/conditions/QSPersistedTutorialCondition.h"
#include "world/GoAndThen.h"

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
    BaseItemScript* Dish() const { return requiredItem || !requiredNPC ? requiredItem : requiredNPC->desiredItem; }

    int MaxProgress() const override { return requiredTrades; }
    Sprite DefaultIcon() const override { return IconOf(Guest() ? Guest() : requiredItem.Get()); }
    std::string DefaultDescription() const override;
    BaseItemScript* DefaultItemToFocus() const override;
    void FindInLevel() override;
};
REGISTER_TYPE(TradeWithNPCCondition)

// ---- Counting

void TradeWithNPCCondition::Listen()
{
    Hear(NPCTrader::TradeMade,
         [this](NPCTrader& trader)
         {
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
    const bool isCooked = !Dish()->ObtainingUsage()->GetCraftableFromRecipeInfos().empty();
    return Localized(isCooked ? kLocalizationKey_NPC_Trade_Description_1 : kLocalizationKey_NPC_Trade_Description_2,
                     ItemText(Dish()), who);
}

/// The stove while the dish is missing, then the guest, and rather one who can be served.
BaseItemScript* TradeWithNPCCondition::DefaultItemToFocus() const
{
    const BaseItemScript* dish = Dish();
    if (dish && LevelItems::Stored(dish) < (requiredNPC ? requiredNPC->desiredItemCount : 1))
        if (BaseItemScript* appliance = LevelItems::FirstWith<ApplianceScript>(
                [dish](ApplianceScript& any) { return any.GetRecipeInfo(*dish).has_value(); }))
            return appliance;
    const NPCTrader* found = nullptr;
    for (const NPCTrader* trader : NPCTrader::Customers())
        if (trader && Counts(*trader, dish) && (!found || (trader->CanBeServed() && !found->CanBeServed())))
            found = trader;
    return found ? found->BaseItem() : nullptr;
}

void TradeWithNPCCondition::FindInLevel()
{
    const BaseItemScript* item = ItemToFocus();
    if (item && !item->Level)
        item = LevelItems::First(customItemToFocus, false);
    auto* appliance = item ? item->Find<ApplianceScript>() : nullptr;
    if (!appliance)
        return PointAt(item);
    if (const auto recipe = Dish() ? appliance->GetRecipeInfo(*Dish()) : std::nullopt)
        LookAtAndThen(*item, [=, arrow = showArrowInMenu] { appliance->OpenMenuAndHighlightRecipe(*recipe, arrow); });
    else
        LookAtAndThen(*item, [appliance] { appliance->DidTapItemUi(); });
}
}
