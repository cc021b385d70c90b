/*
 * Hands out a list of items, either one by one into the pantry or onto free ground cells, and then
 * destroys its own object. Activate drives it all, called from outside or by OnStart when
 * autoActivate is set. LineUp rewrites the locations first, and Place then reads them, so that
 * order matters.
 */
#include "quests/actions/CreateItems.h"

#include "items/storage/StoredItemManager.h"
#include "quests/LevelItems.h"
#include "ui/SoundManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(CreateItems)

void CreateItems::OnStart()
{
    if (autoActivate)
        Activate();
}

void CreateItems::Activate()
{
    // Destroy below ends the object's use, so a repeated call must not hand out the items again.
    if (IsDying())
        return;
    SoundManager::Play(&SoundManager::ItemSpawnSound);
    if (inARow)
        LineUp();
    // On the board an id without a location beside it is skipped; the pantry needs no locations.
    for (std::size_t i = 0; i < itemIDsToCreate.size(); ++i)
        if (addToStorage)
            AppInterface::StoredItemManager->AddItemID(itemIDsToCreate[i], 1);
        else if (i < itemLocations.size() && LevelItems::Ground())
            Place(itemIDsToCreate[i], {itemLocations[i].x, itemLocations[i].z});
    for (const SceneObject* prefab : permanentsToCreate)
        if (prefab && GameLevel::Current)
            Instantiate(*prefab, GameLevel::Current->ItemsContainer).SetPosition(LevelItems::CameraPosition());
    Destroy(&Object());
}

void CreateItems::LineUp()
{
    const glm::ivec2 row(int(itemIDsToCreate.size()), 1);
    const glm::ivec2 wanted(itemLocations.at(0).x, itemLocations.at(0).z);
    // Three items ask for a free area of 3 by 1 and get start, start + 1 and start + 2 along x.
    // Without such room the authored locations stay.
    const auto start = LevelItems::Ground()->GetFreePositionForItemNearPosition(wanted, row, groundTypeToSpawnOn);
    for (int i = 0; start && i < row.x; ++i)
        itemLocations[std::size_t(i)] = GridUtil::ToCenter(*start + glm::ivec2(i, 0));
}

void CreateItems::Place(int itemID, glm::ivec2 wanted) const
{
    GroundManager& ground = *LevelItems::Ground();
    const auto cell = ground.GetFreePositionForItemNearPosition(wanted, glm::ivec2(1), groundTypeToSpawnOn);
    // With no free cell the item isn't lost but goes to the overflow.
    if (!cell)
        return GameLevel::Current->AddItemToOverflowWithDoober(ItemData::Create(itemID, {0, 0}, false),
                                                               GridUtil::ToCenter(wanted));
    BaseItemScript* item = ground.AddItem(itemID, cell);
    if (item && offGrid)
        item->LookAt(glm::vec3(0));
    if (item && vfxObject)
        Instantiate(*vfxObject).SetPosition(GridUtil::ToCenter(*cell));
}
