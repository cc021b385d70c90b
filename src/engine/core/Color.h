/*
 * An RGBA color, opaque white unless set, whose product works channel by channel, alpha included.
 */
#pragma once

struct Color
{
    float r = 1, g = 1, b = 1, a = 1;

    bool operator==(const Color&) const = default;
    Color operator*(const Color& other) const { return {r * other.r, g * other.g, b * other.b, a * other.a}; }
    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
};
