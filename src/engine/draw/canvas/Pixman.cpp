/*
 * Makes pixman images that release themselves with their last owner; those of NewImage begin with
 * all bits zero.
 */
#include "engine/draw/canvas/Pixman.h"

PixmanImage NewImage(pixman_format_code_t format, glm::ivec2 size)
{
    return {pixman_image_create_bits(format, size.x, size.y, nullptr, 0), pixman_image_unref};
}

PixmanImage PlainImage(const Color& color)
{
    // Multiplies by the alpha, as pixman expects; part(1) thus gives the alpha itself.
    const auto part = [&](float light)
    { return std::uint16_t(std::lround(std::clamp(light * color.a, 0.f, 1.f) * 65535)); };
    const pixman_color_t multiplied{part(color.r), part(color.g), part(color.b), part(1)};
    return {pixman_image_create_solid_fill(&multiplied), pixman_image_unref};
}
