#pragma once

#include <cstdint>

/// What this process takes of the memory, in bytes. Cheap enough for each change of window, not for each frame.
struct MemoryUse
{
    std::int64_t used = 0;     // of its own data, in memory now
    std::int64_t reserved = 0; // for its own data
    std::int64_t total = 0;    // in memory now, with its code and libraries

    static MemoryUse Now();
    static constexpr std::int64_t Megabytes(std::int64_t bytes) { return bytes / 1'000'000; }
};
