#pragma once

#include "engine/core/Input.h"

#include <string>

/// The game's window on the desktop: it shows the picture and hears the player.
class Window
{
public:
    static void Open(const std::string& title);
    /// What a window takes of a display: its last size if it had one.
    static glm::ivec2 SizeOn(glm::ivec2 display, glm::ivec2 last = {});
    static void Close();
    static bool IsOpen();
    /// Somebody types or points here, rather than elsewhere on the desktop.
    static bool HasPlayer();
    /// Asks the desktop for the focus, also while minimised. Any thread may call it.
    static void ComeForward();
    /// A box of the desktop's, for what ends the game before it has a window. Waits until it is closed.
    static void ShowMessage(const char* title, const char* text);

    /// What the player did since the last call. What the desktop says about the window goes to the engine.
    static InputState ReadInput();
};
