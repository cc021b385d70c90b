#pragma once

#include "engine/core/Event.h"
#include "engine/core/Input.h"

/// The frame: who does what in which order. The same with a window, in a test and in a driven game.
class Engine
{
public:
    /// Runs exactly one frame of `seconds`. Nothing happens while the application is paused.
    static void Step(float seconds, InputState input = {});
    /// The same for a frame that nobody will look at.
    static void StepUnseen(float seconds, InputState input = {});

    /// All that happens in a frame has happened, destruction included. The game's end is one, too.
    static inline Event<> FrameEnded;

    static void SetPaused(bool paused);
    static bool IsPaused() { return paused; }
    static void SetFocused(bool focused);
    static void TellLowMemory();

    /// Asks the application to end; the frame goes on.
    static void RequestQuit() { quitRequested = true; }
    static bool IsQuitRequested() { return quitRequested; }
    /// The last notices before the end: focus lost, then quit.
    static void Quit();

    /// Ends one game so that another can begin in this process: scenes, content, clocks, statics.
    static void Reset();

private:
    static inline bool isSeen = true;
    static inline bool paused = false;
    static inline bool focused = true;
    static inline bool quitRequested = false;
};
