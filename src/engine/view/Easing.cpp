/*
 * Computes an eased value from a family's way in, which is mirrored for the way out and halved for
 * in-out. Linear and Spring stand apart from that scheme.
 */
#include "engine/view/Easing.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace
{
// Each family is told by the way in; the way out is the same backwards, and in-out is half of each.
enum class Family
{
    Sine,
    Quad,
    Cubic,
    Quart,
    Quint,
    Expo,
    Circ,
    Back,
    Elastic,
    Bounce
};

float BounceOut(float t)
{
    constexpr float strength = 7.5625f, width = 2.75f;
    if (t < 1 / width)
        return strength * t * t;
    const auto hop = [&](float middle, float height)
    {
        // Centres the parabola on this hop's low point and lifts it. Neighbouring hops meet at 1:
        // at t = 1 / 2.75 the first gives 1, and the second 0.25 + 0.75.
        t -= middle / width;
        return strength * t * t + height;
    };
    if (t < 2 / width)
        return hop(1.5f, 0.75f);
    if (t < 2.5f / width)
        return hop(2.25f, 0.9375f);
    return hop(2.625f, 0.984375f);
}

float Spring(float t)
{
    const float swing = std::sin(t * std::numbers::pi_v<float> * (0.2f + 2.5f * t * t * t)) * std::pow(1 - t, 2.2f);
    return (swing + t) * (1 + 1.2f * (1 - t));
}

float In(Family family, float t)
{
    constexpr float pi = 3.14159265f, overshoot = 1.70158f;
    switch (family)
    {
    case Family::Sine:
        return 1 - std::cos(t * pi / 2);
    case Family::Quad:
        return t * t;
    case Family::Cubic:
        return t * t * t;
    case Family::Quart:
        return t * t * t * t;
    case Family::Quint:
        return t * t * t * t * t;
    case Family::Expo:
        // The power is still about 0.001 at 0, so the start is set by hand.
        return t <= 0 ? 0 : std::exp2(10 * (t - 1));
    case Family::Circ:
        return 1 - std::sqrt(1 - t * t);
    case Family::Back:
        return t * t * ((overshoot + 1) * t - overshoot);
    case Family::Elastic:
        return t <= 0 || t >= 1 ? t : -std::exp2(10 * (t - 1)) * std::sin((t - 1.075f) * 2 * pi / 0.3f);
    case Family::Bounce:
        return 1 - BounceOut(1 - t);
    }
    return t;
}
}

float Ease(Easing easing, float part)
{
    const float t = std::clamp(part, 0.f, 1.f);
    if (easing == Easing::Linear)
        return t;
    if (easing == Easing::Spring)
        return Spring(t);
    // Relies on Easing listing In, Out and InOut for each family, in the order of Family.
    // InOutCubic is 9, so number is 8: family 2 and remainder 2.
    const int number = int(easing) - 1;
    const auto family = Family(number / 3);
    switch (number % 3)
    {
    case 0:
        return In(family, t);
    case 1:
        return 1 - In(family, 1 - t);
    default:
        // For Quad at 0.75 the second half gives 1 - 0.25 / 2 = 0.875.
        return t < 0.5f ? In(family, 2 * t) / 2 : 1 - In(family, 2 - 2 * t) / 2;
    }
}
