#pragma once

#include "engine/core/Log.h"

#include <atomic>

/// What the request path tells about its inner life. Off unless somebody hunts for a fault:
/// whoever makes a call hears of its failure anyway.
class SdkLog
{
public:
    static inline std::atomic<bool> enabled = false;

    template<class... Args>
    static void Info(fmt::format_string<Args...> text, Args&&... args)
    {
        if (enabled)
            Log::Info(text, std::forward<Args>(args)...);
    }
    template<class... Args>
    static void Error(fmt::format_string<Args...> text, Args&&... args)
    {
        if (enabled)
            Log::Error(text, std::forward<Args>(args)...);
    }
};
