// Whether a finger gets what it sees.

#include "Gallery.h"
#include "app/DrivenGame.h"
#include "engine/content/Content.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/SpriteArt.h"
#include "engine/draw/canvas/Canvas.h"
#include "engine/platform/Screen.h"
#include "engine/ui/Pointer.h"
#include "engine/view/Camera.h"
#include "engine/view/Picture.h"
#include "engine/view/WorldPicture.h"
#include "hud/GameOverlayHudMenu.h"
#include "items/Board.h"
#include "items/model/ItemFactory.h"
#include "items/view/BaseItemRendererScript.h"
#include "progression/pets/PetInstance.h"
#include "ui/menus/UIManager.h"
#include "world/CameraManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

using glm::ivec2;

namespace
{
/// Two items, one behind the other, as they are drawn.
class Touch : public Board
{
protected:
    // The small screen is set before the renderer opens at the same size. The closing step of no
    // length lets the moved camera take effect without time passing for the items.
    Touch()
    {
        Instantiate(Content::Template("World/LevelCamera"));
        Screen::Resize(screen);
        Renderer::OpenWithoutWindow(screen);
        CameraManager::instance->MoveCameraToLocation({4, 1, 4}, 0, 6);
        Engine::Step(0);
    }
    // The size of the screen is shared by all tests in the program, so it is put back for those
    // that follow.
    ~Touch() override
    {
        Renderer::Close();
        Screen::Resize({1280, 720});
    }

    /// All that stands on a board, but for pets.
    static std::vector<const BaseItemScript*> Kinds()
    {
        std::vector<const BaseItemScript*> kinds;
        for (const auto& [id, kind] : ItemFactory::AllItemPrefabs())
            if (kind->FindBelow<Picture>() && !kind->FindBelow<PetInstance>())
                kinds.push_back(kind);
        return kinds;
    }
    // Width and height as drawn: the proportions of the sprite times the size of the picture. A
    // picture without a sprite of its own is measured by the icon of its kind.
    static glm::vec2 SizeOf(const BaseItemScript* kind)
    {
        const auto* picture = kind->FindBelow<Picture>();
        return SpriteArt::Proportions(picture->sprite ? picture->sprite : kind->Icon()) * picture->size;
    }

    /// Where one of them is seen and a tap takes something else.
    std::string WrongTaps(const BaseItemScript& kindBehind, const BaseItemScript& kindBefore)
    {
        BaseItemScript& behind = Stand(kindBehind, {4, 4});
        // Moved forward by its own depth, so that it stands directly before the other: a kind two
        // cells deep goes to {4, 2}.
        BaseItemScript& before = Stand(kindBefore, {4, 4 - kindBefore.gridSize.y});
        // A shadow would change pixels outside the picture of its item, and these would then count
        // as the item being seen.
        for (Picture* picture : Scene::FindAll<Picture>())
            picture->shadow = 0;
        // Comparing the full view with one that lacks an item tells which pixels that item
        // accounts for.
        const Pixels all = Look(), withoutBehind = LookWithout(behind), withoutBefore = LookWithout(before);
        std::string wrong;
        // Beginning and ending at the rim keeps every patch inside the picture: x runs up to 236
        // at most, and 236 + 3 = 239 is the last column. Steps of 7, the width of a patch, leave
        // no overlap.
        for (ivec2 pixel(rim); pixel.y < screen.y - rim; pixel.y += 7)
            for (pixel.x = rim; pixel.x < screen.x - rim; pixel.x += 7)
            {
                const int changes = Changes(all, withoutBefore, pixel);
                // The front item is seen where hiding it changes all 49 pixels of the patch. The
                // one behind is seen where hiding the front item changes none and hiding itself
                // changes all 49. Edges, gaps and bare ground match neither and are passed over,
                // as nobody could say what a finger means there.
                const BaseItemScript* seen = changes == patch                                              ? &before
                                             : changes == 0 && Changes(all, withoutBehind, pixel) == patch ? &behind
                                                                                                           : nullptr;
                if (seen && CameraManager::instance->ItemAt(glm::vec2(pixel) + 0.5f) != seen)
                    wrong += fmt::format("{} at {}, {}; ", seen->Name(), pixel.x, pixel.y);
            }
        // Destroyed at once, since no frame passes that would do it later, and the next pair must
        // not find these two in its pictures.
        DestroyNow(&behind.Object());
        DestroyNow(&before.Object());
        return wrong;
    }

private:
    /// Without a cell of its own, so that nothing makes room for anything.
    BaseItemScript& Stand(const BaseItemScript& kind, ivec2 cell) const
    {
        BaseItemScript& item = Instantiate(kind, level->ItemsContainer);
        item.Object().SetPosition(GridUtil::ToCenter(cell, item.gridSize));
        return item;
    }

    using Pixels = std::vector<std::uint32_t>;

    static constexpr ivec2 screen{240, 320};
    static constexpr int rim = 3; // closer to the edge of a picture a finger can't tell
    // The pixels of a square with the rim on each side: 7 * 7 = 49.
    static constexpr int patch = (2 * rim + 1) * (2 * rim + 1);

