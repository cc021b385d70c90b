#include "Figures.h"

#include "Gallery.h"
#include "app/DrivenGame.h"
#include "engine/draw/Artist.h"

#include <cstdio>
#include <ctime>

namespace
{
/// The longest frame from the opening of a window until it stands, with none of its pictures made before. It is
/// processor time, since a first time can't be tried again until nothing else disturbs it.
double FirstOpening(const Gallery::Row& row)
{
    Artist::Tidy(true);
    DrivenGame game(Launch{.isForDevelopers = row.isForDevelopers});
    Gallery::EnterTown(game);
    if (row.prepare)
        row.prepare(game);
    game.Wait(1);
    game.afterFrame = [] {};
    game.Wait(0.5f); // as for a player, the land around the view has been drawn

    std::clock_t last = std::clock(), longest = 0;
    game.afterFrame = [&]
    {
        const std::clock_t now = std::clock();
        longest = std::max(longest, now - std::exchange(last, now));
    };
    row.open(game);
    game.Wait(0.5f);
    game.afterFrame = nullptr;
    return double(longest) / CLOCKS_PER_SEC;
}

/// FENWOBLE_EACH=1 prints every window's time.
const Figure slowestWindow("slowest_window_ms",
                           []
                           {
                               double slowest = 0;
                               for (const Gallery::Row& row : Gallery::Rows())
                               {
                                   const double seconds = FirstOpening(row);
                                   if (std::getenv("FENWOBLE_EACH"))
                                       std::fprintf(stderr, "  %s %.1f ms\n", row.name.c_str(), seconds * 1000);
                                   slowest = std::max(slowest, seconds);
                               }
                               return slowest;
                           });
}
