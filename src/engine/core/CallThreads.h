#pragma once

#include <chrono>
#include <functional>
#include <stop_token>

/// Threads for calls that wait for a network. In the worker pool a few silent servers would hold up the saves.
class CallThreads
{
public:
    /// `work` gets a token that stops with `stop` and when the process ends.
    static void Run(std::stop_token stop, std::function<void(std::stop_token)> work);

    /// A pause of such a thread. Throws TaskCancelled when it is stopped.
    static void Wait(std::chrono::milliseconds time, std::stop_token stop);
};
