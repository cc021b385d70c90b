/*
 * Checks that the town looks the same whether OpenGL draws it into a window or it is drawn without
 * one. The fixture provides a private display for SDL; for each case the game is brought into a
 * state, looked at through a window and then again without it. Both looks use the one global
 * Renderer, which is closed and opened anew in between while the game stays as it is.
 */
#include "Gallery.h"
#include "app/DrivenGame.h"
#include "app/PrivateScreen.h"
#include "engine/content/TemplateReader.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/canvas/CardCanvas.h"
#include "engine/ui/UiPicture.h"
#include "engine/view/WorldPicture.h"
#include "store/StoreWindows.h"

#include <SDL.h>

namespace
{
/// What nearly every player has: a window whose pictures a graphics card draws. The one here is pretended.
class WithCard : public testing::Test
{
protected:
    WithCard()
    {
        // SDL reads both variables when its video part starts, so they have to be set before that.
        setenv("DISPLAY", screen.Display().c_str(), true);
        setenv("SDL_VIDEODRIVER", "x11", true);
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
            throw std::runtime_error(SDL_GetError());
        CardCanvas::takesPretendedCards = true;
    }
    ~WithCard() override
    {
        CardCanvas::takesPretendedCards = false;
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        unsetenv("SDL_VIDEODRIVER");
        unsetenv("DISPLAY");
    }

    using Pixels = std::vector<std::uint32_t>;

    /// The game as it stands, once all its pictures are there.
    static Pixels Look()
    {
        constexpr int framesUntilAllIsDrawn = 40;
        for (int i = 0; i < framesUntilAllIsDrawn; ++i)
        {
            Renderer::Get().ForgetScreen();
            Painter::Begin();
            WorldPicture::Draw();
            UiPicture::Draw();
            // The last frame isn't presented, because OpenGL doesn't promise what the drawing
            // buffer holds after a swap, and Look still has to read it.
            if (i + 1 < framesUntilAllIsDrawn)
                Renderer::Present();
        }
        const glm::ivec2 size = Renderer::Size();
        return Renderer::Get().Read({0, 0, size.x, size.y});
    }

    static Pixels LookWithCard(glm::ivec2 size)
    {
        SDL_Window* window = SDL_CreateWindow("Card", 0, 0, size.x, size.y, 0);
        Renderer::Open(window);
        // If another renderer had been chosen, the comparison could succeed without the card
        // having drawn anything.
        EXPECT_EQ(Renderer::Name(), "opengl");
        const Pixels seen = Look();
        // The renderer draws into the window, so it has to go first.
        Renderer::Close();
        SDL_DestroyWindow(window);
        return seen;
    }

    /// The share of pixels that nobody would take for the same colour.
    static float Difference(const Pixels& a, const Pixels& b)
    {
        constexpr int noticed = 24;
        EXPECT_EQ(a.size(), b.size());
        int different = 0;
        // A failed EXPECT doesn't stop the function, so the shorter length keeps the loop within
        // both pictures.
        for (std::size_t i = 0; i < std::min(a.size(), b.size()); ++i)
            for (const int shift : {0, 8, 16})
                if (std::abs(int(a[i] >> shift & 255) - int(b[i] >> shift & 255)) > noticed)
                {
                    ++different;
                    break;
                }
        return float(different) / float(a.size());
    }

    // As a member it is there before the constructor's body runs and goes after the destructor's,
    // so the display outlasts SDL's use of it.
    PrivateScreen screen;
};
}

TEST_F(WithCard, TheTownLooksAsItDoesWithout)
{
    DrivenGame game;
    Gallery::EnterTown(game);
    constexpr const char* shroud = R"({
      "position": [22, 0, 20], "components": [{ "MultiplyShroudLayer": { "mask": "@./Mask", "intensity": 0.5 } }],
      "children": { "Mask": { "active": false, "components": [{ "Picture": { "sprite": "Coin", "size": 6, "tint": "#000000" } }] } } })";
    // The cases share one game and build on each other: the third presses escape on the window
    // that the second opened, and the last is seen in the size that the fourth has set.
    const struct
    {
        const char* name;
        std::function<void()> change;
        const char* play;
    } cases[] = {{"a view that glides over town and fog", [] {}, "drag 640 400 300 250\nscroll 2"},
                 {"a window with rays", [] { ShowSpeedBoostWindow(); }, "wait 1"},
                 {"land in the shade",
                  [&] { Instantiate(TemplateReader::Read("Tests/Shroud", "Shroud", Json::parse(shroud))); },
                  "key escape\nwait 0.5"},
                 {"another size", [] {}, "size 1000 650\nwait 0.5"},
                 {"a list that goes on behind its frame", [] { ShowShopWindow(); }, "wait 1\ntap GoodsTab\nwait 1"}};
    for (const auto& [name, change, play] : cases)
    {
        SCOPED_TRACE(name);
        change();
        game.Play(play);
        // Asked after the play, which may have changed it. Both looks need the same size to be
        // compared pixel by pixel.
        const glm::ivec2 size = Renderer::Size();
        const Pixels withCard = LookWithCard(size);
        // LookWithCard leaves no renderer open. This one serves the second look and also the play
        // of the next case.
        Renderer::OpenWithoutWindow(size);
        // At 1000 by 650 that is fewer than 3250 of 650000 pixels.
        EXPECT_LT(Difference(Look(), withCard), 0.005f);
    }
}
