#pragma once

#include "engine/core/Event.h"

struct Lens;

/// Draws the world as the main camera sees it.
class WorldPicture
{
public:
    /// The world is there, and the interface not yet.
    static inline Event<> Drawn;

    static void Draw();

private:
    struct Seen;

    static void DrawPictures(const Lens& lens);
    static void DrawShadow(const Seen& seen);
    static void DrawPicture(const Seen& seen);
    static void DrawPart(const Seen& seen);
    static void DrawEffects(const Lens& lens);
    static void DrawLabels(const Lens& lens);
};
