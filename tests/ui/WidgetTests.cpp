/*
 * Runs interface widgets and the sound manager through simulated frames and reads off what a
 * player would see or hear: texts, positions, clicks, volumes and the number of sounding sources.
 * Show builds a widget from JSON under a new canvas and Pass moves time on in tenths of a second,
 * while the pointer tests feed their own input in shorter frames. The sound tests remove the
 * stored mute setting before they initialize the manager, because it reads as state from an
 * earlier run otherwise.
 */
#include "engine/Engine.h"
#include "engine/audio/AudioSource.h"
#include "engine/content/TemplateReader.h"
#include "engine/core/Preferences.h"
#include "engine/platform/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiCanvas.h"
#include "engine/view/Camera.h"
#include "hud/overlays/OffscreenIndicatorUI.h"
#include "ui/SoundManager.h"
#include "ui/widgets/NumberReadoutScript.h"
#include "ui/widgets/ProgressPanelScript.h"
#include "ui/widgets/SwipeRect.h"

#include <gtest/gtest.h>

namespace
{
class WidgetTest : public testing::Test
{
protected:
    // One test turns the screen upright. The size is put back here, so that it happens even if an
    // expectation fails midway.
    void TearDown() override
    {
        Screen::Resize({1280, 720});
        Engine::Reset();
    }

    // T has to be among the template's components, since the result of Find is dereferenced at
    // once. In the JSON "@." points to the object itself and "@./Fill" to its child.
    template<class T>
    static T& Show(const char* json)
    {
        SceneObject& canvas = SceneObject::Create("Canvas").Add<UiCanvas>().Object();
        return *Instantiate(TemplateReader::Read("Tests/Widget", "Widget", Json::parse(json)), &canvas).Find<T>();
    }
    static void Pass(float seconds)
    {
        // Time is rounded up to whole frames: 0.25 seconds take three. The millisecond taken off
        // keeps a sum of floats that falls just short of the end from adding another frame.
        for (float time = 0; time < seconds - 0.001f; time += 0.1f)
            Engine::Step(0.1f);
    }
};
}

TEST_F(WidgetTest, AReadoutShowsTheChangeForASecond)
{
    auto& gold = Show<NumberReadoutScript>(
        R"({ "components": [ "Label", { "NumberReadoutScript": { "ValueLabel": "@.", "showDeltaValue": true } } ] })");
    const std::string& text = gold.ValueLabel->text;
    gold.SetValueDirectly(100);
    gold.value = 130;
    Pass(0.5f);
    EXPECT_EQ(text, "100 + 30");
    // A second change joins the first: the difference still counts from 100, and its time starts
    // anew. At 0.8 seconds it is still there, though 1.3 have gone by since the first change; at
    // 1.2 it has been taken into the value.
    gold.value = 150;
    Pass(0.8f);
    EXPECT_EQ(text, "100 + 50");
    Pass(0.4f);
    EXPECT_EQ(text, "150");
    gold.value = 120;
    Pass(0.1f);
    EXPECT_EQ(text, "150 - 30");
    // Setting the value directly also ends the difference that is being shown, and 500 appears
    // without one.
    gold.SetValueDirectly(500);
    Pass(0.1f);
    EXPECT_EQ(text, "500");
}

TEST_F(WidgetTest, ABarKnowsItsMaximum)
{
    auto& panel = Show<ProgressPanelScript>(
        R"({ "rect": { "anchor": "center", "size": [100, 20] },
             "components": [ "Label", { "ProgressPanelScript": { "ValueLabel": "@.", "Filler": "@./Fill", "showMaxValue": true } } ],
             "children": { "Fill": { "rect": {} } } })");
    // The label cuts the value to a whole number and doesn't round it, so 7.9 reads as 7.
    panel.SetValue(7.9f);
    EXPECT_EQ(panel.ValueLabel->text, "7");
    panel.SetMaxValue(10);
    EXPECT_EQ(panel.ValueLabel->text, "7/10");
    Pass(0.1f);
    // The filler uses the uncut value: 7.9 of 10 on a width of 100 is 79.
    EXPECT_NEAR(panel.Filler->Size().x, 79, 0.01f);
    // The maximum keeps its fraction in the label, and a maximum below the value doesn't lower the
    // value.
    panel.SetMaxValue(2.5f);
    EXPECT_EQ(panel.ValueLabel->text, "7/2.5");
}

