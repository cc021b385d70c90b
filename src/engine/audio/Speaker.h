#pragma once

#include <string>

/// What plays the sound files of content/Sounds. While it is closed, as in tests and driven games, or on a machine
/// without a sound card, all goes on in silence.
class Speaker
{
public:
    static void Open();
    static void Close();

    /// Gives a number for the calls below; they do nothing once that sound is over.
    static int Play(const std::string& clip, float volume, bool loops);
    static void Stop(int playing);
    static void SetVolume(int playing, float volume);

    static void SetPaused(bool paused);
    static void SetMasterVolume(float volume);
};
