/*
 * Checks the UI by running whole frames: a test writes its objects as JSON, Show builds them under
 * a canvas, Frame and Click feed pointer states to Engine::Step, and the test looks at the areas,
 * clicks and states that come of it. Screen coordinates begin in the lower left corner, on a
 * screen of 1280 by 720 unless a test resizes it. Input is a state for each step, so a press and
 * its release need a step each.
 */
#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/content/TemplateReader.h"
#include "engine/platform/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ListLayout.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/ScrollBar.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextField.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UiCanvas.h"
#include "engine/ui/UiGroup.h"

#include <gtest/gtest.h>

namespace
{
class UiTest : public testing::Test
{
protected:
    void SetUp() override
    {
        Screen::Resize({1280, 720});
        canvas = &SceneObject::Create("Canvas").Add<UiCanvas>().Object();
    }
    void TearDown() override
    {
        Screen::Resize({1280, 720});
        Engine::Reset();
    }

    // Builds json as a template under the canvas and runs one frame, so that layouts have placed
    // everything before the caller measures it. The object belongs to the scene and lasts until it
    // is destroyed or the engine is reset.
    SceneObject& Show(const char* json)
    {
        SceneObject& shown = Instantiate(TemplateReader::Read("Tests/Ui", "Ui", Json::parse(json)), canvas);
        Frame();
        return shown;
    }
    static UiRect::Area Area(const SceneObject& object) { return object.Rect()->OnScreen(); }

    static void Frame(glm::vec2 pointer = {0, 0}, bool isDown = false)
    {
        InputState input;
        input.pointer = pointer;
        input.isDown = isDown;
        Engine::Step(0.1f, input);
    }
    static void Click(const SceneObject& object)
    {
        // Measured before the press, since a button may change its size while it is held.
        const UiRect::Area area = Area(object);
        const glm::vec2 middle = area.corner + area.size / 2.f;
        Frame(middle, true);
        Frame(middle, false);
    }

    SceneObject* canvas = nullptr;
};

void ExpectArea(const UiRect::Area& area, glm::vec2 corner, glm::vec2 size)
{
    EXPECT_NEAR(area.corner.x, corner.x, 0.01f);
    EXPECT_NEAR(area.corner.y, corner.y, 0.01f);
    EXPECT_NEAR(area.size.x, size.x, 0.01f);
    EXPECT_NEAR(area.size.y, size.y, 0.01f);
}
}

TEST_F(UiTest, RectanglesHangFromTheirAnchors)
{
    SceneObject& window = Show(R"({ "rect": { "anchor": "center", "size": [600, 400] }, "children": {
        "Close": { "rect": { "anchor": "top right", "position": [-20, -10], "size": [50, 40] } },
        "Bar": { "rect": { "anchor": "stretch top", "size": [-40, 60] } },
        "Cover": {} } })");
    // The window is centred: (1280 - 600) / 2 = 340 and (720 - 400) / 2 = 160, so its upper right
    // corner is (940, 560). Close hangs 20 to the left of that and 10 below, and its own size
    // leads to (870, 510). Bar is 40 narrower than the window and centred, hence 360.
    ExpectArea(Area(window), {340, 160}, {600, 400});
    ExpectArea(Area(*window.FindChild("Close")), {870, 510}, {50, 40});
    ExpectArea(Area(*window.FindChild("Bar")), {360, 500}, {560, 60});
    ExpectArea(Area(*window.FindChild("Cover")), {340, 160}, {600, 400});

    Screen::Resize({2560, 1440});
    Frame();
    ExpectArea(Area(*window.FindChild("Close")), {1740, 1020}, {100, 80});

    SceneObject& close = *window.FindChild("Close");
    close.SetPosition({100, 100, 0}); // its pivot is its upper right corner
    // Asks for a new layout, which must keep the position just set: the corner is (100 - 100, 100
    // - 80).
    window.Rect()->MarkChanged();
    Frame();
    ExpectArea(Area(close), {0, 20}, {100, 80});
}