TEST_F(WidgetTest, ANumberRunsToAnotherInWholeSteps)
{
    auto& panel = Show<ProgressPanelScript>(
        R"({ "components": [ "Label", { "ProgressPanelScript": { "ValueLabel": "@.", "showMaxValue": true } } ] })");
    panel.SetMaxValue(30);
    panel.SetValue(10);
    panel.TweenValueChange(20, 1);
    Pass(0.5f);
    // Halfway from 10 to 20 is 15, but summed frame times may end a hair below it, and cutting
    // then gives 14.
    EXPECT_THAT(panel.ValueLabel->text, testing::AnyOf("14/30", "15/30"));
    Pass(0.7f);
    EXPECT_EQ(panel.ValueLabel->text, "20/30");
}

TEST_F(WidgetTest, APagerSettlesOnTheNearestStop)
{
    // Pages 500 wide in a window of 100 make five stops, 100 apart and counted from 0 to 4.
    auto& pager = Show<SwipeRect>(
        R"({ "rect": { "anchor": "center", "size": [100, 50] },
             "components": [ { "SwipeRect": { "content": "@./Pages" } } ],
             "children": { "Pages": { "rect": { "anchor": "left", "size": [500, 50] } } } })");
    Pass(0.1f);
    SceneObject& pages = pager.content->Object();
    const float start = pages.LocalPosition().x;
    // The pairs are counted in pages: where the content is put, and where it must come to rest. A
    // tie goes to the even stop, so 1.5 and 2.5 both end at 2. Places beyond the ends come back to
    // the first or the last stop, as 9 does to 4.
    for (const auto& [from, to] :
         {std::pair(1.4f, 1.f), {1.6f, 2.f}, {1.5f, 2.f}, {2.5f, 2.f}, {-0.4f, 0.f}, {9.f, 4.f}})
    {
        pages.SetLocalPosition({start - from * 100, pages.LocalPosition().y, 0});
        Pass(3);
        EXPECT_NEAR(pages.LocalPosition().x, start - to * 100, 0.1f) << from;
    }
    pager.SetNormalizedPosition({0, 0});
    // A negative speed moves the content to the left, towards later pages. Without it the pager
    // would stay at the first stop, where it already rests.
    pager.SetVelocity({-300, 0});
    Pass(3);
    EXPECT_NEAR(pages.LocalPosition().x, start - 100, 0.1f) << "a push carries it on";
    EXPECT_EQ(pager.Velocity(), glm::vec2(0));
    // The content can travel 500 - 100 = 400, so half of it is 200, the third page. The position
    // holds at once, without a frame.
    pager.SetNormalizedPosition({0.5f, 0});
    EXPECT_NEAR(pages.LocalPosition().x, start - 200, 0.01f);
    // A count below one is raised to one. The start is then the single stop left, and the pager
    // returns to it from the third page.
    pager.SetNumSteps(-3);
    EXPECT_EQ(pager.NumSteps(), 1);
    Pass(3);
    EXPECT_NEAR(pages.LocalPosition().x, start, 0.1f);
}

