#pragma once

#include "engine/core/Event.h"

#include <memory>
#include <string>

/// A killed game wakes up as it was at the end of a frame. What a frame changes in the game's database is noted here
/// and stored at its end, all of it or nothing. What can't be stored, as on a full disk, is tried again with the next
/// frame.
class Checkpoint
{
public:
    using Text = std::shared_ptr<const std::string>;

    /// The row reads so from the next checkpoint on; none removes it. Any thread.
    static void Note(const std::string& table, const std::string& key, Text value);

    /// Whoever has changes that aren't noted yet does so now.
    static inline Event<> Taking;
    /// For an end that is no frame's end, and for what must be on the disk before the game goes on. False when it
    /// isn't.
    static bool Take();
    static bool IsBehind();
};