TEST_F(UiTest, ListsPlaceWhatIsActiveAndFollowTheirContent)
{
    SceneObject& list = Show(R"({ "rect": { "anchor": "top left", "size": [300, 0] },
        "components": [ { "ListLayout": { "spacing": [0, 10], "padding": [10, 10], "stretches": true } }, "FitContent" ],
        "children": { "A": { "rect": { "size": [0, 50] } },
                      "Row": { "components": [ { "ListLayout": { "direction": "Row", "spacing": [5, 0] } } ],
                               "children": { "B": { "rect": { "size": [20, 30] } }, "C": { "rect": { "size": [20, 40] } } } },
                      "D": { "rect": { "size": [0, 50] } } } })");
    // Padding 10, A 50, gap 10, Row 40, gap 10, D 50 and padding 10 make 180. Row is as high as
    // its tallest child, C, and stretches gives each child the 280 inside the padding as its
    // width.
    ExpectArea(Area(list), {0, 720 - 180}, {300, 180});
    ExpectArea(Area(*list.FindChild("A")), {10, 720 - 60}, {280, 50});
    ExpectArea(Area(*list.FindChild("Row")), {10, 720 - 110}, {280, 40});
    // B, the gap and C take 45 of the Row's 280, so 117.5 stay free on the left; C begins 25
    // further on, after B and the gap.
    ExpectArea(Area(*list.FindChild("Row/C")), {10 + 117.5f + 25, 720 - 110}, {20, 40});

    list.FindChild("Row")->SetActive(false);
    Frame();
    // Without Row one gap goes too: 10 + 50 + 10 + 50 + 10.
    ExpectArea(Area(list), {0, 720 - 130}, {300, 130});
    DestroyNow(list.FindChild("A"));
    Frame();
    ExpectArea(Area(*list.FindChild("D")), {10, 720 - 60}, {280, 50});
}

TEST_F(UiTest, AListWithoutRoomForAllShrinksTowardsItsPivot)
{
    const SceneObject& list = Show(R"({ "rect": { "anchor": "top left", "size": [300, 100] },
        "components": [ { "ListLayout": { "spacing": [0, 20], "alignment": [0, 0], "shrinks": true } } ],
        "children": { "A": { "rect": { "size": [50, 90] } }, "B": { "rect": { "size": [50, 90] } } } })");
    // 90 + 20 + 90 need 200 where 100 are given, so everything is halved, the gap too: B becomes
    // 25 by 45 and ends at the lower edge.
    ExpectArea(Area(*list.FindChild("B")), {0, 720 - 100}, {25, 45});
    list.FindChild("A")->SetActive(false);
    Frame();
    // Alone, B fits and has its full size again; alignment [0, 0] holds it at the upper left.
    ExpectArea(Area(*list.FindChild("B")), {0, 720 - 90}, {50, 90});
}

TEST_F(UiTest, APressOnTheRimOfAButtonClicksAlthoughItSinks)
{
    SceneObject& button =
        Show(R"({ "rect": { "anchor": "center", "size": [300, 60] }, "components": [ "Panel", "Button" ] })");
    int clicks = 0;
    const Subscription counting = button.Find<Button>()->onClick.Raised.Add([&] { ++clicks; });
    const glm::vec2 rim = Area(button).corner + glm::vec2(1, 1);

    for (int frames = 0; frames < 10; ++frames)
        Frame(rim, true);
    // Makes sure that the held button has shrunk away from the pointer; otherwise the click below
    // would prove nothing.
    ASSERT_FALSE(Area(button).Contains(rim));
    Frame(rim, false);
    EXPECT_EQ(clicks, 1);
}

TEST_F(UiTest, OnlyTheTopmostButtonIsClickedAndGroupsDecideWhetherItCan)
{
    // Below has no rect and fills the screen, so Above, 100 by 100 in the middle, lies over it,
    // with a label on top that must not keep the click from its button.
    SceneObject& window = Show(R"({ "children": {
        "Below": { "components": [ "Panel", "Button" ] },
        "Above": { "rect": { "anchor": "center", "size": [100, 100] }, "components": [ "UiGroup", "Panel", "Button" ],
                   "children": { "Text": { "components": [ { "Label": { "text": "Go" } } ] } } } } })");
    int below = 0, above = 0;
    const Subscription first = window.FindChild("Below")->Find<Button>()->onClick.Raised.Add([&] { ++below; });
    const Subscription second = window.FindChild("Above")->Find<Button>()->onClick.Raised.Add([&] { ++above; });
    UiGroup& group = *window.FindChild("Above")->Find<UiGroup>();

    Click(*window.FindChild("Above"));
    EXPECT_EQ(above, 1);
    // Not interactable still means in the way: Above ignores the click, and Below doesn't get it
    // either.
    group.interactable = false;
    Click(*window.FindChild("Above"));
    EXPECT_EQ(above, 1);
    EXPECT_EQ(below, 0);
    group.blocksTouches = false;
    Click(*window.FindChild("Above"));
    EXPECT_EQ(below, 1);
    Frame({640, 360}, true); // pressed on one, released on another
    group.blocksTouches = true;
    Frame({640, 360}, false);
    EXPECT_EQ(below, 1);
}

