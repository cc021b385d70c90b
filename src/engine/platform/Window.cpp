/*
 * Keeps one SDL window and turns its events into the engine's input state. Open starts SDL's
 * video, then the window, then the renderer; Close stores the window's size and takes them down in
 * reverse. ReadInput takes events from SDL's queue: mouse, fingers, keys and text gather in the
 * shared input, while pause, focus, quit and low memory go straight to the engine. Positions leave
 * here in pixels, counted from the bottom left.
 */
#include "engine/platform/Window.h"

#include "engine/Engine.h"
#include "engine/core/Preferences.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/SpriteArt.h"
#include "engine/draw/canvas/Canvas.h"
#include "engine/platform/Screen.h"
#include "engine/platform/SteadyHand.h"

#include <SDL.h>
#include <atomic>
#include <cairo.h>

namespace
{
constexpr glm::ivec2 smallest{640, 360};
constexpr const char *widthKey = "WindowWidth", *heightKey = "WindowHeight", *maximizedKey = "IsWindowMaximized";

SDL_Window* window = nullptr;
InputState input; // as it stands; keys, text and the wheel begin anew with each frame
SteadyHand hand;
// Atomic, since other threads set it through ComeForward while ReadInput takes it back.
std::atomic<bool> shallComeForward = false;

/// The window's points can be fewer than its pixels.
void MeasureScreen()
{
    const glm::ivec2 pixels = Renderer::Size();
    // An event that changes no size stops here, so Resized is raised for real changes only.
    if (glm::vec2(pixels) != Screen::Size())
        Screen::Resize(pixels);
}

// SDL counts y from the top, the engine from the bottom. In a window 720 points high with 1440
// pixels, y = 0 becomes 719 points and then 1438 pixels.
glm::vec2 ToPixels(int x, int y)
{
    glm::ivec2 points{1};
    SDL_GetWindowSize(window, &points.x, &points.y);
    return glm::vec2(x, points.y - 1 - y) * Screen::Size() / glm::vec2(points);
}

/// A maximised window keeps the size that it has otherwise.
void RememberSize()
{
    const bool isMaximized = SDL_GetWindowFlags(window) & SDL_WINDOW_MAXIMIZED;
    Preferences::Set(maximizedKey, int(isMaximized));
    if (isMaximized)
        return;
    glm::ivec2 size{0};
    SDL_GetWindowSize(window, &size.x, &size.y);
    Preferences::Set(widthKey, size.x);
    Preferences::Set(heightKey, size.y);
}

void ShowIcon()
{
    constexpr int size = 64;
    SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormat(0, size, size, 32, SDL_PIXELFORMAT_ARGB8888);
    // Cairo draws straight into the memory of the SDL surface, with its row length, so the icon
    // must outlive this surface.
    cairo_surface_t* surface = cairo_image_surface_create_for_data(static_cast<unsigned char*>(icon->pixels),
                                                                   CAIRO_FORMAT_ARGB32, size, size, icon->pitch);
    cairo_t* cairo = cairo_create(surface);
    SpriteArt::Draw(cairo, {"🍲"}, {0, 4}, {size, size - 8});
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
    SDL_SetWindowIcon(window, icon);
    // SDL made its own copy for the window, so this one can go.
    SDL_FreeSurface(icon);
}

// Only keys that act by themselves are told here; written characters arrive as SDL_TEXTINPUT.
std::optional<Key> KeyOf(SDL_Keycode code)
{
    switch (code)
    {
    case SDLK_ESCAPE:
        return Key::Back;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
        return Key::Enter;
    case SDLK_TAB:
        return Key::Tab;
    case SDLK_BACKSPACE:
        return Key::Backspace;
    case SDLK_DELETE:
        return Key::Delete;
    case SDLK_LEFT:
        return Key::Left;
    case SDLK_RIGHT:
        return Key::Right;
    case SDLK_HOME:
        return Key::Home;
    case SDLK_END:
        return Key::End;
    case SDLK_F1:
        return Key::DeveloperMenu;
    default:
        return std::nullopt;
    }
}

void HearWindow(const SDL_WindowEvent& event)
{
    switch (event.event)
    {
    case SDL_WINDOWEVENT_EXPOSED:
    case SDL_WINDOWEVENT_SIZE_CHANGED:
        Renderer::Get().ForgetScreen();
        return MeasureScreen();
    case SDL_WINDOWEVENT_MINIMIZED:
        return Engine::SetPaused(true);
    case SDL_WINDOWEVENT_RESTORED:
        return Engine::SetPaused(false);
    case SDL_WINDOWEVENT_FOCUS_GAINED:
        return Engine::SetFocused(true);
    case SDL_WINDOWEVENT_FOCUS_LOST:
        return Engine::SetFocused(false);
    default:
        break;
    }
}

void HearFinger(const SDL_TouchFingerEvent& event)
{
    // The finger's old entry goes first: a move then puts in a new one, and a lift leaves none.
    std::erase_if(input.touches, [&](const auto& touch) { return touch.id == event.fingerId; });
    if (event.type != SDL_FINGERUP)
        input.touches.push_back({event.fingerId, glm::vec2(event.x, 1 - event.y) * Screen::Size()});
    // A moved finger was added at the end again; sorting by id keeps the order the same from frame
    // to frame.
    std::sort(input.touches.begin(), input.touches.end(), [](auto& a, auto& b) { return a.id < b.id; });
}
}

