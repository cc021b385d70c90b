/*
 * Checks what puts a game on the screen, from single components such as cameras, colliders,
 * timelines and sounds up to a whole game driven by a script. The component tests build small
 * scenes by hand, move time on with Engine::Step and read back fields or pixels. Those that count
 * pixels open a renderer without a window first and close it at the end, because the fixture
 * resets just the engine. The later tests let a DrivenGame bring everything up and compare
 * pictures, which works as long as equal steps give equal pixels.
 */
#include "Gallery.h"
#include "Logged.h"
#include "app/DrivenGame.h"
#include "engine/Engine.h"
#include "engine/audio/AudioSource.h"
#include "engine/content/Content.h"
#include "engine/core/Files.h"
#include "engine/draw/Artist.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/SpriteArt.h"
#include "engine/draw/canvas/Canvas.h"
#include "engine/platform/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneSearch.h"
#include "engine/view/Animator.h"
#include "engine/view/Collider.h"
#include "engine/view/Curve.h"
#include "engine/view/Easing.h"
#include "engine/view/Effect.h"
#include "engine/view/Ground.h"
#include "engine/view/GroundPicture.h"
#include "engine/view/Picture.h"
#include "engine/view/RestingSize.h"
#include "engine/view/Timeline.h"

#include <gtest/gtest.h>

namespace
{
class View : public testing::Test
{
protected:
    // The tests leave the objects they made to this reset, so that a camera or collider of one
    // test is not found by the next.
    void TearDown() override { Engine::Reset(); }

    // Position and layer are set before the component is added, so it finds both in place. The
    // scene object keeps the component; the caller gets a plain reference, which is no longer
    // valid once the object is gone.
    template<class T>
    static T& Make(const glm::vec3& position = {0, 0, 0}, const std::string& layer = {})
    {
        SceneObject& object = SceneObject::Create("Thing");
        object.SetLocalPosition(position);
        object.layer = layer;
        return object.Add<T>();
    }

    /// How many pixels the pictures cover after one more frame.
    static auto Covered(float seconds = 0.02f)
    {
        Engine::Step(seconds);
        const auto pixels = Renderer::Get().Read({0, 0, Renderer::Size().x, Renderer::Size().y});
        // The first pixel stands for the background, so the scene has to leave that corner bare. A
        // picture lying over it would turn the count round.
        return std::ranges::count_if(pixels, [&](auto pixel) { return pixel != pixels[0]; });
    }

    // Turns the eye by 45 degrees about the vertical as well. With 45 degrees down from (-7, 10,
    // -7) the line of sight is 10 / sin 45 = 14.1 long until it meets the ground, and half of that
    // goes to x and to z: it ends near (0.07, 0, 0.07), almost at the origin.
    static void LookDown(SceneObject& eye, float degrees)
    {
        eye.SetRotation(glm::quat(glm::radians(glm::vec3(degrees, 45, 0))));
    }
};
}

TEST_F(View, TheCameraShowsTheViewOfHighestPriority)
{
    Camera& camera = Make<Camera>();
    CameraView& home = Make<CameraView>({0, 10, 0});
    CameraView& scene = Make<CameraView>({5, 20, 5});
    scene.orthographicSize = 3;
    // The step is what carries position and size from the chosen view to the camera, so each
    // change of a view needs one before the camera can be checked.
    Engine::Step(0.02f);
    EXPECT_EQ(CameraView::Shown(), &scene) << "among equals the latest";
    EXPECT_EQ(camera.Object().Position(), glm::vec3(5, 20, 5));
    EXPECT_EQ(camera.orthographicSize, 3);

    home.priority = 10;
    Engine::Step(0.02f);
    EXPECT_EQ(camera.Object().Position(), glm::vec3(0, 10, 0));
}

TEST_F(View, AFrameThatCanNotBeDrawnLeavesNothingToTheNextOne)
{
    Renderer::OpenWithoutWindow(Screen::Size());
    LookDown(Make<Camera>({0, 10, 0}).Object(), 90);
    const auto isAnythingSeen = [] { return Covered() > 0; };
    Picture& shown = Make<Picture>();
    shown.sprite = {"🍅"};
    // Shows that the tomato can be seen at all; without this the last check could pass because
    // nothing is ever drawn.
    EXPECT_TRUE(isAnythingSeen());

    Content::Asset<Drawings>("Pictures/Drawings").more.push_back("Pictures/Torn");
    Picture& broken = Make<Picture>();
    broken.sprite = {"Torn"};
    const Logged errors;
    isAnythingSeen();
    EXPECT_TRUE(errors.Has("The picture failed"));
    // With both pictures off, whatever is still covered would have to be left over from the frame
    // that failed.
    broken.SetEnabled(false);
    shown.SetEnabled(false);
    EXPECT_FALSE(isAnythingSeen());
    Renderer::Close();
}

