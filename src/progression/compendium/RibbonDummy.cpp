/*
 * Stands for a ribbon that is worked out each time it is asked for, from the trophies earned so
 * far. The list of possible items does not depend on that progress: it is gathered by name from
 * all item prefabs.
 */
#include "engine/core/Types.h"
#include "items/model/DummyItem.h"
#include "items/model/ItemFactory.h"
#include "progression/compendium/TrophyViewModel.h"

namespace
{
/// A ribbon towards the next trophy, or one further up its chain. Nothing once all trophies are earned.
class RibbonDummy : public DummyItem
{
public:
    int itemLevelSkips = 0;

    BaseItemScript* GetRealItem() const override
    {
        BaseItemScript* ribbon = TrophyViewModel::Instance()->NextRibbon();
        // Skips beyond the end stop at the last item: where only two more follow the first ribbon,
        // 5 skips give the second of them.
        for (int i = 0; i < itemLevelSkips && ribbon && ribbon->nextMergeItem; ++i)
            ribbon = ribbon->nextMergeItem;
        return ribbon;
    }

    std::vector<BaseItemScript*> GetPossibleItems() const override
    {
        std::vector<BaseItemScript*> ribbons;
        for (const auto& [id, item] : ItemFactory::AllItemPrefabs())
            if (item->Name().find("Ribbon") != std::string::npos && !item->Find<DummyItem>())
                ribbons.push_back(item);
        return ribbons;
    }

    DESCRIBE(RibbonDummy, (DummyItem), (itemLevelSkips))
};

REGISTER_TYPE(RibbonDummy)
}
