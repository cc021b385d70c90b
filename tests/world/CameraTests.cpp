/*
 * Plays a level with a simulated finger and wheel and checks taps, drags, pans, glides, zoom and
 * scripted camera moves. Cells and ground points become pixels through the main camera, Touch
 * feeds one such pixel per frame, and LetGo lifts the finger where it was last. The board and the
 * eye's position then show the outcome. A pixel is valid for its ground point just as long as the
 * view stands still, so the tests work it out before they move the camera.
 */
#include "engine/content/Content.h"
#include "engine/platform/Screen.h"
#include "engine/ui/Button.h"
#include "engine/view/Camera.h"
#include "frame/levels/SceneManifest.h"
#include "store/payment/PaymentWindow.h"
#include "ui/menus/UIManager.h"
#include "world/CameraManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/ShippedLevel.h"
#include "world/land/TapToClear.h"
#include "world/land/UnlockArea.h"

#include <gmock/gmock.h>

using glm::ivec2;

namespace
{
/// Plays Crab Cove with a finger.
class CameraTest : public ShippedLevel
{
protected:
    CameraTest()
    {
        EnterAnew(*SceneManifest::Instance().Find("Expedition1"));
        // The level brings items of its own, which could stand in the cells that the tests use.
        for (BaseItemScript* item : Ground().GetAllItems())
            item->DestroySelf(true, false);
        Engine::Step(0.02f);
    }

    static glm::vec2 Pixel(const glm::vec3& point) { return Camera::Main()->WorldToScreen(point); }
    static glm::vec2 Pixel(ivec2 cell) { return Pixel(GridUtil::ToCenter(cell)); }
    // One call is one frame of 0.02 seconds. The pixel is kept so that LetGo doesn't add a move.
    void Touch(glm::vec2 pixel, bool isDown = true)
    {
        _finger = pixel;
        InputState input;
        input.pointer = pixel;
        input.isDown = isDown;
        Engine::Step(0.02f, input);
    }
    void LetGo() { Touch(_finger, false); }
    static glm::vec3 Eye() { return CameraManager::instance->movableCamera->Object().Position(); }
    // The middle of the screen has to show ground, since the result is dereferenced.
    static glm::vec3 Middle() { return *CameraManager::instance->GroundAt(Screen::Size() / 2.f); }

private:
    glm::vec2 _finger{0};
};
}

TEST_F(CameraTest, ASmallMoveTapsALargerOneDrags)
{
    BaseItemScript& twig = Place("Twig", {5, 5});
    Touch(Pixel(ivec2(5, 5)));
    EXPECT_EQ(level->SelectedItem, &twig);
    // 0.04 of a cell is still a tap, and 0.06 from the first touch is a drag.
    Touch(Pixel(glm::vec3(5.04f, 0, 5)));
    EXPECT_FALSE(twig.IsBeingDragged());
    Touch(Pixel(glm::vec3(5.06f, 0, 5)));
    EXPECT_TRUE(twig.IsBeingDragged());
    Touch(Pixel(ivec2(8, 4)));
    LetGo();
    EXPECT_EQ(At({8, 4}), &twig);
    EXPECT_FALSE(twig.IsBeingDragged());
    EXPECT_FALSE(level->SelectedItem);
}

TEST_F(CameraTest, AnItemHangsAsItWasTaken)
{
    BaseItemScript& tomato = Place("Tomato", {5, 5});
    const glm::vec2 top = Pixel(glm::vec3(5, 0.65f, 5));
    // The pixel shows the upper part of the tomato, but the ground seen there belongs to the next
    // row. The item must be found by its looks, not by the cell under the finger.
    EXPECT_EQ(GridUtil::ToGridPoint(*CameraManager::instance->GroundAt(top)), ivec2(5, 6));
    Touch(top);
    Touch(top + glm::vec2(6, 0));
    EXPECT_TRUE(tomato.IsBeingDragged());
    LetGo();
    EXPECT_EQ(At({5, 5}), &tomato) << "it has hardly moved";
    Touch(top);
    // The finger moves by the distance between the two cells and still points a row too far. The
    // item lands in {8, 4} because it keeps the offset at which it was taken.
    Touch(top + Pixel(ivec2(8, 4)) - Pixel(ivec2(5, 5)));
    LetGo();
    EXPECT_EQ(At({8, 4}), &tomato);
}

