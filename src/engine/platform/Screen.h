/*
 * Holds one size for the whole program, 1280 by 720 until Resize stores another and then raises
 * Resized.
 */
#pragma once

#include "engine/core/Event.h"

#include <glm/vec2.hpp>

/// The window's drawing area in pixels.
class Screen
{
public:
    static glm::vec2 Size() { return size; }
    static void Resize(glm::vec2 pixels)
    {
        size = pixels;
        Resized.Raise();
    }

    static inline Event<> Resized;

private:
    static inline glm::vec2 size{1280, 720};
};