    static Pixels Look()
    {
        WorldPicture::Draw(); // no frame passes, so that nobody begins to work
        return Renderer::Get().Read({0, 0, screen.x, screen.y});
    }
    // Only the model is hidden and then shown again, so the item itself keeps its place and can
    // still be found by a tap afterwards.
    static Pixels LookWithout(const BaseItemScript& item)
    {
        SceneObject& model = *item.Renderer()->RenderQuadsContainer;
        model.SetActive(false);
        Pixels seen = Look();
        model.SetActive(true);
        return seen;
    }
    /// How many of the pixels around one are others.
    static int Changes(const Pixels& one, const Pixels& other, ivec2 pixel)
    {
        int changes = 0;
        for (int y = pixel.y - rim; y <= pixel.y + rim; ++y)
            for (int x = pixel.x - rim; x <= pixel.x + rim; ++x)
            {
                // The picture is stored from its top row down while pixel counts from the bottom,
                // as the camera does. So y = 0 lies in row 319 of 320.
                const auto index = std::size_t((screen.y - 1 - y) * screen.x + x);
                changes += one[index] != other[index];
            }
        return changes;
    }
};
}

TEST_F(Touch, ATapTakesTheItemWhosePictureIsSeenThere)
{
    const auto kinds = Kinds();
    const auto width = [](const BaseItemScript* kind) { return SizeOf(kind).x; };
    const auto height = [](const BaseItemScript* kind) { return SizeOf(kind).y; };
    // Trying every pair would take too long as kinds are added, so each kind meets just the
    // lowest, the highest and the widest, once before it and once behind it. The set keeps a kind
    // that is both highest and widest from being tried twice. There must be at least one kind, as
    // min and max need something to choose from.
    const std::set<const BaseItemScript*> others = {
        std::ranges::min(kinds, {}, height), std::ranges::max(kinds, {}, height), std::ranges::max(kinds, {}, width)};
    for (const BaseItemScript* other : others)
        for (const BaseItemScript* kind : kinds)
        {
            EXPECT_EQ(WrongTaps(*kind, *other), "") << kind->Name() << " behind " << other->Name();
            EXPECT_EQ(WrongTaps(*other, *kind), "") << other->Name() << " behind " << kind->Name();
        }
}

TEST(Hud, WhatIsPaintedOverTheTownTakesTheTap)
{
    DrivenGame game;
    Gallery::EnterTown(game);
    // Parts of the HUD that are hidden at this moment are shown too, so that they are tested as
    // well.
    for (const UiRect* rect : Scene::FindFirst<GameOverlayHudMenu>()->Object().FindAllBelow<UiRect>())
        if (rect->Name() != "Gimme") // the developers'
            rect->Object().SetActive(true);
    AppInterface::UIManager->screenSpaceItemUIParent->SetActive(false); // signs belong to what they stand on
    game.Wait(0.6f);

    constexpr ivec2 screen{1280, 720};
    const auto look = [&] { return Renderer::Get().Read({0, 0, screen.x, screen.y}); };
    std::vector<std::uint32_t> town;
    // What the screen holds at the moment when the world has been drawn is kept in town, and whole
    // is read when the frame is complete. The difference between them is the interface.
    const Subscription listening = WorldPicture::Drawn.Add([&] { town = look(); });
    // One frame has to pass here, or town would still be empty when isPainted reads from it.
    game.Wait(0.01f);
    const std::vector<std::uint32_t> whole = look();
    const auto isPainted = [&](ivec2 pixel)
    {
        constexpr int clearDifference = 60; // more than a shadow's
        const auto at = std::size_t(pixel.y * screen.x + pixel.x);
        // The three colour bytes are compared one by one, and one of them is enough. A change from
        // 200 to 130 is 70 and counts as painted; one from 200 to 150 is taken for a shadow.
        return std::ranges::any_of(
            std::array{0, 8, 16}, [&](int shift)
            { return std::abs(int(town[at] >> shift & 255) - int(whole[at] >> shift & 255)) > clearDifference; });
    };
    int painted = 0;
    std::string open;
    for (ivec2 pixel(4); pixel.y < screen.y - 4; pixel.y += 4)
        for (pixel.x = 4; pixel.x < screen.x - 4; pixel.x += 4)
        {
            // The pixel and four others two steps away must all be painted, which leaves out edges
            // and thin lines. The loops stay 4 away from the border, so none of these falls
            // outside the screen.
            constexpr ivec2 around[] = {{0, 0}, {2, 0}, {-2, 0}, {0, 2}, {0, -2}};
            if (!std::ranges::all_of(around, [&](ivec2 way) { return isPainted(pixel + way); }))
                continue;
            ++painted;
            // Rows of the picture count from the top and the pointer from the bottom, so row 100
            // is asked for as 620.
            if (!Pointer::IsOverInterface({pixel.x, screen.y - pixel.y}))
                open += fmt::format("({}, {}) ", pixel.x, pixel.y);
        }
    // Without this the test would pass on an interface that wasn't drawn at all, because nothing
    // would be found open.
    EXPECT_GT(painted, 1000);
    EXPECT_EQ(open, "");
}