TEST_F(UiTest, AnAuthoredClickMayEndItsOwnWindow)
{
    // Both commands must run although the second hides the window with the button in it. Lamp then
    // counts as active by its own switch, whatever its window does.
    SceneObject& window = Show(R"({ "children": {
        "Lamp": { "active": false },
        "On": { "components": [ "Panel", { "Button": { "onClick": [ "@../Lamp SetActive true", "@/ SetActive false" ] } } ] } } })");
    Click(*window.FindChild("On"));
    EXPECT_TRUE(window.FindChild("Lamp")->IsActive());
    EXPECT_FALSE(window.IsActive());
}

TEST_F(UiTest, ADragScrollsAndThenDoesNotClick)
{
    SceneObject& view = Show(R"({ "rect": { "anchor": "center", "size": [400, 400] },
        "components": [ "Panel", { "ScrollView": { "content": "@./Content" } } ],
        "children": { "Content": { "rect": { "anchor": "stretch top", "size": [0, 1000] }, "children": {
            "Row": { "rect": { "anchor": "stretch top", "size": [0, 100] }, "components": [ "Panel", "Button" ] } } } } })");
    ScrollView& scroll = *view.Find<ScrollView>();
    int clicks = 0;
    const Subscription clicked = view.FindChild("Content/Row")->Find<Button>()->onClick.Raised.Add([&] { ++clicks; });
    EXPECT_NEAR(scroll.NormalizedPosition().y, 1, 0.001f);

    Frame({640, 500}, true);
    Frame({640, 530}, true);
    Frame({640, 560}, true);
    Frame({640, 560}, true);
    Frame({640, 560}, false);
    EXPECT_EQ(clicks, 0);
    // 1 is the top of the content and 0 its end. It can move by 1000 - 400 = 600, so dragging it
    // up by 60 leads to about 0.9.
    EXPECT_LT(scroll.NormalizedPosition().y, 0.95f);

    scroll.SetNormalizedPosition({0, 0});
    ExpectArea(Area(*view.FindChild("Content")), {440, 160}, {400, 1000});
    Frame({640, 300}, true);
    Frame({640, 500}, true); // beyond the end it resists, and springs back
    for (int i = 0; i < 20; ++i)
        Frame({640, 500}, false);
    EXPECT_NEAR(scroll.NormalizedPosition().y, 0, 0.001f);
    EXPECT_TRUE(Pointer::HitsAt({640, 100}).empty()); // what the view cuts off can't be touched
}

TEST_F(UiTest, TheWheelLeadsFromTheFirstToTheLast)
{
    for (const bool isRow : {false, true})
    {
        SceneObject& view =
            Show(R"({ "rect": { "anchor": "center", "size": [400, 400] }, "components": [ "Panel", "ScrollView" ],
            "children": { "Content": { "rect": { "anchor": "top left", "size": [1000, 1000] } } } })");
        ScrollView& scroll = *view.Find<ScrollView>();
        scroll.content = view.FindChild("Content")->Rect();
        scroll.horizontal = isRow;
        scroll.vertical = !isRow;
        const auto turn = [&](float notches)
        {
            const glm::vec2 before = scroll.NormalizedPosition();
            Engine::Step(0.02f, {.pointer = {640, 360}, .scroll = notches});
            Frame({640, 360}, false);
            return scroll.NormalizedPosition() - before;
        };
        const glm::vec2 towardsThePlayer = turn(-2), away = turn(4);
        // A row runs from x = 0 to 1 but a column from y = 1 to 0, so y is negated to make the way
        // to the last positive in both.
        EXPECT_GT(isRow ? towardsThePlayer.x : -towardsThePlayer.y, 0);
        EXPECT_LT(isRow ? away.x : -away.y, 0);
        Destroy(&view);
    }
}

