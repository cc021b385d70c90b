/*
 * Makes an item for each letter and sets it on the letter's cell, once the map has been checked.
 */
#include "world/maps/ItemMap.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "items/model/BaseItemScript.h"

REGISTER_TYPE(ItemMap)

void ItemMap::OnAuthored()
{
    CompareWithLand();
    for (const Letter& letter : Letters())
        MeaningOf(letter, items);
}

void ItemMap::OnCreated()
{
    for (const Letter& letter : Letters())
    {
        const BaseItemScript& item = *MeaningOf(letter, items);
        Instantiate(item, &Object()).SetGridPoint(letter.cell, false);
    }
}
