/*
 * Checks the size a desktop window takes and how SDL events become the game's input. The input
 * tests choose SDL's dummy video driver, open a window, push events into SDL's queue and let
 * Window::ReadInput turn them into an InputState. The driver is read from the environment when
 * SDL's video starts, so it is set before Window::Open and unset after the window is closed.
 */
#include "engine/platform/Window.h"

#include "engine/platform/Screen.h"

#include <SDL.h>
#include <gmock/gmock.h>

TEST(DesktopWindow, TakesTwoThirdsOfADisplayOrItsLastSizeAndIsNeverCramped)
{
    const struct
    {
        glm::ivec2 display, last, window;
    } cases[] = {{{3840, 2160}, {}, {2560, 1440}},         {{1920, 1080}, {}, {1280, 720}},
                 {{1366, 768}, {}, {1280, 720}},           {{1024, 600}, {}, {1024, 600}},
                 {{1920, 1080}, {900, 1000}, {900, 1000}}, {{1366, 768}, {2560, 700}, {1366, 700}},
                 {{1920, 1080}, {3, -1}, {1280, 720}}};
    // Two thirds of 1920 x 1080 are 1280 x 720. For 1366 x 768 they would be about 911 x 512, so
    // 1280 x 720 is taken instead, and a display smaller than that is filled. A last size is cut
    // to the display, as 2560 to 1366, and one that makes no sense, as 3 x -1, is ignored.
    for (const auto& [display, last, window] : cases)
        EXPECT_EQ(Window::SizeOn(display, last), window) << display.x << " x " << display.y;
}

TEST(DesktopWindow, IsRefusedWhereNobodySeesIt)
{
    setenv("SDL_VIDEODRIVER", "offscreen", true);
    EXPECT_THROW(Window::Open("Unseen"), std::runtime_error);
    // Open has thrown, so there is no window to close. Ending the video part here lets the next
    // test start it with another driver.
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    unsetenv("SDL_VIDEODRIVER");
}

TEST(DesktopWindow, HearsKeysAndFingers)
{
    setenv("SDL_VIDEODRIVER", "dummy", true);
    Window::Open("Hands");
    const auto tellFinger = [](SDL_EventType type, int id, float x, float y)
    {
        SDL_Event event{};
        event.tfinger = {.type = type, .timestamp = 0, .touchId = 1, .fingerId = id, .x = x, .y = y};
        SDL_PushEvent(&event);
    };
    tellFinger(SDL_FINGERDOWN, 7, 0.5f, 0.25f);
    tellFinger(SDL_FINGERDOWN, 3, 0, 1);
    tellFinger(SDL_FINGERMOTION, 7, 0.75f, 0.25f);
    for (const SDL_Keycode code : {SDLK_ESCAPE, SDLK_KP_ENTER, SDLK_q})
    {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym.sym = code;
        SDL_PushEvent(&event);
    }
    const InputState input = Window::ReadInput();
    EXPECT_THAT(input.keys, testing::ElementsAre(Key::Back, Key::Enter));
    ASSERT_EQ(input.touches.size(), 2u);
    // Finger 3 comes first although finger 7 went down earlier. SDL counts y from the top, so its
    // 1 becomes 0 here and the 0.25 of finger 7 becomes 0.75.
    EXPECT_EQ(input.touches[0].position, glm::vec2(0));
    EXPECT_EQ(input.touches[1].position, glm::vec2(0.75f) * Screen::Size()) << "it counts from below";

    tellFinger(SDL_FINGERUP, 3, 0, 1);
    // Keys are told in one reading, while a touch stays until its finger is lifted.
    const InputState later = Window::ReadInput();
    EXPECT_EQ(later.touches.size(), 1u);
    EXPECT_TRUE(later.keys.empty());
    Window::Close();
    unsetenv("SDL_VIDEODRIVER");
}

TEST(DesktopWindow, TakesATremblingClickForAClickAndAPullForADrag)
{
    setenv("SDL_VIDEODRIVER", "dummy", true);
    Window::Open("Trembling");
    const auto tell = [](SDL_EventType type, int x, int y)
    {
        Window::ReadInput(); // SDL ends a round of events by itself, which would hold up the next one
        SDL_Event event{};
        event.type = type;
        // SDL_Event is a union, so the coordinates have to go into the member that belongs to the
        // type.
        if (type == SDL_MOUSEMOTION)
            event.motion.x = x, event.motion.y = y;
        else
            event.button.button = SDL_BUTTON_LEFT, event.button.x = x, event.button.y = y;
        SDL_PushEvent(&event);
        return Window::ReadInput();
    };
    const InputState pressed = tell(SDL_MOUSEBUTTONDOWN, 300, 200);
    // The mouse is 8 and 5 pixels off, about 9.4 in all, which still counts as trembling: the
    // pointer stays where it was pressed, and so does the release.
    EXPECT_EQ(tell(SDL_MOUSEMOTION, 308, 195).pointer, pressed.pointer);
    const InputState released = tell(SDL_MOUSEBUTTONUP, 309, 194);
    EXPECT_FALSE(released.isDown);
    EXPECT_EQ(released.pointer, pressed.pointer);
    const glm::vec2 near = tell(SDL_MOUSEMOTION, 304, 200).pointer;
    EXPECT_GT(near.x, pressed.pointer.x) << "nothing is pressed any more";

    tell(SDL_MOUSEBUTTONDOWN, 300, 200);
    // 40 pixels are enough for a drag. From then on the pointer follows, even back to 4 pixels
    // from the start, where a fresh press would have held it still.
    EXPECT_GT(tell(SDL_MOUSEMOTION, 340, 200).pointer.x, near.x);
    EXPECT_EQ(tell(SDL_MOUSEMOTION, 304, 200).pointer, near) << "it is a drag until it ends, also near where it began";
    tell(SDL_MOUSEBUTTONUP, 304, 200);
    Window::Close();
    unsetenv("SDL_VIDEODRIVER");
}