TEST_F(UiTest, AListShowsHowMuchMoreThereIsAndItsBarCanBeDragged)
{
    SceneObject& list = Show(R"({ "extends": "@UI/ScrollList", "rect": { "anchor": "center", "size": [424, 420] },
        "override": { "View/Content": { "children": { "Row": { "rect": { "size": [0, 300] } } } } } })");
    const UiRect& thumb = *list.FindChild("Bar")->Find<ScrollBar>()->thumb;
    const ScrollView& scroll = *list.FindChild("View")->Find<ScrollView>();
    Frame({0, 0}, false);
    // A content of 300 fits into the view, so there is nothing to scroll and the thumb is hidden.
    EXPECT_FALSE(thumb.Object().IsActive());

    list.FindChild("View/Content/Row")->Rect()->SetSize({0, 1600});
    for (int i = 0; i < 3; ++i)
        Frame({0, 0}, false);
    ASSERT_TRUE(thumb.Object().IsActive());
    const UiRect::Area atTop = thumb.OnScreen();
    // The view shows about 420 of 1600, roughly a quarter, so the thumb takes roughly a quarter of
    // the bar.
    EXPECT_NEAR(atTop.size.y, 420 / 4, 25);
    const glm::vec2 grip = atTop.corner + atTop.size / 2.f;
    Frame(grip, true);
    // Goes down in small steps, one a frame. The 400 in all are more than the thumb's way of about
    // 315, so the list must stop at its end.
    for (int way = 20; way <= 400; way += 20)
        Frame(grip - glm::vec2(0, way), true);
    Frame(grip - glm::vec2(0, 400), false);
    EXPECT_NEAR(scroll.NormalizedPosition().y, 0, 0.01f);
    Frame({0, 0}, false);
    EXPECT_LT(thumb.OnScreen().corner.y, atTop.corner.y - 200);
}

TEST_F(UiTest, OneToggleOfAGroupIsOn)
{
    SceneObject& tabs = Show(R"({ "components": [ "ToggleGroup" ], "children": {
        "A": { "rect": { "anchor": "top", "size": [50, 50] },
               "components": [ "Panel", { "Toggle": { "isOn": true, "group": "@/", "mark": "@./Mark" } } ], "children": { "Mark": {} } },
        "B": { "rect": { "anchor": "bottom", "size": [50, 50] },
               "components": [ "Panel", { "Toggle": { "group": "@/", "mark": "@./Mark" } } ], "children": { "Mark": {} } } } })");
    const auto isOn = [&](const char* name)
    {
        // A mark has to be shown exactly while its toggle is on, so each question checks that as
        // well.
        EXPECT_EQ(tabs.FindChild(name)->Find<Toggle>()->isOn, tabs.FindChild(name)->FindChild("Mark")->IsActive());
        return tabs.FindChild(name)->Find<Toggle>()->isOn;
    };
    Click(*tabs.FindChild("B"));
    EXPECT_FALSE(isOn("A"));
    EXPECT_TRUE(isOn("B"));
    // A second click on the toggle that is on must not leave the group without one.
    Click(*tabs.FindChild("B"));
    EXPECT_TRUE(isOn("B"));
}

TEST_F(UiTest, TypedTextIsSubmitted)
{
    SceneObject& field = Show(R"({ "rect": { "anchor": "center", "size": [300, 50] },
        "components": [ "Panel", { "TextField": { "label": "@./Text", "maxLength": 4 } } ],
        "children": { "Text": { "components": [ "Label" ] } } })");
    const TextField& typed = *field.Find<TextField>();
    int submitted = 0;
    const Subscription submit = typed.onSubmit.Raised.Add([&] { ++submitted; });
    const auto press = [](std::set<Key> keys, const std::string& text)
    {
        InputState input;
        input.keys = std::move(keys);
        input.text = text;
        Engine::Step(0.1f, input);
    };
    // The field hasn't been clicked yet, so it doesn't take this text.
    press({}, "no");
    Click(field);
    press({}, "Käse<b>");
    // maxLength counts letters, not bytes: ä takes two bytes in UTF-8, yet all of Käse fits, and
    // <b> is cut off.
    EXPECT_EQ(typed.text, "Käse");
    press({Key::Backspace}, "");
    press({Key::Backspace}, "");
    press({Key::Backspace}, "");
    // Each Backspace takes a whole letter: e, s, and then both bytes of ä.
    EXPECT_EQ(typed.text, "K");
    press({Key::Enter}, "");
    EXPECT_EQ(submitted, 1);
    // Enter has ended the typing, so this text is ignored again.
    press({}, "no");
    EXPECT_EQ(typed.text, "K");
}
