/*
 * Checks drawing down to single pixels: places, tints, clips, contours and seams, and also how
 * text is measured, wrapped and shortened. The fixture opens a renderer of 100 by 80 without a
 * window and paints it black; a test has Artist make a picture, Painter put it down and PixelAt
 * read it back. The tests of text use no fixture, since they ask only for the size of what Artist
 * returns.
 */
#include "engine/Engine.h"
#include "engine/content/TemplateReader.h"
#include "engine/draw/Artist.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/canvas/Canvas.h"
#include "engine/platform/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiCanvas.h"

#include <gtest/gtest.h>

namespace
{
class Draw : public testing::Test
{
protected:
    Draw()
    {
        Renderer::OpenWithoutWindow({100, 80});
        Renderer::Clear({0, 0, 0, 1});
    }
    ~Draw() override { Renderer::Close(); }

    /// From the lower left corner, as 0xRRGGBB.
    static int PixelAt(int x, int y) { return int(Renderer::Get().Read({x, 79 - y, 1, 1})[0] & 0xFFFFFF); }

    Artist::PanelStyle red{0, {1, 0, 0, 1}};
};
}

TEST_F(Draw, PutsPicturesWhereTheyBelong)
{
    // The position is the lower left corner: 20 by 10 at (30, 40) covers 30 to 49 across and 40 to
    // 49 upwards.
    Painter::Draw(*Artist::Panel(20, 10, red), {30, 40});
    EXPECT_EQ(PixelAt(30, 40), 0xFF0000);
    EXPECT_EQ(PixelAt(49, 49), 0xFF0000);
    EXPECT_EQ(PixelAt(29, 40), 0);
    EXPECT_EQ(PixelAt(30, 50), 0);

    Painter::Draw(*Artist::Panel(20, 10, red), {0, 0}, {{1, 1}, 0, {0.2f, 1, 1, 1}});
    // A fifth of full red is 255 * 0.2 = 51, or 0x33.
    EXPECT_EQ(PixelAt(5, 5), 0x330000);
    Painter::Draw(*Artist::Panel(20, 10, red), {0, 20}); // a tint leaves nothing behind
    EXPECT_EQ(PixelAt(5, 25), 0xFF0000);
}

TEST_F(Draw, ClipsNarrowEachOther)
{
    // A clip is a corner and a size. The first covers 10 to 29, the second 20 to 69, which leaves
    // 20 to 29 both ways.
    Painter::Clip({10, 10}, {20, 20});
    Painter::Clip({20, 20}, {50, 50});
    Painter::Fill({0, 0}, {100, 80}, {0, 1, 0, 1});
    Painter::Unclip();
    EXPECT_EQ(PixelAt(20, 20), 0x00FF00);
    EXPECT_EQ(PixelAt(29, 29), 0x00FF00);
    EXPECT_EQ(PixelAt(19, 20), 0);
    EXPECT_EQ(PixelAt(30, 29), 0);

    // This one covers 60 to 69 and doesn't meet the outer clip, which is still in force. An empty
    // rest must let nothing through, rather than count as no clip.
    Painter::Clip({60, 60}, {10, 10}); // nothing is left of it
    Painter::Fill({0, 0}, {100, 80}, {0, 0, 1, 1});
    Painter::Unclip();
    EXPECT_EQ(PixelAt(65, 65), 0);
    Painter::Unclip();
    Painter::Fill({0, 0}, {100, 80}, {0, 0, 1, 1});
    EXPECT_EQ(PixelAt(65, 65), 0x0000FF);
}

TEST_F(Draw, PicturesFollowANewRenderer)
{
    const TexturePtr panel = Artist::Panel(20, 10, red);
    Painter::Draw(*panel, {0, 0});
    Renderer::OpenWithoutWindow({100, 80});
    Renderer::Clear({0, 0, 0, 1});
    // The panel was made and drawn under the renderer before, and has to appear under the new one
    // without being asked for again.
    Painter::Draw(*panel, {0, 0});
    EXPECT_EQ(PixelAt(5, 5), 0xFF0000);
}

TEST_F(Draw, APictureIsForgottenOnceNobodyHasAskedForItForAWhile)
{
    // Weak pointers, because a shared one would itself keep the picture alive and hide whether
    // Artist lets go of it.
    const std::weak_ptr<const Texture> asked = Artist::Panel(21, 10, red), forgotten = Artist::Panel(22, 10, red);
    // 1200 steps of 0.05 seconds make a minute, in which one picture is asked for at each step and
    // the other never.
    for (int frame = 0; frame < 1200; ++frame)
    {
        Artist::Panel(21, 10, red);
        Engine::Step(0.05f);
    }
    EXPECT_FALSE(asked.expired());
    EXPECT_TRUE(forgotten.expired());
}

