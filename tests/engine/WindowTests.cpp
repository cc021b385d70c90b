#include "engine/platform/Window.h"

#include <gtest/gtest.h>

TEST(DesktopWindow, TakesTwoThirdsOfADisplayOrItsLastSizeAndIsNeverCramped)
{
    const struct
    {
        glm::ivec2 display, last, window;
    } cases[] = {{{3840, 2160}, {}, {2560, 1440}},         {{1920, 1080}, {}, {1280, 720}},
                 {{1366, 768}, {}, {1280, 720}},           {{1024, 600}, {}, {1024, 600}},
                 {{1920, 1080}, {900, 1000}, {900, 1000}}, {{1366, 768}, {2560, 700}, {1366, 700}},
                 {{1920, 1080}, {3, -1}, {1280, 720}}};
    for (const auto& [display, last, window] : cases)
        EXPECT_EQ(Window::SizeOn(display, last), window) << display.x << " x " << display.y;
}