TEST_F(View, TheGroundHidesWhatIsBelowItAndWhatStandsOnAModelMovesWithIt)
{
    Renderer::OpenWithoutWindow(Screen::Size());
    LookDown(Make<Camera>({-7, 10, -7}).Object(), 45);
    Picture& tomato = Make<Picture>();
    tomato.sprite = {"🍅"};
    tomato.shadow = 0;
    // The size of the whole tomato is the measure for all that follows. Its shadow is off, since
    // shadow pixels would be counted too.
    const auto whole = Covered();
    tomato.Object().SetLocalPosition({0, -0.5f, 0});
    EXPECT_LT(Covered(), whole * 0.8);
    EXPECT_GT(Covered(), 0);
    tomato.Object().SetLocalPosition({0, -2, 0});
    EXPECT_EQ(Covered(), 0);

    tomato.Object().SetLocalPosition({0, 0, 0});
    // The hat is a child at the same place with the same sprite, so it covers the tomato's pixels
    // exactly as long as it follows the jump. If it stayed behind, both together would cover
    // clearly more than one alone.
    auto& hat = SceneObject::Create("Hat", &tomato.Object()).Add<Picture>();
    hat.sprite = tomato.sprite;
    hat.shadow = 0;
    auto& animator = tomato.Object().Add<Animator>();
    animator.motions = {{"Jump", "Jump", 1}};
    animator.Fire("Jump");
    const auto both = Covered(0.3f);
    hat.SetEnabled(false);
    // A step of 0 seconds draws the same moment of the jump again without the hat, so the two
    // counts can be compared. A fiftieth of the tomato is allowed for edges.
    EXPECT_NEAR(double(both), double(Covered(0)), double(whole) / 50) << "one lies on the other";
    Renderer::Close();
}

TEST_F(View, APixelAndItsPointOnTheGroundMeet)
{
    Camera& camera = Make<Camera>({-3, 12, 4});
    LookDown(camera.Object(), 45);
    // A box without height, so that the hit lies on the plane y = 0 itself.
    Make<Collider>({0, 0, 0}, "Ground").size = {100, 0, 100};

    const Collider::Hit hit = Collider::Cast(camera.ScreenPointToRay({300, 200}), "Ground");
    ASSERT_TRUE(hit);
    EXPECT_NEAR(hit.point.y, 0, 0.001f);
    // The way back has to end at the pixel where the ray began, which shows that the two
    // conversions are inverse to each other.
    const glm::vec3 back = camera.WorldToScreen(hit.point);
    EXPECT_NEAR(back.x, 300, 0.05f);
    EXPECT_NEAR(back.y, 200, 0.05f);
    EXPECT_GT(back.z, 0) << "in front of the camera";
    EXPECT_FALSE(Collider::Cast(camera.ScreenPointToRay({300, 200}), "Items"));
}

TEST_F(View, ARayMeetsTheNearestBoxOfItsLayer)
{
    const Ray ray{{0, 0, -10}, {0, 0, 1}};
    Collider& near = Make<Collider>({0, 0, 2}, "Items");
    Collider& far = Make<Collider>({0, 0, 5}, "Items");
    Make<Collider>({0, 0, 0}, "Other");
    // The box on the other layer is nearer to the start of the ray, yet it must not be taken.
    EXPECT_EQ(Collider::Cast(ray, "Items").collider, &near);
    // The box around z = 2 is one unit wide, so its front is at 2 - 0.5 = 1.5. That is 11.5 from
    // the start at -10, which is why a reach of 11 finds nothing.
    EXPECT_NEAR(Collider::Cast(ray, "Items").point.z, 1.5f, 1e-5f);
    EXPECT_FALSE(Collider::Cast(ray, "Items", 11));

    near.SetEnabled(false);
    EXPECT_EQ(Collider::Cast(ray, "Items").collider, &far);

    // Beside the ray, until it is turned or grown.
    far.Object().SetPosition({0.6f, 0, 5});
    EXPECT_FALSE(Collider::Cast(ray, "Items"));
    // The middle is 0.6 beside the ray and half the width is 0.5, which leaves a gap of 0.1.
    // Turned by 45 degrees the box reaches 0.707 to the side, and grown by half it reaches 0.75,
    // so either change closes the gap.
    far.Object().SetRotation(glm::quat(glm::radians(glm::vec3(0, 45, 0))));
    EXPECT_TRUE(Collider::Cast(ray, "Items"));
    // The quaternion has w first, so this is no rotation; the growth is tested by itself.
    far.Object().SetRotation({1, 0, 0, 0});
    far.Object().SetLocalScale(1.5f);
    EXPECT_TRUE(Collider::Cast(ray, "Items"));
}

