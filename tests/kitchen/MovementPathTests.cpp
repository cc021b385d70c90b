/*
 * Sends a marker along a path of four points and checks where it stops and which picture it shows
 * on the way.
 */
#include "engine/ui/Image.h"
#include "kitchen/Kitchen.h"
#include "kitchen/workers/paths/FollowPath.h"

using MovementPaths = Kitchen;

TEST_F(MovementPaths, AMarkerGoesForwardToTheChosenLevelAndNeverBack)
{
    const SceneObject& map = Author(R"({ "children": {
        "Path": { "components": [{ "MovementPath": { "gorm": "@/Marker" } }],
                  "children": { "D": { "position": [3, 0, 0] }, "C": { "position": [2, -1, 0] },
                                "B": { "position": [1, 1, 0] }, "A": { "position": [0, 0, 0] } } },
        "Marker": { "components": ["Image", { "FollowPath": { "MyPath": "@/Path", "Speed": 4, "truck": "@.",
                                                              "truckUp": "🚐", "truckDown": "🚚" } }] },
        "Flag": { "components": [{ "MidPoint": { "PointA": "@/Path/A", "PointB": "@/Path/D" } }] } } })");
    MovementPath& path = *map.FindBelow<MovementPath>();
    const FollowPath& marker = *map.FindBelow<FollowPath>();
    const auto arrivesAt = [&](int level)
    {
        path.GoToLevel(level);
        Pass(2);
        EXPECT_FALSE(marker.ableToMove);
        return int(std::lround(marker.Object().Position().x));
    };

    path.GoToLevel(2);
    // At speed 4 the marker covers 0.6 in this time. The climb from A to B is about 1.41 long, so
    // it is still going up.
    Pass(0.15f);
    EXPECT_EQ(marker.truck->sprite, marker.truckUp);
    EXPECT_EQ(arrivesAt(2), 2);
    // Level 1 lies behind the marker, so it stays at 2.
    EXPECT_EQ(arrivesAt(1), 2);
    // Level 9 is past the end, so the marker stops at the last point, D.
    EXPECT_EQ(arrivesAt(9), 3);
    // Halfway between 0 and 3 in x, and 4 above both points in y.
    EXPECT_EQ(map.FindChild("Flag")->Position(), glm::vec3(1.5f, 4, 0));
}
