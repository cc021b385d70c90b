/*
 * Looks at what the player sees in a running town: fog, flashes, camera shake, labels, window room
 * and the shapes of the ground. Scripted taps and waits drive the game, and the tests then count
 * pictures, labels or effects in the scene or read the scale and position of objects. The waits
 * are part of each check, since they sample an animation at its start, midway and after its end.
 */
#include "Gallery.h"
#include "app/DrivenGame.h"
#include "engine/scene/SceneSearch.h"
#include "engine/ui/UiRect.h"
#include "engine/view/Effect.h"
#include "engine/view/Ground.h"
#include "engine/view/GroundKin.h"
#include "engine/view/GroundStyles.h"
#include "engine/view/Picture.h"
#include "frame/AppInterface.h"
#include "hud/HudWindows.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/view/BaseItemRendererScript.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/ScrollingLabelPanel.h"
#include "world/CameraManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/land/CloudFlash.h"
#include "world/land/CloudLook.h"
#include "world/land/TapToClear.h"

#include <gtest/gtest.h>

namespace
{
class TownLook : public testing::Test
{
protected:
    // The game is a member and is therefore complete before this body uses it.
    TownLook() { Gallery::EnterTown(game); }

    static std::ptrdiff_t CountPictures(const std::string& sprite)
    {
        return std::ranges::count(Scene::FindAll<Picture>(), sprite, [](Picture* p) { return p->sprite.name; });
    }
    static std::size_t CountLabels() { return Scene::FindAll<ScrollingLabelPanel>().size(); }

    DrivenGame game;
};
}

TEST_F(TownLook, ACloudShowsWhatItHidesAndLingersOverLandThatIsOpenAlready)
{
    const GroundManager& ground = *GameLevel::Current->Ground;
    const auto clouds = Scene::FindAll<TapToClear>();
    TapToClear& cloud = **std::ranges::find(clouds, "Market corner", &TapToClear::displayName);
    const glm::ivec2 stall(29, 23);
    EXPECT_EQ(cloud.Find<CloudLook>()->silhouettes->CellStyle(stall), "BrokenStallInFog");
    int items = 0;
    // The cells are counted before the cloud goes, because one puff is expected for each of them.
    const int cells = cloud.CountSpacesInside(items);

    cloud.DestroySelf();
    const SceneObject& model = *ground.GetItemInPosition(stall)->Renderer()->RenderQuadsContainer;
    // The land is free at once; the puffs are only show and still lie over it. The model starts
    // flat, with a height of 0, and has grown to 1 when the last puff is gone.
    EXPECT_FALSE(ground.IsAreaCovered(stall));
    EXPECT_EQ(CountPictures("FogPuff"), cells);
    EXPECT_EQ(model.LocalScale().y, 0);
    game.Wait(0.55f);
    EXPECT_GT(CountPictures("FogPuff"), 0);
    EXPECT_LT(CountPictures("FogPuff"), cells) << "it goes in a wave";
    game.Wait(0.7f);
    EXPECT_EQ(CountPictures("FogPuff"), 0);
    EXPECT_EQ(model.LocalScale().y, 1);
}

TEST_F(TownLook, FogThatCanBeClearedFlashesWhileSomebodySpeaksOfIt)
{
    const auto lights = []
    {
        // The first sprite is read without a check, so each effect in the scene needs at least
        // one.
        return std::ranges::count_if(Scene::FindAll<Effect>(),
                                     [](const Effect* effect) { return effect->sprites[0].name == "FogLight"; });
    };
    CloudFlash flash;
    flash.Activate();
    game.Wait(0.1f);
    EXPECT_GT(lights(), 0);
    flash.Deactivate();
    game.Wait(0.1f);
    EXPECT_EQ(lights(), 0);
}