TEST_F(View, AnAnimatorPlaysWhatIsAuthored)
{
    Animator& animator = Make<Animator>();
    animator.motions = {{"Work", "Bob", 1}, {"Eat", "Eat", 0}};
    // A flag that no motion is authored for is dropped, so reading it gives false and no error.
    animator.SetFlag("Nothing", true);
    EXPECT_FALSE(animator.Flag("Nothing"));
    animator.SetFlag("Work", true);
    animator.Fire("Eat");
    EXPECT_TRUE(animator.Flag("Work"));
    Engine::Step(0.4f);
    // The motion fired in between must not clear the flag, which holds until it is set to false.
    EXPECT_TRUE(animator.Flag("Work"));
    animator.SetFlag("Work", false);
    EXPECT_FALSE(animator.Flag("Work"));
}

TEST_F(View, ATimelineMovesWhoeverTakesThePart)
{
    Timeline& film = Make<Timeline>();
    SceneObject& truck = SceneObject::Create("Truck");
    Timeline::Cue drive;
    drive.at = 0.5f;
    drive.seconds = 1;
    drive.moveTo = glm::vec3(4, 0, 0);
    film.duration = 2;
    film.tracks = {{&truck, {drive}}};
    int ends = 0;
    const Subscription heard = film.onEnd.Raised.Add([&] { ++ends; });

    film.Play();
    // The film is now at 0.5, where the cue just begins. At 1.0 the truck is half way, at 2 of 4;
    // the paused step adds nothing; at 1.5 the cue is done and at 2.0 the film ends.
    Engine::Step(0.5f);
    EXPECT_EQ(truck.Position().x, 0);
    Engine::Step(0.5f);
    EXPECT_NEAR(truck.Position().x, 2, 1e-4f);
    film.Pause();
    Engine::Step(0.5f);
    EXPECT_NEAR(truck.Position().x, 2, 1e-4f);
    film.Resume();
    Engine::Step(0.5f);
    EXPECT_EQ(truck.Position().x, 4);
    EXPECT_EQ(ends, 0);
    Engine::Step(0.5f);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(film.IsPlaying());

    // Stops the film from within its own step. That step of 3 seconds goes past the end at 2, so a
    // film that did not heed the stop would raise the count to 2.
    const Subscription cut = film.tracks[0].cues[0].calls.Raised.Add([&] { film.Stop(); });
    film.Play();
    Engine::Step(3);
    EXPECT_EQ(ends, 1) << "a film that was stopped has no end";
}

TEST_F(View, ABurstTakesItsObjectWithIt)
{
    Effect& burst = Make<Effect>();
    burst.sprites = {{"Star"}};
    Effect& stream = Make<Effect>();
    stream.sprites = {{"Star"}};
    stream.isStream = true;
    // The references tell whether an object still exists. The burst may be destroyed during a
    // step, after which the plain reference to it must not be used.
    const Ref<Effect> burstLives = &burst, streamLives = &stream;
    Engine::Step(0.1f);
    EXPECT_TRUE(burstLives);
    for (int i = 0; i < 10; ++i)
        Engine::Step(0.1f);
    EXPECT_FALSE(burstLives);
    EXPECT_TRUE(streamLives);
}

TEST_F(View, ASoundIsOverWhenItsClipIs)
{
    AudioSource& source = Make<AudioSource>();
    source.clip = {"Collect"};
    const float length = source.clip.Seconds();
    EXPECT_GT(length, 0.2f);
    EXPECT_LT(length, 3);
    source.Play();
    // Half a length and then a whole one make 1.5 lengths, safely past the end of a clip that does
    // not loop.
    Engine::Step(length / 2);
    EXPECT_TRUE(source.IsPlaying());
    Engine::Step(length);
    EXPECT_FALSE(source.IsPlaying());

    source.loops = true;
    source.Play();
    Engine::Step(length * 3);
    EXPECT_TRUE(source.IsPlaying());
    source.Object().SetActive(false);
    EXPECT_FALSE(source.IsPlaying());
}

