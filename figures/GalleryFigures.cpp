#include "Figures.h"

#include "Gallery.h"
#include "app/DrivenGame.h"
#include "engine/draw/Artist.h"

#include <cstdio>

namespace
{
/// The longest frame from the opening of a window until it stands, with none of its pictures made before.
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

    return LongestFrame(game,
                        [&]
                        {
                            row.open(game);
                            game.Wait(0.5f);
                        });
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
