/*
 * Counts repairs of one kind of item and keeps the count in the game state through the base class.
 * Listen hears each repair, adds one when the level and the item fit, and the base compares the
 * amount with requiredRepairs.
 */
#include "items/kinds/Repairable.h"
#include "quests/LevelItems.h"
#include "quests/conditions/QSPersistedTutorialCondition.h"

namespace
{
/// Counts repairs of one kind of thing.
class RepairRepairableCondition : public QSPersistedTutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description_Repair = "Repair {0} with {1}";
    static constexpr const char* kLocalizationKey_Default_Description_Clear = "Clear {0} with {1}";

    Ref<Repairable> requiredRepairable;
    int requiredRepairs = 1;

    DESCRIBE(RepairRepairableCondition, (TutorialCondition), (requiredRepairable, requiredRepairs))

private:
    void Listen() override
    {
        Hear(Repairable::Repaired,
             [this](Repairable& repaired)
             {
                 // The event hands over the component, but kinds are compared by the items behind
                 // both, so any repairable of that kind counts and not just one object.
                 if (InCorrectLevel() && LevelItems::Fits(Broken(), repaired.BaseItem()))
                     ExecuteIncrementAmountDoAction(1);
             });
    }

    BaseItemScript* Broken() const { return LevelItems::Of(requiredRepairable); }
    int MaxProgress() const override { return requiredRepairs; }
    Sprite DefaultIcon() const override { return IconOf(Broken()); }
    BaseItemScript* DefaultItemToFocus() const override { return Broken(); }
    std::string DefaultDescription() const override
    {
        // The text reads the repairable's fields, so without one it is left empty.
        if (!requiredRepairable)
            return {};
        const BaseItemScript* payment = requiredRepairable->ActualRequiredItem();
        // A thing that leaves a repairedItem is repaired; one that leaves none is cleared away.
        // The price is the required item if there is one, otherwise the repair cost with its icon.
        return Localized(requiredRepairable->repairedItem ? kLocalizationKey_Default_Description_Repair
                                                          : kLocalizationKey_Default_Description_Clear,
                         ItemText(Broken()),
                         payment ? ItemText(payment) : requiredRepairable->repairCost.TextWithIcon());
    }
};
REGISTER_TYPE(RepairRepairableCondition)
}