TEST_F(WidgetTest, APagerFollowsTheFingerAndGivesWayBeyondItsEnds)
{
    const auto& pager = Show<SwipeRect>(
        R"({ "rect": { "anchor": "center", "size": [100, 50] },
             "components": [ "Panel", { "SwipeRect": { "content": "@./Pages" } } ],
             "children": { "Pages": { "rect": { "anchor": "left", "size": [500, 50] } } } })");
    Pass(0.1f);
    const glm::vec2 middle = glm::vec2(Screen::Size()) / 2.f;
    // Tells how many pixels the pages have moved to the left. The start is captured once, when the
    // lambda is made, while the current position is read at each call.
    const auto place = [&, start = pager.content->Object().LocalPosition().x]
    { return start - pager.content->Object().LocalPosition().x; };
    // The finger covers the way in the first half of the frames and stands still in the second,
    // because the share is capped at 1. Both offsets are counted from the middle of the screen.
    const auto hold = [&](float from, float to)
    {
        for (float part = 0; part < 2; part += 0.05f) // it moves, and rests
            Engine::Step(0.02f,
                         {.pointer = middle + glm::vec2(glm::mix(from, to, std::min(part, 1.f)), 0), .isDown = true});
    };
    const auto release = [&](float at)
    {
        Engine::Step(0.02f, {.pointer = middle + glm::vec2(at, 0)});
        Pass(3);
    };
    // What the beginning of a drag takes up isn't of interest, so the place after it is taken as
    // it comes. From there on 20 pixels of the finger must be 20 pixels of the pages.
    hold(0, -60);
    const float begun = place();
    hold(-60, -80);
    EXPECT_NEAR(place(), begun + 20, 0.1f);
    release(-80);
    EXPECT_NEAR(place(), 100, 0.1f) << "it comes to rest on the nearest page";

    // The pages rest at 100 now, so 200 pixels to the right would bring them to -100 if they
    // followed fully. They must pass the end, but by less than half of that.
    hold(0, 200);
    EXPECT_LT(place(), -1);
    EXPECT_GT(place(), -50) << "beyond the end it gives way less and less";
    release(200);
    EXPECT_NEAR(place(), 0, 0.1f);
}

TEST_F(WidgetTest, PiecesFollowTheWorldAndStayAtTheBorder)
{
    Screen::Resize({1080, 1920});
    SceneObject& eye = SceneObject::Create("Camera");
    eye.SetRotation(glm::angleAxis(glm::half_pi<float>(), glm::vec3(1, 0, 0))); // looks down
    const Camera& camera = eye.Add<Camera>();
    SceneObject& point = SceneObject::Create("Point");
    auto& piece = Show<OffscreenIndicatorUI>(
        R"({ "rect": { "anchor": "center", "size": [50, 50] },
             "components": [ { "OffscreenIndicatorUI": { "edgeArrowObject": "@./Arrow" } } ], "children": { "Arrow": {} } })");
    int taps = 0;
    piece.SetupTracking(&point, [&] { ++taps; });

    // The scale goes with 10 / height: twice as high halves it, and 40 leaves a quarter.
    for (const auto& [height, scale] : {std::pair(10.f, 1.f), {20.f, 0.5f}, {40.f, 0.25f}})
    {
        eye.SetPosition({0, height, 0});
        Pass(0.1f);
        EXPECT_NEAR(piece.Object().LocalScale().x, scale * piece.OriginalScale().x, 0.001f);
    }
    const auto moveTo = [&](glm::vec2 pixel)
    {
        // The camera looks straight down, so taking the height off the ray's origin puts the point
        // on the ground under the given pixel.
        point.SetPosition(camera.ScreenPointToRay(pixel).origin * glm::vec3(1, 0, 1));
        Pass(0.1f);
    };
    // 50 is nearer to the edge than the 192 at which an offscreen piece stops. The point itself is
    // on the screen, though, so the piece stays on it.
    moveTo({50, 900});
    EXPECT_FALSE(piece.IsOffscreen());
    EXPECT_NEAR(piece.Object().Position().x, 50, 0.5f);
    piece.OnTap();
    EXPECT_EQ(taps, 1);
    // The point is now left of the screen. The piece is held at 192 across and keeps the point's
    // height of 900.
    moveTo({-300, 900});
    EXPECT_TRUE(piece.IsOffscreen());
    EXPECT_NEAR(piece.Object().Position().x, 192, 0.5f);
    EXPECT_NEAR(piece.Object().Position().y, 900, 0.5f);
    EXPECT_NEAR(piece.edgeArrowObject->Up().x, -1, 0.01f); // points to the left
    // At the border a tap isn't passed on, so the count stays at 1.
    piece.OnTap();
    EXPECT_EQ(taps, 1);
    // Without the offscreen mode the piece isn't held at the border and follows the point out to
    // -300.
    piece.OffscreenEnabled = false;
    Pass(0.1f);
    EXPECT_NEAR(piece.Object().Position().x, -300, 0.5f);
}

