#pragma once

#include "engine/core/OrderedMap.h"
#include "engine/core/PerGame.h"
#include "engine/core/Ref.h"

#include <string>

class BaseItemRegistry;
class BaseItemScript;
class DummyItem;
class ObtainingAndUsageInfo;
class SceneObject;

/// Knows every kind of item by id and by name, and makes new ones.
class ItemFactory
{
public:
    using Templates = OrderedMap<int, Ref<BaseItemScript>>;

    static BaseItemRegistry* GetBaseItemRegistry();
    /// Reads the registry anew. True when two items claimed the same id or name; then the later one holds it.
    static bool SetupFactory(bool ignoreDuplicates);
    /// The lookups below do this by themselves; start-up does it to hear of duplicates.
    static void EnsurePrefabMapExists(bool ignoreDuplicates = true);
    static void RegisterNewItem(BaseItemScript& item);

    // Each is none, with a logged error, when there is no such item.
    static BaseItemScript* GetPrefabBaseItem(int id);
    static BaseItemScript* GetPrefabBaseItemByName(const std::string& name);
    /// In the order of the registry.
    static const Templates& AllItemPrefabs();

    /// What a placeholder stands for this time, through all placeholders behind it; any other item stands for itself.
    static BaseItemScript* GetRealItem(BaseItemScript* prefab);
    /// A new item below `parent`, on no grid yet. None when a placeholder stands for nothing.
    static BaseItemScript* CreateItem(int id, SceneObject* parent);

private:
    static void SetupObtainingAndUsageInfos();
    static void SetupDummyItemObtaining(const DummyItem& dummy, const ObtainingAndUsageInfo& baseObtaining,
                                        int depth = 0);

    static inline PerGame<Templates> ItemTemplates;
    static inline PerGame<OrderedMap<std::string, Ref<BaseItemScript>>> ItemTemplatesByName;
};
