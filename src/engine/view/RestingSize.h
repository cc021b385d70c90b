#pragma once

#include "engine/core/PerGame.h"

#include <algorithm>
#include <cmath>
#include <utility>

/// The size at which a picture is made, in pixels. While something grows or the view zooms, the ready picture is
/// scaled; once that has come to rest, the picture is made anew at the very size, since only plain copies are fast and
/// crisp. What pulses without end is made anew for each zoom. Pictures that come to rest together take turns.
class RestingSize
{
public:
    /// `normal` is the size without what bounces and pulses, `now` the one to be seen.
    int For(float normal, float now)
    {
        const bool hasSettled = _seen.RestsAt(now, _turn), hasZoomed = _normal.RestsAt(normal, _turn);
        if (_made == 0 || (hasZoomed && _normal.size != _madeFor))
            _made = _madeFor = _normal.size;
        if (hasSettled && now > normal / 4)
            _made = _seen.size;
        return _made;
    }

private:
    static constexpr int framesAtRest = 6, turns = 20;
    static inline PerGame<int> count;

    struct Followed
    {
        int size = 0, frames = 0;

        bool RestsAt(float now, int turn)
        {
            const int before = std::exchange(size, std::max(1, int(std::lround(now))));
            frames = size == before ? frames + 1 : 0;
            return frames > framesAtRest + turn;
        }
    };
    Followed _seen, _normal;
    int _made = 0, _madeFor = 0;
    int _turn = (*count)++ % turns;
};
