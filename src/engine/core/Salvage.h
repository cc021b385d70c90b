#pragma once

#include <atomic>
#include <filesystem>
#include <string>

/// Nothing of the player's is deleted or overwritten: what can't be used is kept under another name, for somebody who
/// can mend it. Any thread.
class Salvage
{
public:
    /// Renames it, which needs no room on the disk. False when there is no such file. Throws when it can't be examined
    /// or renamed; then nothing may be written in its place.
    static bool SetAside(const std::filesystem::path& file, const std::string& mark = ".unreadable");
    /// The same for a file that stays in use.
    static void KeepCopy(const std::filesystem::path& file);

    /// Something was begun anew, and the player must hear of it. Whoever closes the game before is told by the next
    /// one.
    static void NoteLoss();
    static bool TakeLoss() { return hasLoss.exchange(false); }
    /// The player has confirmed it.
    static void ForgetLoss();
    /// Of an earlier run.
    static void RecallLoss();

private:
    static inline std::atomic<bool> hasLoss = false;
};