TEST_F(TownLook, ABoulderShakesTheGroundAndTheViewComesToRestWhereItWas)
{
    BaseItemScript& boulder = *GameLevel::Current->Ground->AddItem(
        ItemFactory::GetPrefabBaseItemByName("Boulder")->uniqueId, glm::ivec2(22, 18));
    SceneObject& view = CameraManager::instance->movableCamera->Object();
    // The resting position is taken after the boulder was added and before it breaks, so only the
    // shaking can change it.
    const glm::vec3 atRest = view.Position();
    boulder.DestroySelf(true, true);
    game.Wait(0.1f);
    EXPECT_GT(glm::distance(view.Position(), atRest), 0);
    EXPECT_LT(glm::distance(view.Position(), atRest), 0.2f);
    game.Wait(0.5f);
    // The comparison is exact: the shake must restore the position and not leave a remainder that
    // would add up over many boulders.
    EXPECT_EQ(view.Position(), atRest);

    CameraManager::instance->ShakeCamera(0.1f, 0.3f);
    game.Wait(0.1f);
    // The camera is moved in the middle of a shake. When the shake ends, the view must stay at its
    // new place and not jump back to where the shaking began.
    CameraManager::instance->MoveCameraToLocation({30, 0, 20});
    const glm::vec3 moved = view.Position();
    game.Wait(0.5f);
    EXPECT_EQ(view.Position(), moved) << "a lesson may have taken it elsewhere";
}

TEST_F(TownLook, NoLabelLiesOnAWindow)
{
    game.Play("tap TomatoSprout\nwait 0.4");
    ASSERT_EQ(CountLabels(), 1);
    game.Play("tap Remove\nwait 0.1");
    // The label was there a moment ago, so the tap on the button must have removed it.
    EXPECT_EQ(CountLabels(), 0) << "the hint gives way to the question";

    Gallery::CloseWindows(game);
    ShowCelebrationMenu("Level Up!", {}, 2, 30, 0, 50, 0);
    game.Wait(2.5f);
    EXPECT_EQ(CountLabels(), 0) << "the cards say it";
}

TEST_F(TownLook, ThePromisedRoomFitsEveryWindow)
{
    for (const char* size : {"540 960", "960 1050", "2560 720"})
    {
        game.Play(fmt::format("size {}", size));
        const glm::vec2 room = AppInterface::UIManager->Object().Rect()->Size();
        // The units are those of the interface, not pixels: even a window 540 wide must offer more
        // than 1099. The limits lie just below 1100 and 700 to leave room for rounding.
        EXPECT_TRUE(room.x > 1099 && room.y > 699) << size;
    }
}

TEST_F(TownLook, AShapeOfTheGroundAsksForItsNeighbours)
{
    Ground& ground = SceneObject::Create("Field").Add<Ground>();
    // The field is soil for y = 0 and 1 with a row of grass at y = 2, and nothing lies outside it.
    for (const glm::ivec2 cell : CellRect{{0, 0}, {3, 3}})
        ground.SetCell(cell, cell.y == 2 ? "Grass" : "Soil");
    GroundShape rim, northernRim;
    rim.atEdge = true;
    northernRim.among = {"Soil"};
    // The northern rim wants soil whose neighbour above differs and whose neighbour to the right
    // is of its own kind.
    northernRim.apart = {{0, 1}};
    northernRim.beside = {{1, 0}};

    EXPECT_FALSE(GroundKin(ground, {1, 1}).Allows(rim));
    EXPECT_TRUE(GroundKin(ground, {1, 0}).Allows(rim));
    // Above (1, 1) is grass and to its right soil, so the shape fits. Above (1, 0) is soil again,
    // and to the right of (2, 1) the field ends, so each of these fails one condition.
    EXPECT_TRUE(GroundKin(ground, {1, 1}).Allows(northernRim));
    EXPECT_FALSE(GroundKin(ground, {1, 0}).Allows(northernRim));
    EXPECT_FALSE(GroundKin(ground, {2, 1}).Allows(northernRim));
}
