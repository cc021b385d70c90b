#pragma once

#include "engine/content/DataAsset.h"
#include "engine/view/Curve.h"

#include <map>

/// How a picture moves, over 0 to 1 of the motion's length.
struct MotionCurves
{
    float seconds = 0.5f;
    Curve lift{{0, 0}}; // world units
    Curve tilt{{0, 0}}; // degrees, clockwise
    Curve spin{{0, 0}}; // the same about the middle, which only pictures on the board do
    Curve width, height;

    DESCRIBE(MotionCurves, (), (seconds, lift, tilt, spin, width, height))
};

/// content/View/Motions.json.
class Motions : public DataAsset
{
public:
    std::map<std::string, MotionCurves> motions;

    DESCRIBE(Motions, (DataAsset), (motions))
};
