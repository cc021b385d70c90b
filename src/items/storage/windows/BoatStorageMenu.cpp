/*
 * Shows what could be taken along from the current level, one cell for each kind with its count,
 * and passes the player's answer to ItemTransportManager, whose SaveItems heeds it later.
 */
#include "items/storage/windows/BoatStorageMenu.h"

#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "items/info/CraftingItemView.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/storage/ItemTransportManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(BoatStorageMenu)

void BoatStorageMenu::UpdateUI()
{
    DestroyChildren(*itemGrid);
    OrderedMap<int, int> counts;
    for (const BaseItemScript* item : GameLevel::Current->Ground->GetAllItems())
        if (item->CanBeTransported())
            ++counts[item->uniqueId];
    for (const auto& [id, count] : counts)
        Instantiate(*itemViewTemplate, itemGrid).Populate(ItemFactory::GetPrefabBaseItem(id), count, true, true);
}

void BoatStorageMenu::Answer(bool takesItems)
{
    // The answer is stored before Confirmed is raised, so a listener that saves the items at once
    // already finds the new choice.
    AppInterface::ItemTransportManager->SetWillTransportItems(takesItems);
    CloseMenu();
    Confirmed.Raise();
}
