/*
 * Builds the lookup of item templates from the registry and makes new items from it. The maps are
 * filled on first use, because the public lookups go through EnsurePrefabMapExists, which runs
 * SetupFactory while the id map is empty. CreateItem finds the template, follows placeholders to a
 * real item and copies that. Setup ends by working out for all templates how they are obtained and
 * used.
 */
#include "items/model/ItemFactory.h"

#include "engine/core/Log.h"
#include "engine/draw/SpriteArt.h"
#include "engine/scene/SceneSearch.h"
#include "items/info/ObtainingAndUsageInfo.h"
#include "items/model/BaseItemRegistry.h"
#include "items/model/DummyItem.h"
#include "items/view/BaseItemRendererScript.h"

namespace
{
constexpr int maxPlaceholderDepth = 16; // deeper is a circle
}

BaseItemRegistry* ItemFactory::GetBaseItemRegistry()
{
    auto* registry = Scene::FindFirst<BaseItemRegistry>();
    if (!registry)
        Log::Error("Cannot find BaseItemRegistry, make sure you have PersistentScene open");
    return registry;
}

bool ItemFactory::SetupFactory(bool ignoreDuplicates)
{
    Templates& byId = ItemTemplates;
    auto& byName = *ItemTemplatesByName;
    // Emptied before the registry is looked for, so when there is none the map stays empty and the
    // next lookup tries again. The result is then false, just as without duplicates.
    byId.clear();
    byName.clear();
    BaseItemRegistry* registry = GetBaseItemRegistry();
    if (!registry)
        return false;

    bool foundDuplicate = false;
    for (const Ref<BaseItemScript>& item : registry->AllBaseItems())
    {
        if (const auto* known = byId.Get(item->uniqueId); known && !ignoreDuplicates)
        {
            Log::Mistake("duplicate items for id {0}! {1} and {2}", item->uniqueId, item->Name(), (*known)->Name());
            foundDuplicate = true;
        }
        if (byName.contains(item->Name()) && !ignoreDuplicates)
        {
            Log::Mistake("duplicate item names for {}", item->Name());
            foundDuplicate = true;
        }
        // Overwrites an earlier entry. If items A and B share id 5 and B comes later, id 5 gives
        // B, while both names still lead to their own item.
        byId[item->uniqueId] = item;
        byName[item->Name()] = item;
        if (const BaseItemRendererScript* view = item->Renderer(); view && view->iconSprite)
            SpriteArt::AddName(item->SpriteAtlasName(), view->iconSprite);
    }
    // Has to follow the loop, as it walks the filled map. KeyItemDummy calls back into
    // AllItemPrefabs from there, which finds entries and so does not start a second setup.
    SetupObtainingAndUsageInfos();
    return foundDuplicate;
}

void ItemFactory::EnsurePrefabMapExists(bool ignoreDuplicates)
{
    if (ItemTemplates.Get().empty())
        SetupFactory(ignoreDuplicates);
}

void ItemFactory::RegisterNewItem(BaseItemScript& item)
{
    // Filling comes first: an entry put into an empty map would make it look set up, and the
    // registry would not be read.
    EnsurePrefabMapExists();
    ItemTemplates.Get()[item.uniqueId] = &item;
}

BaseItemScript* ItemFactory::GetPrefabBaseItem(int id)
{
    EnsurePrefabMapExists();
    if (const auto* item = ItemTemplates.Get().Get(id))
        return *item;
    Log::Mistake("trying to get item with id: {} that doesn't exist!", id);
    return nullptr;
}

BaseItemScript* ItemFactory::GetPrefabBaseItemByName(const std::string& name)
{
    EnsurePrefabMapExists();
    if (const auto* item = ItemTemplatesByName.Get().Get(name))
        return *item;
    Log::Mistake("trying to get item with name: {} that doesn't exist!", name);
    return nullptr;
}

const ItemFactory::Templates& ItemFactory::AllItemPrefabs()
{
    EnsurePrefabMapExists();
    return ItemTemplates;
}

BaseItemScript* ItemFactory::GetRealItem(BaseItemScript* prefab)
{
    // Reaches an item behind at most 15 placeholders, since the result of the 16th step is no
    // longer looked at. A placeholder that yields none ends the loop without an error, because the
    // cast of a null pointer is null.
    for (int depth = 0; depth < maxPlaceholderDepth; ++depth)
    {
        const auto* dummy = dynamic_cast<DummyItem*>(prefab);
        if (!dummy)
            return prefab;
        prefab = dummy->GetRealItem();
    }
    Log::Mistake("The placeholder {} leads back to itself.", prefab ? prefab->Name() : "");
    return nullptr;
}

BaseItemScript* ItemFactory::CreateItem(int id, SceneObject* parent)
{
    EnsurePrefabMapExists();
    const auto* registered = ItemTemplates.Get().Get(id);
    if (!registered)
    {
        Log::Mistake("trying to create item with id: {} that doesn't exist!", id);
        return nullptr;
    }
    const BaseItemScript* prefab = GetRealItem(*registered);
    if (!prefab)
        return nullptr;
    BaseItemScript& item = Instantiate(*prefab, parent);
    // The copy is named after the item asked for, so one made through a placeholder bears the
    // placeholder's name.
    item.Object().SetName((*registered)->Name());
    return &item;
}

// ---- Where items come from and what they are good for

void ItemFactory::SetupObtainingAndUsageInfos()
{
    std::vector<std::pair<BaseItemScript*, ObtainingAndUsageInfo*>> all;
    for (const auto& [id, item] : *ItemTemplates)
        if (auto* info = item->Find<ObtainingAndUsageInfo>())
            all.emplace_back(item, info);

    // Each pass finishes for all items before the next starts. Placeholders write into the infos
    // of other items, so clearing in the same loop would wipe what had already been added.
    for (const auto& [item, info] : all)
        info->Clear();
    for (const auto& [item, info] : all)
        info->FindDirectRelations();
    for (const auto& [item, info] : all)
        if (const auto* dummy = dynamic_cast<DummyItem*>(item))
            SetupDummyItemObtaining(*dummy, *info);
    for (const auto& [item, info] : all)
        info->UpdateMergeChains();
}

void ItemFactory::SetupDummyItemObtaining(const DummyItem& dummy, const ObtainingAndUsageInfo& baseObtaining, int depth)
{
    // Ends a circle of placeholders without an error; depth starts at 0, so 16 levels are walked.
    if (depth == maxPlaceholderDepth)
        return;
    // Inner placeholders are opened with the outer one's info. If A may give B and B may give an
    // apple, the apple learns of A here, and of B when the caller's loop reaches B.
    for (const BaseItemScript* possible : dummy.GetPossibleItems())
        if (const auto* inner = dynamic_cast<const DummyItem*>(possible))
            SetupDummyItemObtaining(*inner, baseObtaining, depth + 1);
        else if (auto* info = possible ? possible->Find<ObtainingAndUsageInfo>() : nullptr)
            info->AlsoObtainedLike(baseObtaining);
}
