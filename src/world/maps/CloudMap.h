#pragma once

#include "engine/core/OrderedMap.h"
#include "world/maps/CellMap.h"

class TapToClear;

/// Lays clouds over the land: each gets blockers for its cells, its place in their middle, and shows its price where
/// the player comes from.
class CloudMap : public CellMap
{
public:
    OrderedMap<std::string, Ref<TapToClear>> clouds; // by letter
    Ref<SceneObject> seenFrom;                       // none: the price is in the middle as well

    DESCRIBE(CloudMap, (CellMap), (clouds, seenFrom))

private:
    void OnAuthored() override;
    void PlacePrice(TapToClear& cloud, std::vector<glm::ivec2> cells) const;
};
