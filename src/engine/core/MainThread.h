#pragma once

#include <functional>

/// The thread that runs the game. Whatever other threads find out comes back through Post.
class MainThread
{
public:
    static bool IsCurrent();

    /// Runs `work` in the next frame, in the order of posting. Any thread may call it.
    static void Post(std::function<void()> work);

    /// Runs what was posted before this call. Work posted meanwhile waits for the next one.
    static void RunPosted();
};
