/*
 * Turns the start, finish and collect events of appliances into progress, where one of the three
 * moments counts and the others only keep track of what is under way. Listen subscribes, and Heard
 * filters by level, appliance and recipe before it adds to the amount or to the list of busy
 * appliances, from which ProgressBar works out fractions. For collected pantry items the store's
 * own event can take over the counting. The second half tells the player what to do next and leads
 * to a stove that can do it.
 */
#include "frame/time/GameTime.h"
#include "frame/util/StringUtils.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "quests/LevelItems.h"
#include "quests/conditions/QSPersistedTutorialCondition.h"
#include "world/GoAndThen.h"

namespace
{
/// Counts what is cooked: a dish, anything on an appliance, or anything at all.
class CookItemCondition : public QSPersistedTutorialCondition
{
public:
    // The values must stay in the order in which the moments happen, because Heard compares them
    // with >= to see whether an appliance has reached the one that counts.
    enum class StopAction
    {
        StartCooking,
        FinishCooking,
        CollectItem
    };
    DESCRIBE_NESTED_ENUM(StopAction, StartCooking, FinishCooking, CollectItem)

    static constexpr const char* kLocalizationKey_Cook_Item_Description_1 = "Make {0} x{1} using {2}.";
    static constexpr const char* kLocalizationKey_Cook_Item_Description_2 = "Make {0} x{1}.";
    // From here on {0} is the amount, not the item, because it also chooses between singular and
    // plural.
    static constexpr const char* kLocalizationKey_Cook_Item_Description_3 = "Make {0} {0:item|items} using {1}.";
    static constexpr const char* kLocalizationKey_Cook_Item_Description_4 = "Make {0} {0:item|items}.";

    StopAction stopAction = StopAction::StartCooking; // the moment that counts
    Ref<BaseItemScript> requiredItem, requiredAppliance;
    int requiredAmount = 1;
    bool includeExisting = false; // what is in the pantry

    DESCRIBE(CookItemCondition, (TutorialCondition),
             (stopAction, requiredItem, requiredAppliance, requiredAmount, includeExisting))

private:
    using Recipe = ApplianceScript::Recipe;

    void Listen() override;
    void Heard(StopAction moment, ApplianceScript& appliance, const Recipe& recipe);
    /// Whoever counts what is in the pantry counts what is won or bought, too.
    bool CountsWhatIsStored() const
    {
        // The store reports an item but not the appliance it came from, so a required appliance
        // rules this way out. While it holds, Heard leaves the counting to the store's event;
        // otherwise a dish put into the pantry would count twice.
        return includeExisting && stopAction == StopAction::CollectItem && !requiredAppliance && requiredItem &&
               StoredItemManager::GoesToPantry(*requiredItem);
    }
    int MaxProgress() const override { return requiredAmount; }
    Want Wants() const override { return {requiredItem}; }
    float ProgressBar() const override;
    Sprite DefaultIcon() const override { return IconOf(requiredItem); }
    std::string DefaultDescription() const override;
    std::string Status() const override;
    bool WaitsForTap() const override;
    BaseItemScript* DefaultItemToFocus() const override;
    void FindInLevel() override;
    ApplianceScript* StoveForOneMore() const;