TEST(RestingSize, IsTheOneSeenAtRestAndThatOfTheZoomWhilePulsing)
{
    RestingSize size;
    // Feeds a number of frames into the same RestingSize and returns the last answer. The state
    // carries over from call to call, so the order of the checks below matters.
    const auto after = [&size](int frames, float normal, auto scale)
    {
        int made = 0;
        for (int frame = 0; frame < frames; ++frame)
            made = size.For(normal, normal * scale(frame));
        return made;
    };
    const auto pulse = [](int frame) { return 1 + 0.2f * std::sin(float(frame)); };
    // The pulse swings between 0.8 and 1.2 around the normal size, and the answer is to stay at 40
    // nevertheless. A scale that keeps still at 1.5 counts as rest, which gives 80 * 1.5 = 120.
    EXPECT_EQ(after(60, 40, pulse), 40);
    EXPECT_EQ(after(1, 80, pulse), 40) << "the view may still be on its way";
    EXPECT_EQ(after(60, 80, pulse), 80);
    EXPECT_EQ(after(60, 80, [](int) { return 1.5f; }), 120);
}

TEST(Curve, IsSmoothAndNeverLeavesItsKeys)
{
    const Curve once{{0, 1}, {0.5f, 2}, {1, 2}, {2, 0}};
    EXPECT_EQ(once.At(-1), 1);
    EXPECT_EQ(once.At(0.5), 2);
    EXPECT_EQ(once.At(3), 0);
    EXPECT_FLOAT_EQ(once.At(0.25), 1.5f);
    // Between 0.5 and 1 the curve is level at its highest value, where an ordinary smooth spline
    // would swing above 2.
    for (double time = 0; time < 2; time += 0.01)
        EXPECT_TRUE(once.At(time) <= 2 && once.At(time) >= 0) << time;

    const Curve pulse({{0, 1}, {0.5f, 1.2f}, {1, 1}}, true);
    // A repeating curve wraps time by its length of 1, so 7.5 and -0.5 both land on the key at
    // 0.5. A curve without keys gives 1.
    EXPECT_FLOAT_EQ(pulse.At(7.5), 1.2f);
    EXPECT_FLOAT_EQ(pulse.At(-0.5), 1.2f);
    EXPECT_EQ(Curve().At(5), 1);
}

TEST(Easing, GoesFromStartToEnd)
{
    // The loop runs up to InOutBounce, so an easing placed behind it in the enum would not be
    // tested.
    for (int i = 0; i <= int(Easing::InOutBounce); ++i)
    {
        SCOPED_TRACE(i);
        EXPECT_NEAR(Ease(Easing(i), 0), 0, 1e-5f);
        EXPECT_NEAR(Ease(Easing(i), 1), 1, 1e-5f);
        EXPECT_NEAR(Ease(Easing(i), 7), 1, 1e-5f);
    }
    // 0.5 cubed is 0.125, and the outward square is 1 - 0.5 * 0.5 = 0.75.
    EXPECT_FLOAT_EQ(Ease(Easing::InCubic, 0.5f), 0.125f);
    EXPECT_FLOAT_EQ(Ease(Easing::OutQuad, 0.5f), 0.75f);
    EXPECT_FLOAT_EQ(Ease(Easing::InOutSine, 0.5f), 0.5f);
    EXPECT_GT(Ease(Easing::OutBack, 0.7f), 1) << "it overshoots";
    EXPECT_LT(Ease(Easing::OutBounce, 0.5f), 0.8f);
}

TEST(DrivenGame, GivesTheSamePicturesEachTime)
{
    const auto folder = std::filesystem::temp_directory_path();
    // Each call has a game of its own, which is gone before the next begins, so nothing but the
    // script and the changed cell can make the pictures differ.
    const auto play = [&](const std::string& name, bool opensLand)
    {
        DrivenGame game("Demo");
        game.Wait(0.5f);
        if (opensLand)
            Scene::FindFirst<Ground>()->SetCell({3, 3}, "Planks");
        game.Play("tap 640 360\nwait 0.5\nshot " + (folder / name).string());
        return Files::Read(folder / name).value();
    };
    const std::string first = play("fenwoble-first.png", false);
    EXPECT_TRUE(first == play("fenwoble-second.png", false));
    EXPECT_TRUE(first != play("fenwoble-third.png", true)) << "land that changes is drawn anew";
}

