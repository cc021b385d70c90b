#pragma once

#include "engine/core/PerGame.h"

#include <algorithm>
#include <cmath>

/// The size at which a picture is made, in pixels. While something grows or the view zooms, the ready picture is
/// scaled; once that has come to rest, the picture is made anew at the very size, since only plain copies are fast and
/// crisp. Pictures that come to rest together take turns.
class RestingSize
{
public:
    /// `normal` is the size without what bounces and pulses, `now` the one to be seen.
    int For(float normal, float now)
    {
        const int wanted = int(std::lround(now));
        if (wanted != _wanted)
            _frames = 0;
        _wanted = wanted;
        if (_made == 0)
            _made = std::max(1, int(std::lround(normal)));
        else if (_made != wanted && now > normal / 4 && ++_frames > framesAtRest + _turn)
            _made = wanted;
        return _made;
    }

private:
    static constexpr int framesAtRest = 6, turns = 20;
    static inline PerGame<int> count;

    int _made = 0, _wanted = 0, _frames = 0;
    int _turn = (*count)++ % turns;
};
