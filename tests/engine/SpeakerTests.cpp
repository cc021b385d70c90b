/*
 * Plays and measures the game's sound files through SDL's dummy driver, so no sound card is
 * needed. One test plays each file and expects growing numbers and an empty log; the other decodes
 * the files and compares their peaks, loudness and loop ends. SDL_AUDIODRIVER has to be set before
 * Speaker::Open.
 */
#include "Logged.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/Speaker.h"
#include "engine/content/Content.h"
#include "ui/SoundManager.h"

#include <SDL_mixer.h>
#include <cstdlib>
#include <gtest/gtest.h>
#include <span>

/// On a sound card that is only pretended.
TEST(Speaker, PlaysEverySoundFile)
{
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    const Logged logged;
    Speaker::Open();
    int last = 0;
    for (const std::string& file : Content::ListFiles("Sounds"))
    {
        SCOPED_TRACE(file);
        const AudioClip clip{std::filesystem::path(file).stem().string()};
        EXPECT_GT(clip.Seconds(), 0);
        const int playing = Speaker::Play(clip.name, 0.5f, false);
        EXPECT_GT(playing, last);
        last = playing;
    }
    EXPECT_GT(last, 32) << "more sounds than there were channels at first";
    Speaker::Stop(last);
    Speaker::Close();
    EXPECT_EQ(logged.Text(), "");
    EXPECT_EQ(Speaker::Play("Collect", 1, false), 0) << "a closed speaker is silent";
}

/// The loudest fifth of a second, in decibels below the most that can be played.
static double Loudness(std::span<const std::int16_t> samples)
{
    // A fifth of a second of two channels with 44100 samples a second each: 17640 values.
    constexpr std::size_t moment = 2 * 44100 / 5;
    const auto power = [&](std::size_t i) { return double(samples[i]) * samples[i] / 32768 / 32768; };
    double sum = 0, most = 0;
    for (std::size_t i = 0; i < samples.size(); ++i)
    {
        // Adds the newest value and drops the one that has left the window, so sum covers at most
        // one moment.
        sum += power(i) - (i >= moment ? power(i - moment) : 0);
        most = std::max(most, sum);
    }
    return 10 * std::log10(most / moment);
}

TEST(Speaker, NoSoundClipsOrDrownsTheOthersAndMusicLoopsBelowThem)
{
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    Speaker::Open();
    std::map<std::string, double> music;
    std::multimap<double, std::string> effects;
    for (const std::string& file : Content::ListFiles("Sounds"))
    {
        const std::string name = std::filesystem::path(file).stem().string();
        SCOPED_TRACE(name);
        const std::shared_ptr<Mix_Chunk> chunk(Mix_LoadWAV((Content::Folder() / "Sounds" / (name + ".ogg")).c_str()),
                                               Mix_FreeChunk);
        ASSERT_TRUE(chunk);
        // alen counts bytes, and a sample takes two of them.
        const std::span samples(reinterpret_cast<const std::int16_t*>(chunk->abuf), chunk->alen / 2);
        const auto [low, high] = std::ranges::minmax(samples);
        EXPECT_LT(std::max<int>(-low, high), 30000);
        if (AudioClip{name}.Seconds() < 10)
            effects.emplace(Loudness(samples), name);
        else
        {
            // The volume is a factor, so it is turned into decibels before it is added: 0.5 would
            // be about -6.
            music[name] = Loudness(samples) + 20 * std::log10(double(SoundManager().backgroundMusicVolume));
            EXPECT_LT(std::abs(samples.front() - samples.back()), 600) << "it clicks where it begins again";
        }
    }
    Speaker::Close();

    // The map is sorted by loudness, so its middle entry is the median. The loudest effect must
    // stay less than 5 decibels above it, and music more than 6 below.
    const double usual = std::next(effects.begin(), std::ssize(effects) / 2)->first;
    EXPECT_LT(effects.rbegin()->first, usual + 5) << effects.rbegin()->second;
    for (const auto& [name, loudness] : music)
        EXPECT_LT(loudness, usual - 6) << name;
}
