#pragma once

#include "engine/core/Input.h"

#include <string>

/// The game's window on the desktop: it shows the picture and hears the player.
class Window
{
public:
    static void Open(const std::string& title, glm::ivec2 size);
    static void Close();
    static bool IsOpen();
    /// Asks the desktop for the focus, also while minimised. Any thread may call it.
    static void ComeForward();
    /// A box of the desktop's, for what ends the game before it has a window. Waits until it is closed.
    static void ShowMessage(const char* title, const char* text);

    /// What the player did since the last call. What the desktop says about the window goes to the engine.
    static InputState ReadInput();
};