TEST_F(WidgetTest, WhoPressesTheHandPressesWhatItPointsAt)
{
    // As on a recipe's card: the face is off, and the button around it answers.
    Button& cook = Show<Button>(R"({
      "rect": { "anchor": "center", "size": [200, 60] }, "components": [ "Panel", { "Button": { "spends": true } } ],
      "children": { "Face": { "components": [ { "Button": { "interactable": false } } ],
                              "children": { "Hand": { "extends": "@UI/Pointer" } } } } })");
    int clicks = 0;
    const Subscription clicked = cook.onClick.Raised.Add([&] { ++clicks; });
    Pass(2);
    const UiRect::Area hand = cook.Object().FindChild("Face/Hand")->Rect()->OnScreen();
    const glm::vec2 wrist = hand.corner + hand.size * glm::vec2(0.5f, 0.9f);
    // The press has to fall outside the button's own area, or it would hit the button directly and
    // prove nothing. It lands on the hand, and the click must get from there past the face, which
    // isn't interactable, to the button around it.
    ASSERT_FALSE(cook.Object().Rect()->OnScreen().Contains(wrist));
    // A click takes two frames, one with the pointer down and one with it up.
    for (const bool isDown : {true, false})
        Engine::Step(0.02f, {.pointer = wrist, .isDown = isDown});
    EXPECT_EQ(clicks, 1);
}

TEST_F(WidgetTest, MusicStepsBackAndMuteIsRemembered)
{
    Preferences::Remove("Muted");
    SceneObject& object = SceneObject::Create("Sounds");
    auto& sounds = object.Add<SoundManager>();
    sounds.AudioListener = &SceneObject::Create("Effects");
    sounds.Initialize();
    const auto music = [&] { return object.FindAll<AudioSource>()[1]->volume; };
    const auto effects = [&] { return sounds.AudioListener->FindAll<AudioSource>().size(); };
    Pass(1.2f);
    EXPECT_FLOAT_EQ(music(), 0.2f);
    // The volume given is a share of the usual one: 0.2 of 0.2 is 0.04.
    sounds.FadeBackgroundMusicToVolume(1, 0.2f);
    Pass(1.2f);
    EXPECT_FLOAT_EQ(music(), 0.04f);
    sounds.PlaySound({"MenuTap"});
    EXPECT_EQ(effects(), 1u);
    // This one is due half a second later, so it is still waiting when the sound is muted. It must
    // not start afterwards.
    sounds.PlaySound({"MenuTap"}, false, 1, 0.5f);

    sounds.SetIsMuted(true);
    EXPECT_EQ(effects(), 0u);
    Pass(1);
    EXPECT_EQ(effects(), 0u); // also the one that was to come
    EXPECT_EQ(music(), 0);
    EXPECT_EQ(Preferences::GetInt("Muted"), 1);
    // A new piece must not bring the volume back while muted. After unmuting it rises to the full
    // 0.2, not to the 0.04 from before.
    sounds.ChangeBackgroundMusic({"Beach"}); // of the land that the player travels to in silence
    EXPECT_EQ(music(), 0);
    sounds.SetIsMuted(false);
    Pass(1.2f);
    EXPECT_FLOAT_EQ(music(), 0.2f);
    EXPECT_EQ(object.FindAll<AudioSource>()[1]->clip.name, "Beach");
    EXPECT_EQ(AudioSource::ListenerVolume(), 1);
}