TEST_F(CameraTest, WhatWasPressedIsTappedWhateverComesBefore)
{
    Place("Tomato", {5, 5});
    Touch(Pixel(ivec2(5, 5)));
    // The tree now covers the pixel, so a new search there finds it. The release must act on the
    // tomato, which was remembered at the press.
    const BaseItemScript& tree = Place("Tree", {5, 4});
    EXPECT_EQ(CameraManager::instance->ItemAt(Pixel(ivec2(5, 5))), &tree);
    LetGo();
    EXPECT_EQ(Count("Tomato"), 0) << "it went into the pantry";
}

TEST_F(CameraTest, ARegionIsFoundWhateverStandsThere)
{
    UnlockArea& area = SceneObject::Create("Area").Add<UnlockArea>();
    // The collider sits two levels below the area, so the search has to go up through the parents.
    // The tree in the same cell must not hide it.
    SceneObject& floor = SceneObject::Create("Floor", &SceneObject::Create("Looks", &area.Object()));
    floor.layer = "RegionLayer";
    floor.SetPosition(GridUtil::ToCenter({5, 5}));
    floor.Add<Collider>().size = {1, 0, 1};
    Place("Tree", {5, 5});
    EXPECT_EQ(CameraManager::instance->RegionAt(Pixel(ivec2(5, 5))), &area);
    EXPECT_EQ(CameraManager::instance->RegionAt(Pixel(ivec2(7, 5))), nullptr);
}

TEST_F(CameraTest, WhatAFingerLosesIsPutDown)
{
    BaseItemScript& twig = Place("Twig", {5, 5});
    Touch(Pixel(ivec2(5, 5)));
    Touch(Pixel(ivec2(8, 4)));
    // Taking the touch away in mid-drag puts the item down in the cell it has reached, without a
    // release.
    CameraManager::instance->SetTouchDisabled(true);
    EXPECT_EQ(At({8, 4}), &twig);
    EXPECT_FALSE(twig.IsBeingDragged());
}

TEST_F(CameraTest, TheGroundStaysUnderTheFingerAndTheViewInsideTheLevel)
{
    const glm::vec3 grip(7, 0, 3);
    const glm::vec2 from = Pixel(grip);
    Touch(from);
    Touch(from + glm::vec2(4, 0)); // from here on it is a pan
    // Five moves end at 100, 50, where the point that was gripped must still lie.
    for (int i = 1; i <= 5; ++i)
        Touch(from + glm::vec2(20, 10) * float(i));
    EXPECT_LT(glm::distance(*CameraManager::instance->GroundAt(from + glm::vec2(100, 50)), grip), 0.1f);

    // The finger goes on to 1075, far enough to push the view against the edge of the level.
    for (int i = 0; i < 40; ++i)
        Touch(from + glm::vec2(100 + 25 * i, 50));
    LetGo();
    const glm::vec3 released = Eye();
    Engine::Step(0.02f);
    Pass(2);
    EXPECT_GE(Middle().x, -0.01f);
    const glm::vec3 still = Eye();
    Pass(0.5f);
    EXPECT_EQ(Eye(), still);
    // Dragging to the right moves the eye to the left. It may not end further right than at the
    // release, so the limit holds during the drag and the view isn't pulled back afterwards.
    EXPECT_LE(still.x, released.x);
}

TEST_F(CameraTest, AFlickGlidesAsFarOnAnyScreenUntilTheNextTouchOrMove)
{
    CameraManager& camera = *CameraManager::instance;
    const glm::vec2 ground(300, 200), button = Screen::Size() / 2.f;
    Instantiate(Content::Template("Store/UI/OfferButton"), AppInterface::UIManager->screenSpaceItemUIParent);
    // The pace is in frames per second, so the same seconds take more frames at a higher pace.
    const auto run = [](float seconds, float pace, glm::vec2 pixel, bool isDown)
    {
        for (int frame = 0; float(frame) < seconds * pace; ++frame)
            Engine::Step(1 / pace, {.pointer = pixel, .isDown = isDown});
    };
    const auto flick = [&](float pace)
    {
        camera.MoveCameraToLocation({8, 0, 12});
        // The finger covers 900 pixels a second at any pace: at 60 it makes 12 frames of 15
        // pixels, 180 in all.
        const glm::vec2 way(0, 900 / pace);
        glm::vec2 finger = ground;
        for (int frame = 0; float(frame) < 0.2f * pace; ++frame)
            Engine::Step(1 / pace, {.pointer = finger += way, .isDown = true});
        // Taken before the frame that lifts the finger, so that the whole glide is measured.
        const glm::vec3 released = Eye();
        Engine::Step(1 / pace, {.pointer = finger});
        return released;
    };
    const auto glide = [&](float pace)
    {
        const glm::vec3 released = flick(pace);
        run(1.5f, pace, button, false); // over a button it goes on
        return glm::distance(Eye(), released);
    };
    const float usual = glide(60);
    EXPECT_GT(usual, 0.5f);
    for (const float pace : {30.f, 144.f, 240.f})
        EXPECT_NEAR(glide(pace), usual, 0.05f * usual) << pace;

    flick(60);
    // A short press stops the glide even on a button, and the glide doesn't resume after it.
    run(0.02f, 60, button, true);
    const glm::vec3 touched = Eye();
    run(0.5f, 60, ground, false);
    EXPECT_EQ(Eye(), touched);

    flick(60);
    // The move replaces the glide. If the two were added, the view would miss its target.
    camera.MoveCameraToLocation({5, 0, 5}, 0.1f);
    run(0.5f, 60, ground, false);
    EXPECT_LT(glm::distance(Middle(), {5, 0, 5}), 0.01f);
}

