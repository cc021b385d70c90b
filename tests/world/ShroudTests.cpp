/*
 * Draws a white world under a shroud of half strength and reads single pixels back, to show that
 * only what lies under the mask turns darker.
 */
#include "app/DrivenGame.h"
#include "engine/content/TemplateReader.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/canvas/Canvas.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

namespace
{
int GreenAt(int x, int y)
{
    return int(Renderer::Get().Read({x, y, 1, 1})[0] >> 8 & 255);
}
}

TEST(Shroud, DarkensTheWorldOnlyUnderItsMask)
{
    constexpr const char* eye = R"({ "position": [0, 10, 0], "rotation": [90, 0, 0],
      "components": [{ "Camera": { "background": "#FFFFFF" } }, { "CameraView": { "priority": 99 } }] })";
    constexpr const char* shroud = R"({
      "components": [{ "MultiplyShroudLayer": { "mask": "@./Mask", "intensity": 0.5 } }],
      "children": { "Mask": { "active": false, "components": [{ "Picture": { "sprite": "Coin", "size": 3, "tint": "#000000" } }] } } })";
    DrivenGame game("Demo");
    // The roots are copied before the loop, so destroying them can't disturb the walk.
    for (const auto roots = Scene::Active().Roots(); SceneObject * root : roots)
        Destroy(root);
    for (const char* file : {eye, shroud})
        Instantiate(TemplateReader::Read(file, "Part", Json::parse(file)));
    game.Wait(0.2f);
    // The mask lies in the middle of the screen, where white falls to 255 * 0.5, about 127. The
    // corner lies outside it and keeps its 255.
    EXPECT_NEAR(GreenAt(640, 360), 127, 4);
    EXPECT_EQ(GreenAt(100, 100), 255);
}
