#pragma once

#include "engine/core/OrderedMap.h"
#include "world/maps/CellMap.h"

class UnlockArea;

/// Gives each area its cells.
class LandMap : public CellMap
{
public:
    OrderedMap<std::string, Ref<UnlockArea>> areas; // by letter

    DESCRIBE(LandMap, (CellMap), (areas))

private:
    void OnAuthored() override;
};