TEST_F(CameraTest, ZoomEndsExactlyAtItsLimits)
{
    const CameraManager& camera = *CameraManager::instance;
    // Fifty notches are more than the range holds, so the height must stop exactly at the limit:
    // the lowest for a turn forward, the highest for one back.
    for (const auto& [notches, height] : {std::pair(50.f, camera.minZoomY), std::pair(-50.f, camera.maxZoomY)})
    {
        InputState input;
        input.scroll = notches;
        Engine::Step(0.02f, input);
        Engine::Step(0.02f);
        EXPECT_FLOAT_EQ(Eye().y, height);
        EXPECT_FLOAT_EQ(Camera::Main()->orthographicSize, height / 2);
    }
}

TEST_F(CameraTest, TheLastMoveWinsAndEveryoneIsTold)
{
    CameraManager& camera = *CameraManager::instance;
    std::string told;
    camera.MoveCameraToLocation({3, 0, 3}, 0.5f, -1, false, false,
                                [&]
                                {
                                    told += "a";
                                    camera.MoveCameraToLocation({9, 0, 9}, 0.5f, -1, true, false, [&] { told += "b"; });
                                });
    EXPECT_TRUE(camera.IsLocked());
    // This move ends the first one, whose callback is told at once and starts a move of its own.
    // That one is overtaken as well and told, so "ab" is there before a frame has run, and the
    // last request decides where the view ends.
    camera.MoveCameraToLocation({5, 0, 5}, 0.3f, -1, true, false, [&] { told += "c"; });
    EXPECT_EQ(told, "ab");
    Pass(1);
    EXPECT_EQ(told, "abc");
    EXPECT_FALSE(camera.IsLocked());
    EXPECT_LT(glm::distance(Middle(), {5, 0, 5}), 0.05f);

    // A move that takes no time calls back at once. It was asked not to unlock at its end, so the
    // camera stays locked, unlike after the move before.
    camera.MoveCameraToLocation({6, 0, 6}, 0, -1, false, false, [&] { told += "d"; });
    EXPECT_EQ(told, "abcd");
    EXPECT_TRUE(camera.IsLocked());
}

TEST_F(CameraTest, ATapOnTheFogAsksForItsPrice)
{
    auto clouds = level->Object().FindAllBelow<TapToClear>(false);
    // The level needs at least one cloud with a price in energy, since the result is dereferenced.
    const auto paid =
        std::find_if(clouds.begin(), clouds.end(),
                     [](TapToClear* cloud) { return cloud->costToClear.costType == Purchasing::CostType::Energy; });
    Pass(1);
    const glm::vec2 fog = Pixel((*paid)->Object().Position());
    Touch(fog);
    LetGo();
    // The tap alone clears nothing; it opens the window whose yes button does.
    EXPECT_FALSE((*paid)->IsCleared());
    AppInterface::UIManager->GetMenuOfType<PaymentWindow>()->yesButton->Click();
    EXPECT_TRUE((*paid)->IsCleared());
}

TEST_F(CameraTest, ALevelIsSeenFromAsFarAsWhenThePlayerLeft)
{
    CameraManager::instance->MoveCameraToLocation({5, 0, 5}, 0, 22);
    Pass(0.1f);
    CameraManager::instance->SetTouchDisabled(true); // a scene looks closely, and the player leaves meanwhile
    // This distance of 12 is set while touch is disabled, so it must not replace the 22 that is
    // restored on the next entry.
    CameraManager::instance->MoveCameraToLocation({5, 0, 5}, 0, 12);
    Pass(0.1f);
    CameraManager::instance->SetTouchDisabled(false);
    level->NotifyExit();
    Enter(*SceneManifest::Instance().Find("Expedition1"));
    Pass(0.1f);
    EXPECT_NEAR(glm::distance(Eye(), Middle()), 22, 0.1f);
}
