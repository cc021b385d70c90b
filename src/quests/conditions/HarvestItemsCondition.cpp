/*
 * Combines a count of harvest events with a look at what the player owns. Listen adds 1 for each
 * harvest in the right level whose producer and product both fit, and IsMet then asks for enough
 * harvests and enough of the product together. Producer and Grows hold the two filters, which also
 * choose what is focused in the level.
 */
#include "items/kinds/Harvestable.h"
#include "quests/LevelItems.h"
#include "quests/conditions/QSPersistedTutorialCondition.h"

namespace
{
/// Counts harvests, and wants enough of their product to be at hand.
class HarvestItemsCondition : public QSPersistedTutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Harvest_Item_Description_1 = "Harvest {0} {1} from {2}.";
    static constexpr const char* kLocalizationKey_Harvest_Item_Description_2 = "Harvest {0} {1}.";
    static constexpr const char* kLocalizationKey_Harvest_Item_Description_3 = "Harvest items {0} {0:time|times}.";

    Ref<Harvestable> producerToHarvest;
    Ref<BaseItemScript> itemToHarvest;
    // At the default of 0 no harvest is needed and the product alone decides: with itemsNeeded at
    // 5, a player who owns 5 already is done at the first check.
    int harvestsNeeded = 0;
    int itemsNeeded = 1;

    DESCRIBE(HarvestItemsCondition, (TutorialCondition),
             (producerToHarvest, itemToHarvest, harvestsNeeded, itemsNeeded))

private:
    void Listen() override
    {
        Hear(Harvestable::Harvested,
             [this](Harvestable& producer)
             {
                 if (InCorrectLevel() && LevelItems::Fits(Producer(), producer.BaseItem()) && Grows(producer))
                     ExecuteIncrementAmountDoAction(1);
             });
    }

    bool IsMet() const override
    {
        // The named item goes first, then what the named producer yields. With neither there is no
        // product, and only the number of harvests decides. Ownership is asked anew at each check,
        // so products used up in the meantime no longer help.
        const BaseItemScript* product =
            itemToHarvest || !producerToHarvest ? itemToHarvest : producerToHarvest->tapItemProduction;
        return Amount() >= harvestsNeeded && (!product || LevelItems::Owned(product) >= itemsNeeded);
    }

    BaseItemScript* Producer() const { return LevelItems::Of(producerToHarvest); }
    bool Grows(const Harvestable& producer) const
    {
        return LevelItems::Fits(itemToHarvest, producer.tapItemProduction);
    }

    // Progress runs over harvests, not over owned items, so a full count does not yet mean that
    // the condition is met.
    int MaxProgress() const override { return harvestsNeeded; }
    BaseItemScript* ItemToPick() const override { return Producer(); }
    Sprite DefaultIcon() const override { return IconOf(Producer() ? Producer() : itemToHarvest.Get()); }
    BaseItemScript* DefaultItemToFocus() const override
    {
        return Producer() ? Producer() : LevelItems::FirstWith<Harvestable>([this](auto& any) { return Grows(any); });
    }
    std::string DefaultDescription() const override
    {
        if (producerToHarvest)
            return Localized(kLocalizationKey_Harvest_Item_Description_1, itemsNeeded,
                             ItemText(producerToHarvest->tapItemProduction), ItemText(Producer()));
        if (itemToHarvest)
            return Localized(kLocalizationKey_Harvest_Item_Description_2, itemsNeeded, ItemText(itemToHarvest));
        return Localized(kLocalizationKey_Harvest_Item_Description_3, harvestsNeeded);
    }
};
REGISTER_TYPE(HarvestItemsCondition)
}
