#pragma once

#include "engine/core/OrderedMap.h"
#include "world/maps/CellMap.h"

class BaseItemScript;

/// Lays out the items that a first visit finds. A large one has its letter on its nearest left cell.
class ItemMap : public CellMap
{
public:
    OrderedMap<std::string, Ref<BaseItemScript>> items; // by letter

    DESCRIBE(ItemMap, (CellMap), (items))

private:
    void OnAuthored() override;
    void OnCreated() override;
};