TEST_F(Draw, WhatLeavesItsRowIsSeenWhereItIs)
{
    Screen::Resize({100, 80});
    SceneObject& canvas = SceneObject::Create("Canvas").Add<UiCanvas>().Object();
    // The row lies 5000 below the list, but its content is moved 5000 up again and so is in sight.
    // Judging by the row's own place alone would leave it out.
    const char* list = R"({ "components": [{ "ScrollView": { "content": "@./Rows" } }],
        "children": { "Rows": { "rect": {}, "children": { "Row": { "rect": { "position": [0, -5000] }, "children": {
            "Content": { "rect": { "position": [0, 5000] }, "components": [{ "Panel": { "color": "#FF0000" } }] } } } } } } })";
    Instantiate(TemplateReader::Read("Tests/List", "List", Json::parse(list)), &canvas);
    Engine::Step(0.1f, {});
    EXPECT_EQ(PixelAt(50, 40), 0xFF0000);
    // The fixture closes just the renderer, so the scene has to be cleared here for the tests that
    // follow.
    Engine::Reset();
}

TEST(RichText, TagsAreNotLetters)
{
    const auto width = [](const std::string& text) { return Artist::Text(text, {})->Width(); };
    EXPECT_EQ(width("<b>Pie</b>"), width("Pie"));
    EXPECT_EQ(width("<color=#EA3323>Pie</color>"), width("Pie"));
    EXPECT_GT(width("<size=48>Pie</size>"), width("Pie") * 3 / 2);
    EXPECT_GT(width("<sprite=\"MiscIconsAtlas\" name=\"Coin\">Pie"), width("Pie") + 10);
    EXPECT_GT(width("3 < 5 <3 </b> <nothing>"), width("3 5 3")); // what is no tag is shown
}

TEST(RichText, WrapsAndShortens)
{
    const std::string text = "Merge three sprouts and see what the marsh gives you";
    const int line = Artist::Text("M", {})->Height();
    const TexturePtr wrapped = Artist::Text(text, {}, 200);
    EXPECT_LE(wrapped->Width(), 200);
    EXPECT_GE(wrapped->Height(), 3 * line);
    // The last number limits the height, so the three or more lines from above have to be cut to
    // two.
    EXPECT_LE(Artist::Text(text, {}, 200, 2 * line)->Height(), 2 * line);
}

TEST(RichText, APictureAndItsNumberStayOnOneLine)
{
    const auto width = [](const std::string& text, int most = 0) { return Artist::Text(text, {}, most)->Width(); };
    for (const std::string gap : {"", " "})
    {
        const std::string question = "Payment <sprite name=\"Gem\">" + gap + "1600";
        // Four pixels too few force a break. If it fell between picture and number, the first line
        // would be as wide as the text on the right; being narrower shows that the picture went
        // down together with its number.
        EXPECT_LT(width(question, width(question) - 4), width("Payment <sprite name=\"Gem\">"));
    }
}

TEST_F(Draw, AContourLiesAroundItsPictureAndLeavesTheInsideAlone)
{
    Renderer::Clear({1, 1, 1, 1});
    const TexturePtr disc = Artist::Picture({"Puff"}, 40, Artist::Look::Normal, 3);
    // The contour adds 3 on either side: 40 + 2 * 3 = 46. The middle at 23 stays white, the left
    // rim is dark, and the corner lies outside of the disc.
    EXPECT_EQ(disc->Width(), 46);
    Painter::Draw(*disc, {0, 0});
    EXPECT_EQ(PixelAt(23, 23), 0xFFFFFF);
    EXPECT_LT(PixelAt(1, 23), 0x800000);
    EXPECT_EQ(PixelAt(1, 1), 0xFFFFFF);
}

TEST_F(Draw, WhatFadesAwayHasNoEdge)
{
    const TexturePtr mist = Artist::Picture({"Wisp"}, 90);
    Painter::Draw(*mist, {0, 0});
    EXPECT_GT(PixelAt(45, mist->Height() / 2), 0x606060);
    // Looks along the top and bottom rows, where a picture cut off too early would show a visible
    // line.
    for (int x = 0; x < mist->Width(); ++x)
        for (const int y : {0, mist->Height() - 1})
            EXPECT_LT(PixelAt(x, y), 0x101010) << x << ", " << y;
}

TEST_F(Draw, ALargePanelHasNoSeamBetweenItsRimAndItsMiddle)
{
    red.radius = 10;
    for (const float scale : {1.f, 0.83f})
    {
        Renderer::Clear({0, 0, 0, 1});
        // Position and scale make the parts of the panel fall between whole pixels. Half
        // transparent, an overlap would come out brighter and a gap darker than the 0x7F of a
        // single layer. The diagonal from 5 to 39 runs from the rim, with its radius of 10, into
        // the middle.
        Painter::Draw(*Artist::Panel(300, 300, red), {0.4f, 0.4f}, {glm::vec2(scale), 0, {1, 1, 1, 0.5f}});
        EXPECT_EQ(PixelAt(0, 0), 0);
        for (int i = 5; i < 40; ++i)
            EXPECT_NEAR(PixelAt(i, i) >> 16, 0x7F, 2) << i << " at " << scale;
    }
}
