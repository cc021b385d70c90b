#include "engine/platform/Window.h"

#include <gtest/gtest.h>

TEST(DesktopWindow, TakesTwoThirdsOfADisplayAndIsNeverCramped)
{
    const std::pair<glm::ivec2, glm::ivec2> cases[] = {{{3840, 2160}, {2560, 1440}},
                                                       {{1920, 1080}, {1280, 720}},
                                                       {{1366, 768}, {1280, 720}},
                                                       {{1024, 600}, {1024, 600}}};
    for (const auto& [display, window] : cases)
        EXPECT_EQ(Window::FirstSize(display), window) << display.x << " x " << display.y;
}
