#pragma once

#include "engine/content/DataAsset.h"
#include "engine/draw/DrawingShape.h"

#include <map>

/// One shape of a cell, on a sheet of 100 x 100 whose edges are the cell's. It may reach beyond them.
struct GroundShape : DrawingShape
{
    bool stands = false; // upright in the middle of the cell instead of flat on it
    float height = 0;    // above the ground, in world units; below 0 it is the side of the land, seen where that ends
    float share = 1;     // of the cells that have it, for a tuft here and a flower there

    DESCRIBE(GroundShape, (DrawingShape), (stands, height, share))
};

/// The looks of cells: content/View/GroundStyles.json. All cells of a ground get their first shapes before any gets its
/// second one, so that later ones cover the sides of their neighbours.
class GroundStyles : public DataAsset
{
public:
    std::map<std::string, std::vector<GroundShape>> styles;

    DESCRIBE(GroundStyles, (DataAsset), (styles))
};
