/*
 * Counts what fitting merges yield and keeps the count in the game state through the base class.
 * Listen hears each merge, and one that fits itemToMerge in the right level adds its results to
 * the amount, which the base compares with mergesRequired. Result, the next item in the merge
 * chain, serves both the description and the stock that may count from the start.
 */
#include "quests/LevelItems.h"
#include "quests/conditions/QSPersistedTutorialCondition.h"
#include "world/GroundManager.h"

namespace
{
/// Counts what comes of merging one kind.
class MergeItemsCondition : public QSPersistedTutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Merge {0} {1} to create {2} {3}.";

    Ref<BaseItemScript> itemToMerge;
    int mergesRequired = 1;
    bool includeExisting = false;

    DESCRIBE(MergeItemsCondition, (TutorialCondition), (itemToMerge, mergesRequired, includeExisting))

private:
    void Listen() override
    {
        Hear(BaseItemScript::ItemsMerged,
             [this](BaseItemScript& merged, BaseItemScript&, int results, const glm::vec3&)
             {
                 // One merge may yield several items, so the amount grows by results: a merge that
                 // yields 2 fills a mergesRequired of 2.
                 if (InCorrectLevel() && LevelItems::Fits(itemToMerge, &merged))
                     ExecuteIncrementAmountDoAction(results);
             });
        // This sets the amount and does not add to it, so listening again cannot count the same
        // owned items twice.
        if (includeExisting)
            ExecuteSetAmountDoAction(LevelItems::Owned(Result()));
    }

    BaseItemScript* Result() const { return itemToMerge ? itemToMerge->nextMergeItem.Get() : nullptr; }
    int MaxProgress() const override { return mergesRequired; }
    Sprite DefaultIcon() const override { return IconOf(itemToMerge); }
    BaseItemScript* DefaultItemToFocus() const override { return itemToMerge; }
    bool AsksToMerge(const BaseItemScript& item) const override
    {
        return LevelItems::Fits(itemToMerge, &item) && LevelItems::Count(&item) >= GroundManager::MinMergeCount;
    }
    std::string DefaultDescription() const override
    {
        // With mergesRequired at 2 the text asks for 3 * 2 = 6 items to create 2.
        return Localized(kLocalizationKey_Default_Description, 3 * mergesRequired, ItemText(itemToMerge),
                         mergesRequired, ItemText(Result()));
    }
};
REGISTER_TYPE(MergeItemsCondition)
}
