#pragma once

#include "engine/content/DataAsset.h"
#include "engine/draw/DrawingShape.h"

#include <glm/vec2.hpp>
#include <map>

/// One shape of a cell, on a sheet of 100 x 100 whose edges are the cell's. It may reach beyond them by one cell.
struct GroundShape : DrawingShape
{
    std::string style; // no shape itself: those of that style stand here

    bool stands = false; // upright in the middle of the cell instead of flat on it
    float height = 0;    // above the ground, in world units; below 0 it is the side of the land
    float share = 1;     // of the cells that have it, for a tuft here and a flower there
    float scatter = 0;   // how far it may lie from its place, so that no rows are seen

    // A cell's kin are those of its eight neighbours that have one of these styles; without a list, any style.
    std::vector<std::string> among;
    bool atEdge = false;                   // only where some neighbour is no kin
    std::vector<glm::ivec2> beside, apart; // only where these neighbours are kin, and those are not; y goes north
    bool flows = false; // its box runs together with those of its kin, and only the whole has round corners

    DESCRIBE(GroundShape, (DrawingShape), (style, stands, height, share, scatter, among, atEdge, beside, apart, flows))
};

/// The looks of cells: content/View/GroundStyles.json. All cells of a ground get their first shapes before any gets its
/// second one, so that later ones cover the sides of their neighbours.
class GroundStyles : public DataAsset
{
public:
    std::map<std::string, std::vector<GroundShape>> styles;

    static const GroundStyles& Get();

    DESCRIBE(GroundStyles, (DataAsset), (styles))

private:
    void OnLoaded() override;
    std::vector<GroundShape> Unfolded(const std::string& style, int depth) const;
};
