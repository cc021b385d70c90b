#include "items/kinds/Storable.h"
#include "quests/LevelItems.h"
#include "quests/conditions/QSPersistedTutorialCondition.h"

/// Counts what is tapped into the pantry, on any level.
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
        Hear(Storable::Stored,
             [this](Storable& stored)
             {
                 if (LevelItems::Fits(Wanted(), stored.BaseItem()))
                     ExecuteIncrementAmountDoAction(1);
             });
        if (includeExisting && storableObject)
            ExecuteSetAmountDoAction(LevelItems::Stored(Wanted()));
    }

    BaseItemScript* Wanted() const { return LevelItems::Of(storableObject); }
    int MaxProgress() const override { return itemsNeeded; }
    Sprite DefaultIcon() const override { return IconOf(Wanted()); }
    BaseItemScript* DefaultItemToFocus() const override
    {
        return Wanted() ? Wanted() : LevelItems::FirstWith<Storable>();
    }
    std::string DefaultDescription() const override
    {
        return Wanted() ? Localized(kLocalizationKey_Collect_Storable, ItemText(Wanted()), itemsNeeded)
                        : Localized(kLocalizationKey_Collect_Non_Storable, itemsNeeded);
    }
};
REGISTER_TYPE(CollectStorableItemCondition)