// A last size below the smallest in either direction counts as none, like the default 0 by 0. Then
// a display of 2560 by 1440 gives two thirds, 1706 by 960, while one of 1366 by 768 would give 910
// by 512 and so gets 1280 by 720. The result never exceeds the display.
glm::ivec2 Window::SizeOn(glm::ivec2 display, glm::ivec2 last)
{
    constexpr glm::ivec2 comfortable{1280, 720};
    const bool isKnown = last.x >= smallest.x && last.y >= smallest.y;
    return glm::min(isKnown ? last : glm::max(display * 2 / 3, comfortable), display);
}

void Window::Open(const std::string& title)
{
    // SDL holds the screensaver off unless told otherwise, and it reads this hint as the video
    // starts, so it has to be set first.
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_Rect display{};
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0 || SDL_GetDisplayUsableBounds(0, &display) != 0)
        throw std::runtime_error(fmt::format("There is no display to play on: {}", SDL_GetError()));
    if (SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) // SDL's last resort, which nobody sees
        throw std::runtime_error("The game needs a display. Without one, ./play --drive FILE plays a script.");
    const glm::ivec2 last{Preferences::GetInt(widthKey), Preferences::GetInt(heightKey)};
    const glm::ivec2 size = SizeOn({display.w, display.h}, last);
    // The ordinary size is passed along even so, for the time when the window is no longer
    // maximised.
    const Uint32 extent = Preferences::GetInt(maximizedKey) ? SDL_WINDOW_MAXIMIZED : 0;
    window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y,
                              SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | extent);
    if (!window)
        throw std::runtime_error(fmt::format("The window can't be opened: {}", SDL_GetError()));
    ShowIcon();
    Renderer::Open(window);
    // Not before: a renderer may make the window anew, which forgets it.
    SDL_SetWindowMinimumSize(window, smallest.x, smallest.y);
    // Needs the open renderer, whose size it reads; afterwards Screen no longer holds its initial
    // guess.
    MeasureScreen();
    SDL_StartTextInput();
}

void Window::Close()
{
    // Comes first, because it reads size and flags from the window that is destroyed below.
    RememberSize();
    Preferences::Save();
    Renderer::Close();
    // The pointer is emptied in the same step, so IsOpen answers false from here on.
    SDL_DestroyWindow(std::exchange(window, nullptr));
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool Window::IsOpen()
{
    return window;
}

bool Window::HasPlayer()
{
    // Either is enough: the mouse may be over this window while another one has the keyboard.
    return SDL_GetWindowFlags(window) & (SDL_WINDOW_INPUT_FOCUS | SDL_WINDOW_MOUSE_FOCUS);
}

void Window::ComeForward()
{
    // Leaves only a wish. The next ReadInput restores and raises the window, once, however many
    // calls came before it.
    shallComeForward = true;
}

InputState Window::ReadInput()
{
    if (shallComeForward.exchange(false))
    {
        if (SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED)
            SDL_RestoreWindow(window);
        SDL_RaiseWindow(window);
    }
    input.keys.clear();
    input.text.clear();
    input.scroll = 0;
    const bool wasDown = input.isDown;
    SDL_Event event;
    // A press and its release belong to two frames, however quick they were: the rest waits.
    while (input.isDown == wasDown && SDL_PollEvent(&event))
        switch (event.type)
        {
        case SDL_QUIT:
            Engine::RequestQuit();
            break;
        case SDL_APP_LOWMEMORY:
            Engine::TellLowMemory();
            break;
        case SDL_WINDOWEVENT:
            HearWindow(event.window);
            break;
        case SDL_MOUSEMOTION:
            input.pointer = ToPixels(event.motion.x, event.motion.y);
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.button != SDL_BUTTON_LEFT)
                break;
            // The button's own position counts, so a press is placed rightly even without a motion
            // before it.
            input.pointer = ToPixels(event.button.x, event.button.y);
            input.isDown = event.type == SDL_MOUSEBUTTONDOWN;
            break;
        case SDL_MOUSEWHEEL:
            // Several turns of the wheel within one frame add up.
            input.scroll += event.wheel.preciseY;
            break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            HearFinger(event.tfinger);
            break;
        case SDL_KEYDOWN:
            if (const auto key = KeyOf(event.key.keysym.sym))
                input.keys.insert(*key);
            break;
        case SDL_TEXTINPUT:
            input.text += event.text.text;
            break;
        default:
            break;
        }
    // The hand works on a copy, so the shared input keeps the pointer's true position for the next
    // call.
    return hand.Steady(input);
}

void Window::ShowMessage(const char* title, const char* text)
{
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title, text, nullptr);
}
