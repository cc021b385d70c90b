/*
 * Shared ownership for pixman's images, so that strokes can outlive the prints they show.
 */
#pragma once

#include "engine/core/Color.h"

#include <glm/vec2.hpp>
#include <memory>
#include <pixman.h>

using PixmanImage = std::shared_ptr<pixman_image_t>;

PixmanImage NewImage(pixman_format_code_t format, glm::ivec2 size);
/// An endless one.
PixmanImage PlainImage(const Color& color);
