/*
 * Adds up the amounts the pantry reports for items that fit the wanted kind, towards a goal of
 * itemsNeeded. Listen subscribes to the store first and then, if includeExisting is set, takes in
 * what is there already. Wanted turns the storable reference into its item, and counting, icon,
 * texts and focus go through it.
 */
#include "items/kinds/Storable.h"
#include "items/model/ItemFactory.h"
#include "items/storage/StoredItemManager.h"
#include "quests/LevelItems.h"
#include "quests/conditions/QSPersistedTutorialCondition.h"

namespace
{
/// Counts what comes into the pantry: tapped on any level, bought or won.
class CollectStorableItemCondition : public QSPersistedTutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Collect_Storable = "Tap to collect {0}x{1}.";
    static constexpr const char* kLocalizationKey_Collect_Non_Storable = "Tap to collect {0} {0:item|items}.";

    Ref<Storable> storableObject;
    int itemsNeeded = 1;
    bool includeExisting = false;

    DESCRIBE(CollectStorableItemCondition, (TutorialCondition), (storableObject, itemsNeeded, includeExisting))

private:
    void Listen() override
    {
        Hear(AppInterface::StoredItemManager->ItemAdded,
             [this](int id, int count)
             {
                 if (LevelItems::Fits(Wanted(), ItemFactory::GetPrefabBaseItem(id)))
                     ExecuteIncrementAmountDoAction(count);
             });
        // Items stored earlier send no event, so their number is put in here. It is set, not
        // added: with 4 in stock the amount becomes 4, however often listening starts anew.
        if (includeExisting && storableObject)
            ExecuteSetAmountDoAction(LevelItems::Stored(Wanted()));
    }

    BaseItemScript* Wanted() const { return LevelItems::Of(storableObject); }
    BaseItemScript* ItemToPick() const override { return Wanted(); }
    Want Wants() const override { return {Wanted()}; }
    int MaxProgress() const override { return itemsNeeded; }
    Sprite DefaultIcon() const override { return IconOf(Wanted()); }
    BaseItemScript* DefaultItemToFocus() const override
    {
        // With no kind given, the first storable item found in the level serves as an example.
        return Wanted() ? Wanted() : LevelItems::FirstWith<Storable>();
    }
    std::string DefaultDescription() const override
    {
        return Wanted() ? Localized(kLocalizationKey_Collect_Storable, ItemText(Wanted()), itemsNeeded)
                        : Localized(kLocalizationKey_Collect_Non_Storable, itemsNeeded);
    }
};
REGISTER_TYPE(CollectStorableItemCondition)
}
