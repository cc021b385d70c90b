#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <set>
#include <string>
#include <vector>

enum class Key
{
    Back, // Escape
    Enter,
    Tab,
    Backspace,
    Delete,
    Left,
    Right,
    Home,
    End,
    DeveloperMenu
};

/// What the player's hands do in this frame. Positions are pixels from the lower left corner.
struct InputState
{
    struct Touch
    {
        std::int64_t id;
        glm::vec2 position;
    };

    glm::vec2 pointer{0};
    bool isDown = false;        // the primary button, or the first finger
    std::vector<Touch> touches; // fingers on a touch screen; none with a mouse
    float scroll = 0;           // wheel notches, away from the player counts up
    std::set<Key> keys;         // that went down since the last frame
    std::string text;           // typed since the last frame
};

/// The input of this frame. It stands still while the frame runs.
class Input
{
public:
    static glm::vec2 Pointer() { return now.pointer; }
    static bool PointerWentDown() { return now.isDown && !before.isDown; }
    static bool PointerIsDown() { return now.isDown; }
    static bool PointerWentUp() { return !now.isDown && before.isDown; }
    static const std::vector<InputState::Touch>& Touches() { return now.touches; }
    static float Scroll() { return now.scroll; }
    static bool KeyWentDown(Key key) { return now.keys.contains(key); }
    static const std::string& Text() { return now.text; }

    static void Advance(InputState next)
    {
        before = std::move(now);
        now = std::move(next);
    }

private:
    static inline InputState now, before;
};