TEST_F(WidgetTest, AHandfulOfCoinsIsNoLouderThanOne)
{
    Preferences::Remove("Muted");
    auto& sounds = SceneObject::Create("Sounds").Add<SoundManager>();
    sounds.AudioListener = &SceneObject::Create("Effects");
    sounds.Initialize();
    const auto playing = [&] { return sounds.AudioListener->FindAll<AudioSource>().size(); };
    // Nine requests in one frame give at most one new source. The count grows in every second
    // frame of 1/60 second, so the same sound has to wait longer than one frame before it is heard
    // again.
    for (const std::size_t heard : {1, 1, 2, 2, 3})
    {
        Engine::Step(1.f / 60);
        for (int coin = 0; coin < 9; ++coin)
            sounds.PlaySound({"DooberTick"});
        EXPECT_EQ(playing(), heard);
    }
    // The wait belongs to one sound, so a different one adds its source in the same frame.
    sounds.PlaySound({"Collect"});
    EXPECT_EQ(playing(), 4u) << "another sound is heard at once";
}

TEST_F(WidgetTest, AnAnimationIsHeardAndSeen)
{
    Preferences::Remove("Muted");
    SceneObject& object = SceneObject::Create("Sounds");
    auto& sounds = object.Add<SoundManager>();
    sounds.AudioListener = &SceneObject::Create("Effects");
    sounds.Initialize();
    // The manager is made known before the widget is built, so that it is there when the
    // components start and play.
    AppInterface::SoundManager = &sounds;

    auto& sparks =
        Show<AudioSource>(R"({ "components": [{ "AudioSource": { "clip": "Collect" } }, "PlayAudioInAnimation",
        { "AnimationEvent": { "parent": "@./Hand" } }], "children": { "Hand": {} } })");
    EXPECT_TRUE(sparks.IsPlaying());
    // The component is found by its registered name and called by method name, so the test needs
    // no header for it.
    for (Component* component : sparks.Object().FindAll<Component>())
        if (const TypeInfo& type = TypeInfo::Of(*component); type.shortName == "AnimationEvent")
        {
            CallByName(*component, "PlayAudio", Value(std::string("MenuTap")));
            // The effect is created without a parent. It must end up under Hand, which the
            // template names as the parent.
            CallByName(*component, "SpawnEffect", Value(&SceneObject::Create("Puff")));
        }
    EXPECT_EQ(sounds.AudioListener->Find<AudioSource>()->clip.name, "MenuTap");
    EXPECT_TRUE(sparks.Object().FindChild("Hand/Puff"));
}

TEST_F(WidgetTest, OnePieceOfMusicGivesWayToTheNext)
{
    Preferences::Remove("Muted");
    SceneObject& object = SceneObject::Create("Sounds");
    auto& sounds = object.Add<SoundManager>();
    sounds.bonusMusicVolume = 0.3f;
    sounds.Initialize();
    Pass(1.2f);
    const auto volumes = [&]
    {
        const auto music = object.FindAll<AudioSource>();
        return std::vector{music[0]->volume, music[1]->volume, music[2]->volume}; // combat, the town's, bonus
    };
    using Swap = void (SoundManager::*)(float, float);
    // The rows build on each other, since each fade starts from the music that the one before has
    // left. Bonus is 0.3 because the test set it so, and a row ends with one piece sounding and
    // two silent.
    const std::pair<Swap, std::vector<float>> swaps[] = {{&SoundManager::FadeInBonusMusic, {0, 0, 0.3f}},
                                                         {&SoundManager::FadeInBackgroundMusicFromBonus, {0, 0.2f, 0}},
                                                         {&SoundManager::SwapToCombatMusic, {0.1f, 0, 0}},
                                                         {&SoundManager::FadeInBackgroundMusic, {0, 0.2f, 0}}};
    for (const auto& [swap, wanted] : swaps)
    {
        (sounds.*swap)(0.5f, 0.5f);
        // Both times of half a second fit into this, so the volumes are final and can be compared
        // exactly.
        Pass(1.2f);
        EXPECT_EQ(volumes(), wanted) << &swap - &swaps[0].first;
    }

    // This silences the sources at once but leaves the stored setting at 0, where SetIsMuted
    // writes a 1.
    sounds.ToggleMute();
    EXPECT_EQ(volumes(), (std::vector<float>{0, 0, 0}));
    EXPECT_EQ(Preferences::GetInt("Muted"), 0) << "it is for this run only";
    sounds.ToggleMute();
    Pass(1.2f);
    EXPECT_EQ(volumes()[1], 0.2f);
}