TEST(DrivenGame, LandThatChangedBitByBitLooksAsIfDrawnAnew)
{
    using Pixels = std::vector<std::uint32_t>;
    DrivenGame game("Demo");
    game.Wait(0.5f);
    const auto look = []
    {
        Engine::Step(0);
        return Renderer::Get().Read({0, 0, 1280, 720});
    };
    // Gives the largest difference in any of the three lower bytes of a pixel; the top byte is
    // left out. Both pictures must have the same size, as the length of the first one bounds the
    // loop.
    const auto difference = [](const Pixels& one, const Pixels& other)
    {
        int most = 0;
        for (std::size_t i = 0; i < one.size(); ++i)
            for (const int shift : {0, 8, 16})
                most = std::max(most, std::abs(int(one[i] >> shift & 255) - int(other[i] >> shift & 255)));
        return most;
    };
    constexpr int visible = 8;

    Ground& land = *Scene::FindFirst<Ground>();
    Pixels before = look();
    // Compares three pictures: the one before the change, the one after it, and one drawn after
    // the ground's picture was forgotten. The change has to be visible, while the last two must
    // look alike. The fresh picture then becomes the start for the next change, so small
    // deviations do not add up.
    const auto check = [&]
    {
        const Pixels changed = look();
        EXPECT_GT(difference(before, changed), visible);
        GroundPicture::Of(false).Forget();
        before = look();
        EXPECT_LT(difference(before, changed), visible);
    };
    // The second and third cell each share a side with the first, so borders between changed
    // neighbours are drawn too.
    for (const char* style : {"Planks", "", "Soil"})
        for (const glm::ivec2 cell : {glm::ivec2(3, 3), {4, 3}, {3, 4}})
        {
            SCOPED_TRACE(fmt::format("'{}' at {}, {}", style, cell.x, cell.y));
            land.SetCell(cell, style);
            check();
        }
    land.SetEnabled(false);
    check();
}

TEST(DrivenGame, AViewThatZoomsOutShowsNoHoleInTheLand)
{
    DrivenGame game("Demo");
    Camera::Main()->background = {1, 0, 1, 1};
    const auto pixelsWithoutLand = [](float size)
    {
        Scene::FindFirst<CameraView>()->orthographicSize = size;
        Engine::Step(0);
        // Magenta reads the same with red and blue swapped, so the byte order of the pixels does
        // not matter here.
        return std::ranges::count(Renderer::Get().Read({0, 0, 1280, 720}), 0xFFFF00FF);
    };
    constexpr float sizes[] = {1, 1.1f, 1.3f, 1.6f, 2.5f, 3.5f};
    constexpr int pieceOfLand = 5000;

    // Holds how much background shows at each size when the land is drawn for just that size. The
    // second pass forgets the land once and then zooms out step by step, so land drawn for a
    // closer view has to be completed in time.
    std::vector<std::ptrdiff_t> expected;
    for (const float size : sizes)
    {
        GroundPicture::Of(false).Forget();
        expected.push_back(pixelsWithoutLand(size));
    }
    GroundPicture::Of(false).Forget();
    for (std::size_t i = 0; i < std::size(sizes); ++i)
        EXPECT_LT(pixelsWithoutLand(sizes[i]), expected[i] + pieceOfLand) << sizes[i];
}

TEST(DrivenGame, TellsWhereAScriptIsWrong)
{
    DrivenGame game("Demo");
    // Returns the message of the error, or an empty text if the script ran through. The messages
    // name the script, the line counted from 1, the command and the reason.
    const auto failure = [&](const std::string& commands)
    {
        try
        {
            game.Play(commands, "script");
            return std::string();
        }
        catch (const std::exception& error)
        {
            return std::string(error.what());
        }
    };
    EXPECT_EQ(failure("# a comment\n\nwait 0.1"), "");
    EXPECT_EQ(failure("wait 0.1\ndance 3"), "script:2: dance 3: there is no such command");
    EXPECT_EQ(failure("tap 100"), "script:1: tap 100: something is missing or no number");
    EXPECT_EQ(failure("key banana"), "script:1: key banana: there is no such key");
}

TEST(DrivenGame, AWindowHasAllItsPicturesBeforeItHasGrownInHoweverFewFramesAreDrawn)
{
    const auto look = [](bool seesEveryFrame)
    {
        // Comes before each game, so that both runs start with Artist in the same state.
        Artist::Tidy(true);
        DrivenGame game;
        Gallery::EnterTown(game);
        if (seesEveryFrame)
            game.afterFrame = [] {};
        game.Play("tap Collection\nwait 0.15");
        return Renderer::Get().Read({200, 100, 880, 540});
    };
    EXPECT_TRUE(look(true) == look(false));
}