    std::vector<Ref<ApplianceScript>> _currentCookingAppliances; // on their way to that moment
};
REGISTER_TYPE(CookItemCondition)

// ---- Counting

void CookItemCondition::Listen()
{
    // The larger number wins: with 3 counted and 1 in stock the amount stays 3, with 5 in stock it
    // becomes 5.
    if (requiredItem && includeExisting)
        ExecuteSetAmountDoAction(std::max(Amount(), LevelItems::Stored(requiredItem))); // some may be served by now
    if (CountsWhatIsStored())
        Hear(AppInterface::StoredItemManager->ItemAdded,
             [this](int id, int count)
             {
                 // Here requiredItem is set, as CountsWhatIsStored asked for it. The whole count
                 // is added, so a prize of 3 brings 3 at once.
                 if (InCorrectLevel() && id == requiredItem->uniqueId)
                     ExecuteIncrementAmountDoAction(count);
             });
    // All three events are heard whichever one counts, since Heard needs the earlier ones to know
    // which appliances are busy.
    Hear(ApplianceScript::ClaimedItem, std::bind_front(&CookItemCondition::Heard, this, StopAction::CollectItem));
    Hear(ApplianceScript::FinishedCooking, std::bind_front(&CookItemCondition::Heard, this, StopAction::FinishCooking));
    Hear(ApplianceScript::StartedCooking, std::bind_front(&CookItemCondition::Heard, this, StopAction::StartCooking));
}

void CookItemCondition::Heard(StopAction moment, ApplianceScript& appliance, const Recipe& recipe)
{
    const auto isWanted = [this](const ItemQuantity& yield) { return LevelItems::Fits(requiredItem, yield.Item); };
    // A recipe may yield several items; it is enough that one of them fits.
    if (!InCorrectLevel() || !LevelItems::Fits(requiredAppliance, appliance.BaseItem()) ||
        (requiredItem && std::ranges::none_of(RecipeInfoExt::YieldQuantities(recipe), isWanted)))
        return;
    // Drops references that have become empty, and this appliance once it has reached the counted
    // moment. With FinishCooking as the goal, a finish removes it; with CollectItem it stays
    // listed after the finish until the dish is taken out. A new start removes nothing unless
    // starts are what counts.
    std::erase_if(_currentCookingAppliances,
                  [&](const auto& other) { return !other || (other.Get() == &appliance && moment >= stopAction); });
    // One event counts as 1, whatever quantity the recipe yields.
    if (moment == stopAction && !CountsWhatIsStored())
        ExecuteIncrementAmountDoAction(1);
    else if (moment == StopAction::StartCooking)
        _currentCookingAppliances.emplace_back(&appliance);
}

float CookItemCondition::ProgressBar() const
{
    // A start has no duration to show a part of, and an amount of zero must not reach the division
    // below.
    if (stopAction == StopAction::StartCooking || requiredAmount <= 0)
        return -1;
    // Each dish under way adds the part of its time that has passed. With 1 of 2 done and another
    // that has 15 of 60 seconds left, this is 1 + (1 - 15/60) = 1.75, so the bar stands at 0.875.
    // Appliances that do not cook, or have no duration, add nothing.
    double done = Amount();
    for (const ApplianceScript* appliance : _currentCookingAppliances)
        if (const double duration = appliance && appliance->IsCooking() ? appliance->TotalTime().TotalSeconds() : 0;
            duration > 0)
            done += 1 - (appliance->CookFinishTimeUTC() - GameTime::Now()).TotalSeconds() / duration;
    // A finish time further away than the whole duration makes a part negative, so the sum is kept
    // from falling below zero.
    return float(std::max(0.0, done) / requiredAmount);
}

// ---- Showing

bool CookItemCondition::WaitsForTap() const
{
    return requiredItem && stopAction == StopAction::CollectItem &&
           AppInterface::OrderStatusManager->GetCookStatus(*requiredItem).status == OrderStatus::FinishedCooking;
}

std::string CookItemCondition::Status() const
{
    if (!requiredItem || stopAction != StopAction::CollectItem)
        return {};
    if (WaitsForTap())
        return Localized("Take it out: {0}.", ItemText(requiredItem));
    const OrderStatusInfo dish = AppInterface::OrderStatusManager->GetCookStatus(*requiredItem);
    const ApplianceScript* appliance = dish.ApplianceInstanceObject();
    // The countdown is shown only when the dish now cooking can be the last one: of 3 wanted it
    // appears at an amount of 2, not at 1.
    if (dish.status != OrderStatus::Cooking || !appliance || Amount() + 1 < requiredAmount)
        return {};
    return Localized("{0}: ready in {1}.", ItemText(requiredItem),
                     StringUtils::ToHMSString(appliance->TimeRemaining()));
}

std::string CookItemCondition::DefaultDescription() const
{
    if (requiredItem && requiredAppliance)
        return Localized(kLocalizationKey_Cook_Item_Description_1, ItemText(requiredItem), requiredAmount,
                         ItemText(requiredAppliance));
    if (requiredItem)
        return Localized(kLocalizationKey_Cook_Item_Description_2, ItemText(requiredItem), requiredAmount);
    if (requiredAppliance)
        return Localized(kLocalizationKey_Cook_Item_Description_3, requiredAmount, ItemText(requiredAppliance));
    return Localized(kLocalizationKey_Cook_Item_Description_4, requiredAmount);
}

/// Without a stove the way to one is shown.
BaseItemScript* CookItemCondition::DefaultItemToFocus() const
{
    if (requiredAppliance && !requiredItem)
        return requiredAppliance;
    // Searches the level for the first appliance that knows a recipe for the item, or for any
    // appliance when no item is asked for.
    BaseItemScript* stove = LevelItems::FirstWith<ApplianceScript>(
        [this](ApplianceScript& any) { return !requiredItem || any.GetRecipeInfo(*requiredItem); });
    return stove ? stove : requiredItem.Get();
}

void CookItemCondition::FindInLevel()
{
    LevelItems::Show(LevelItems::First(customItemToFocus, !canFocusUnreachableItem));
    // StoveForOneMore returns a stove only when requiredItem is set and the stove has a recipe for
    // it, so both dereferences hold. The callback keeps its own copy of the recipe, because it may
    // run after this method has returned. The branches after it go from the item, to any
    // appliance, to the required one.
    if (ApplianceScript* stove = StoveForOneMore())
        LookAtAndThen(*stove->BaseItem(), [stove, recipe = *stove->GetRecipeInfo(*requiredItem)]
                      { stove->OpenMenuAndHighlightRecipe(recipe, false); });
    else if (requiredItem)
        FindStoveFor(*requiredItem, false);
    else if (!requiredAppliance)
        LevelItems::Show(LevelItems::FirstWith<ApplianceScript>());
    else if (const BaseItemScript* item = LevelItems::First(requiredAppliance, !canFocusUnreachableItem))
        if (auto* appliance = item->Find<ApplianceScript>())
            LookAtAndThen(*item, [appliance] { appliance->DidTapItemUi(); });
}

/// While one of several cooks, the next goes onto a stove that is free.
ApplianceScript* CookItemCondition::StoveForOneMore() const
{
    if (!requiredItem || AppInterface::OrderStatusManager->GetCookStatus(*requiredItem).status != OrderStatus::Cooking)
        return nullptr;
    ApplianceScript* free = nullptr;
    // Counts the dishes already provided for. With 3 wanted, an amount of 1 and one on the stove
    // this gives 2, so a free stove is returned; with two cooking it gives 3 and the answer is
    // null. The loop cannot stop at the first free stove, since a later one may be cooking the
    // same dish.
    int counted = Amount();
    for (const BaseItemScript* item : LevelItems::All())
    {
        auto* stove = item->Find<ApplianceScript>();
        const auto recipe = stove ? stove->GetRecipeInfo(*requiredItem) : std::nullopt;
        if (!recipe)
            continue;
        // When starts are what counts, a dish on the stove is already in the amount and must not
        // be added again.
        if (stove->IsCooking())
            counted += stopAction != StopAction::StartCooking &&
                       stove->CookingRecipeInfo()->Identifier() == recipe->Identifier();
        else if (!free && stove->MayCook(*recipe) && ApplianceScript::HasIngredients(*recipe))
            free = stove;
    }
    return counted < requiredAmount ? free : nullptr;
}
}
