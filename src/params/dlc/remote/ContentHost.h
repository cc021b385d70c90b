#pragma once

#include "params/dlc/IWebRequest.h"

#include <chrono>
#include <stop_token>

/// Gets files from whoever hosts the game's content. It waits, so it is for a thread of CallThreads.
class ContentHost
{
public:
    struct Limits
    {
        std::size_t bytes = 4u << 20;
        std::chrono::milliseconds time{4'000}; // for the whole file; the start waits for three of these. 0: none
    };

    /// Follows redirects. Only this machine is believed without https, since a catalog decides what is loaded.
    /// Every failure is told in the response.
    static WebResponse Get(const std::string& url, const Limits& limits, std::stop_token stop,
                           const std::function<void(std::size_t bytes)>& arrived = {});
    /// The same, but a failure is thrown.
    static std::string Fetch(const std::string& url, const Limits& limits, std::stop_token stop,
                             const std::function<void(std::size_t bytes)>& arrived = {});
};
