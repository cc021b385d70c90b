/*
 * Plays through drags, zooms, a window and a new size, and compares each frame as it was painted
 * with the same frame painted afresh.
 */
#include "Gallery.h"
#include "app/DrivenGame.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/canvas/Canvas.h"

TEST(Canvas, PaintsOnlyWhatHasChangedAndNoPixelTellsIt)
{
    DrivenGame game;
    Gallery::EnterTown(game);
    const auto look = []
    {
        const glm::ivec2 size = Renderer::Size();
        return Renderer::Get().Read({0, 0, size.x, size.y});
    };
    int frames = 0, wrong = 0;
    game.afterFrame = [&]
    {
        const auto seen = look();
        // Comes after the first look: what was painted bit by bit must be read before everything
        // is painted again.
        Renderer::Get().ForgetScreen();
        ++frames;
        wrong += seen != look();
    };
    game.Play("wait 0.5\ndrag 640 400 500 300\nscroll 2\nwait 0.3\nscroll -3\nwait 0.3\ntap Collection\nwait 0.5\n"
              "size 1000 650\nwait 0.2");
    EXPECT_EQ(wrong, 0) << "of " << frames;
}
