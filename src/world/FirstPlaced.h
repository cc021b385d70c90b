#pragma once

#include "items/model/BaseItemScript.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

/// The T of the first item of a kind on the player's level; none when no such item stands there.
///
///     SousGorm* helper = FirstPlaced<SousGorm>(*sousGormTemplate->BaseItem(), true);
template<class T>
T* FirstPlaced(const BaseItemScript& kind, bool onlyReachable)
{
    if (GameLevel::Current)
        for (const BaseItemScript* item : GameLevel::Current->Ground->GetItemsWithId(kind.uniqueId, onlyReachable))
            if (T* found = item->Find<T>())
                return found;
    return nullptr;
}
