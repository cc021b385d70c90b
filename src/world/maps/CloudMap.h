#pragma once

#include "engine/core/OrderedMap.h"
#include "world/maps/CellMap.h"

class TapToClear;

/// Lays clouds over the land: each gets blockers for its cells, and its place in their middle.
class CloudMap : public CellMap
{
public:
    OrderedMap<std::string, Ref<TapToClear>> clouds; // by letter

    DESCRIBE(CloudMap, (CellMap), (clouds))

private:
    void OnAuthored() override;
};
