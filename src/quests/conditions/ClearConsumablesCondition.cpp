/*
 * Counts clearings of a main item or its alternates towards a required number. Once listening, it
 * takes each Consumable::Cleared event, checks level and kind, and passes an increment to the
 * base, which it also leaves to keep the amount. The same main item and alternates decide what the
 * find button focuses on and whether anything is left to clear.
 */
#include "items/kinds/Consumable.h"
#include "quests/LevelItems.h"
#include "quests/conditions/QSPersistedTutorialCondition.h"

namespace
{
/// Counts chests that are opened and obstacles that are cleared.
class ClearConsumablesCondition : public QSPersistedTutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Clear_Single_Use = "Harvest {0} {1} {1:time|times}.";
    static constexpr const char* kLocalizationKey_Clear_Multiple_Use_1 = "Clear out {0}.";
    static constexpr const char* kLocalizationKey_Clear_Multiple_Use_2 = "Open {0}.";

    Ref<Consumable> mainConsumeableItem;
    std::vector<Ref<Consumable>> alternateValidItems;
    int numberRequired = 0;
    bool skipIfNoItem = false; // met when none is left to clear

    DESCRIBE(ClearConsumablesCondition, (TutorialCondition),
             (mainConsumeableItem, alternateValidItems, numberRequired, skipIfNoItem))

private:
    bool CanListen() const override { return InCorrectLevel(); }
    void Listen() override
    {
        Hear(Consumable::Cleared,
             [this](Consumable& cleared)
             {
                 // The level is checked again because the event may come after the player has
                 // moved on from where listening began.
                 if (InCorrectLevel() && Counts(cleared.BaseItem()))
                     ExecuteIncrementAmountDoAction(1);
             });
        // Fills the whole amount at once when neither the main item nor an alternate is found.
        // This is looked at only when listening begins, not after each clearing.
        if (skipIfNoItem && !DefaultItemToFocus())
            ExecuteSetAmountDoAction(numberRequired);
    }

    BaseItemScript* MainItem() const { return LevelItems::Of(mainConsumeableItem); }
    bool Counts(const BaseItemScript* item) const
    {
        // Empty entries among the alternates are skipped; one fitting entry is enough.
        const auto isIt = [&](const Consumable* other) { return other && LevelItems::Fits(other->BaseItem(), item); };
        return LevelItems::Fits(MainItem(), item) || std::ranges::any_of(alternateValidItems, isIt);
    }

    int MaxProgress() const override { return numberRequired; }
    Sprite DefaultIcon() const override { return IconOf(MainItem()); }
    BaseItemScript* DefaultItemToFocus() const override
    {
        // The main item goes first, then the alternates in their listed order; the loop stops at
        // the first one found.
        BaseItemScript* found = LevelItems::First(MainItem());
        for (auto other = alternateValidItems.begin(); !found && other != alternateValidItems.end(); ++other)
            found = LevelItems::First(LevelItems::Of(*other));
        return found;
    }
    std::string DefaultDescription() const override
    {
        if (!mainConsumeableItem)
            return {};
        // Only an item with two or more uses gets the text with the number: a numberRequired of 2
        // ends in "2 times". Otherwise energyToConsume chooses: above 0 reads "Clear out", and 0
        // reads "Open".
        if (mainConsumeableItem->numberOfUses >= 2)
            return Localized(kLocalizationKey_Clear_Single_Use, ItemText(MainItem()), numberRequired);
        return Localized(mainConsumeableItem->energyToConsume > 0 ? kLocalizationKey_Clear_Multiple_Use_1
                                                                  : kLocalizationKey_Clear_Multiple_Use_2,
                         ItemText(MainItem()));
    }
};
REGISTER_TYPE(ClearConsumablesCondition)
}
